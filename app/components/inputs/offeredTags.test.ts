import { expect, test } from 'vitest'
import { offeredTags } from './offeredTags'

const tag = (description: string) => ({ id: 1, description })

test.each([
  ['', [tag('Office')], [], ['Office']],
  ['office', [tag('Office')], [], ['Office']],
  ['Office', [], [tag('OFFICE')], []],
  [' Night shift ', [tag('Shift A')], [tag('Office')], ['Night shift', 'Shift A']],
])('tags offered for "%s"', (typed, found, chosen, offered) => {
  expect(offeredTags(found, typed, chosen).map(({ description }) => description)).toEqual(offered)
})
