/*
 * Tests that reducePoints keeps the extremes of each pixel column in order of time, and leaves
 * short lines alone.
 */
import { expect, it } from 'vitest'
import { type LinePoint, reducePoints } from './reducePoints'

const thin = (points: LinePoint[], columns: number) => reducePoints(points, columns, ({ value }) => value)
const line = (values: number[]): LinePoint[] => values.map((value, index) => ({ timestamp: 1_700_000_000_000 + index * 1000, value }))
const waves = line(Array.from({ length: 100_000 }, (_, index) => Math.sin(index / 500)))

it('keeps minimum and maximum of each column, sorted by time', () => {
  // Twelve points in three columns make groups of four: 3 1 2 5, 4 6 9 7 and 8 0 0 0. In the last
  // one the maximum comes first, hence 8 before 0.
  expect(thin(line([3, 1, 2, 5, 4, 6, 9, 7, 8, 0, 0, 0]), 3).map(({ value }) => value)).toEqual([1, 5, 4, 9, 8, 0])
})

it('keeps single peaks, with at most two points per column', () => {
  const spiked = waves
    .with(54_321, { timestamp: waves[54_321]!.timestamp, value: 40 })
    .with(54_322, { timestamp: waves[54_322]!.timestamp, value: -40 })
  const kept = thin(spiked, 1200)
  expect(kept.map(({ value }) => value)).toEqual(expect.arrayContaining([40, -40]))
  expect(kept.length).toBeLessThanOrEqual(2400)
  expect(kept).toEqual(kept.toSorted((one, other) => one.timestamp - other.timestamp))
})

// The limit is two points per column, so four points for two columns are still returned as they
// are.
it.each([[[]], [[7]], [[7, 7]], [[1, 2, 3, 4]]])('returns %j unchanged', values => expect(thin(line(values), 2)).toEqual(line(values)))

// The time span is 0 here; the added millisecond avoids a division by zero, and all points fall
// into one column.
it('handles points with the same time', () =>
  expect(
    thin(
      line([1, 2, 3]).map(point => ({ ...point, timestamp: 5 })),
      1,
    ).map(({ value }) => value),
  ).toEqual(expect.arrayContaining([1, 3])))
