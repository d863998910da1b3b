import { expect, it } from 'vitest'
import { isEquivalent } from './isEquivalent'

it.each<[unknown, unknown, boolean]>([
  [{ tag: [{ id: 1 }], search: 'a' }, { search: 'a', tag: [{ id: 1 }] }, true],
  [{ tag: [] }, { tag: [], search: undefined }, true],
  [{ tag: [] }, { tag: [], search: null }, false],
  [{ tag: [1, 2] }, { tag: [2, 1] }, false],
  [[1, undefined], [1], false],
  [[], {}, false],
  [new Date(5), new Date(5), true],
  [new Date(5), new Date(6), false],
  [new Date(5), {}, false],
  [Number.NaN, Number.NaN, true],
  [null, {}, false],
  ['1', 1, false],
])('compares %j and %j', (first, second, result) => {
  expect(isEquivalent(first, second)).toBe(result)
  expect(isEquivalent(second, first)).toBe(result)
})
