/*
 * Checks how the duration of a production is divided into work and pauses, and the percentages
 * that a chart would derive from both slices. Times are plain numbers starting at 0.
 */
import type { StageInstance } from '../../records'
import { expect, it } from 'vitest'
import { getPercentage } from '@/core/utils'
import { shares } from './workShares'

const stage = (...breaks: [number, number][]) =>
  ({ breaks: breaks.map(([startTime, endTime]) => ({ startTime, endTime })) }) as StageInstance

// In the third case, 133 of 200 is 66.5 % and 67 of 200 is 33.5 %; both round up, so the
// percentages add up to 101.
it.each([
  ['2 hours with two breaks', 7200, [stage([0, 1200]), stage([3000, 3600])], [5400, 1800], ['75', '25']],
  ['no break', 60, [stage()], [60, 0], ['100', '0']],
  ['shares that are rounded up both', 200, [stage([0, 67])], [133, 67], ['67', '34']],
  ['no time at all', 0, [], [0, 0], ['0', '0']],
])('divides the duration into work and pauses: %s', (_, endTime, stages, times, percentages) => {
  const { total, slices } = shares({ startTime: 0, endTime, stages })
  expect(slices.map(({ value }) => value)).toEqual(times)
  expect(slices.map(({ value }) => getPercentage(total, value))).toEqual(percentages)
})
