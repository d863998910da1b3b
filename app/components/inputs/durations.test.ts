import { expect, test } from 'vitest'
import { durationOf, type DurationParts, partsOf } from './durations'

test.each<[duration: number, parts: DurationParts, written: number]>([
  [0, { days: 0, hours: 0, minutes: 0 }, 0],
  [90_061_000, { days: 1, hours: 1, minutes: 1 }, 90_060_000],
  [86_399_999, { days: 0, hours: 23, minutes: 59 }, 86_340_000],
  [40 * 86_400_000, { days: 40, hours: 0, minutes: 0 }, 40 * 86_400_000],
])('%d ms', (duration, parts, written) => {
  expect(partsOf(duration)).toEqual(parts)
  expect(durationOf(parts)).toBe(written)
})

test('hours beyond a day count', () => expect(durationOf({ days: 0, hours: 24, minutes: 0 })).toBe(86_400_000))
