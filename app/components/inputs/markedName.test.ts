import { expect, it } from 'vitest'
import { markedName } from './markedName'

it.each([
  ['Europe/Rome', 'ROM', ['Europe/', 'Rom', 'e']],
  ['Europe/Rome', 'italy', ['Europe/Rome', '', '']],
  ['Europe/Rome', '', ['', '', 'Europe/Rome']],
])('highlights in %s the text "%s"', (name, search, expected) => {
  expect(markedName(name, search)).toEqual(expected)
})
