/*
 * Checks the boundary: an end equal to the planned one already counts as late.
 */
import { expect, it } from 'vitest'
import { resultOf } from './resultOf'

it.each([
  [10, 11, 'good'],
  [10, 10, 'warn'],
  [10, 9, 'warn'],
  [10, null, undefined],
  [null, 10, undefined],
])('end %s, planned end %s: %s', (endTime, plannedEndTime, tone) => {
  expect(resultOf(endTime, plannedEndTime)?.tone).toBe(tone)
})
