/*
 * Looks up a known, an unknown and two missing codes.
 */
import { expect, it } from 'vitest'
import { byCode } from './byCode'

it('shows what it doesn’t know as it came', () => {
  const signs = byCode({ OPEN: { text: 'open' } }, text => ({ text }))
  // As property keys, undefined and null turn into the texts `undefined` and `null`, which must
  // come out empty.
  const record = { known: 'OPEN', later: 'FROZEN', missing: undefined, empty: null } as unknown as Record<string, 'OPEN'>
  expect(Object.values(record).map(code => signs[code].text)).toEqual(['open', 'FROZEN', '', ''])
})
