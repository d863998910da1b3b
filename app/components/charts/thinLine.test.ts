/*
 * Tests that thinLine keeps the least and greatest point of each column in the order of time, and
 * returns lines that are short enough as they are.
 */
import { expect, it } from 'vitest'
import { type LinePoint, thinLine } from './thinLine'

const thin = (points: LinePoint[], columns: number) => thinLine(points, columns, ({ value }) => value)
/**
 * One point per second, so the columns get nearly equal numbers of points.
 */
const line = (values: number[]): LinePoint[] => values.map((value, index) => ({ timestamp: 1_700_000_000_000 + index * 1000, value }))
const waves = line(Array.from({ length: 100_000 }, (_, index) => Math.sin(index / 500)))

it('keeps the least and the greatest of each column, in the order of time', () => {
  expect(thin(line([3, 1, 2, 5, 4, 6, 9, 7, 8, 0, 0, 0]), 3).map(({ value }) => value)).toEqual([1, 5, 4, 9, 8, 0])
})

it('loses no spike of a single point, and never draws more than two for each column', () => {
  // Both spikes are neighbours and fall into the same column, number 651 of 1200, so it has to
  // keep two points: 40 first, then -40.
  const spiked = waves
    .with(54_321, { timestamp: waves[54_321]!.timestamp, value: 40 })
    .with(54_322, { timestamp: waves[54_322]!.timestamp, value: -40 })
  const kept = thin(spiked, 1200)
  expect(kept.map(({ value }) => value)).toEqual(expect.arrayContaining([40, -40]))
  expect(kept.length).toBeLessThanOrEqual(2400)
  expect(kept).toEqual(kept.toSorted((one, other) => one.timestamp - other.timestamp))
})

it.each([[[]], [[7]], [[7, 7]], [[1, 2, 3, 4]]])('leaves %j as it is', values => expect(thin(line(values), 2)).toEqual(line(values)))

// Three points exceed the limit of two for one column, so they are really thinned: 2 is dropped, 1
// and 3 stay.
it('draws points of one instant', () =>
  expect(
    thin(
      line([1, 2, 3]).map(point => ({ ...point, timestamp: 5 })),
      1,
    ).map(({ value }) => value),
  ).toEqual(expect.arrayContaining([1, 3])))
