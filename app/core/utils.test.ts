/*
 * Checks the number, duration and size formats at their limits, such as negative, missing and
 * rounded values.
 */
import { expect, it } from 'vitest'
import { getAvailables, setCurrent } from './texts/translationsService'
import { fromMsToString, getPercentage, limitDecimal, writeSize } from './utils'

// The limit counts written parts, not units: 3603 s is 1 h, 0 m and 3 s, the zero is dropped, and
// two parts give `1h 3s`. A limit of 0 means no limit.
it.each([
  [0, undefined, '0s'],
  [999, undefined, '0s'],
  [-61_000, undefined, '0s'],
  [59_999, undefined, '59s'],
  [61_000, 1, '1m '],
  [3_723_000, undefined, '1h 2m 3s'],
  [3_723_000, 2, '1h 2m '],
  [3_603_000, 2, '1h 3s'],
  [7_200_000, 1, '2h '],
  [90_061_000, 0, '25h 1m 1s'],
])('writes %i ms in at most %s parts as "%s"', (duration, limit, text) => expect(fromMsToString(duration, limit)).toBe(text))

it.each([
  [3.14159, undefined, '3.14'],
  [3.14159, 4, '3.1416'],
  [1, 4, '1'],
  [0.1, 2, '0.1'],
  [100, 0, '100'],
  [5, -1, '5'],
  [12.345, Number.NaN, '12.35'],
  [-0.5, 4, '-0.5'],
  [-0.001, 2, '0'],
])('writes %d with at most %s decimals as %s', (value, places, text) => expect(limitDecimal(value, places)).toBe(text))

// A total of 0 or none would give NaN or Infinity, which becomes 0.
it.each([
  [8, 1, '13'],
  [3, 1, '33'],
  [4, 1, '25'],
  [0, 0, '0'],
  [undefined, 3, '0'],
  [3, null, '0'],
])('of %s, %s is %s percent', (total, part, text) => expect(getPercentage(total, part)).toBe(text))

it.each([
  [876, 'en', '876B'],
  [1024, 'en', '1.00KB'],
  [10_485_760, 'en', '10.00MB'],
  [1_310_720, 'it', '1,25MB'],
])('writes %d bytes in %s as %s', (bytes, language, text) => {
  // The decimal separator follows the current language, so this comes before writing.
  setCurrent(getAvailables().find(({ id }) => id === language)!)
  expect(writeSize(bytes)).toBe(text)
})
