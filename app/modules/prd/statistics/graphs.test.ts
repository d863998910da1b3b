/*
 * Checks which series a chart gets for its filter, and how a point becomes a row measured against
 * its target.
 */
import type { PrdStatsFilter, PrdStatsPoint } from './records'
import { expect, it } from 'vitest'
import { periodGraphs, rowOf } from './graphs'

/**
 * The index serves as id, so the first item has id 0, which a check for truthiness would miss.
 */
const filterOf = (items: string[], group: string[] = []) =>
  ({ periodType: 'DAY', items: items.map((name, id) => ({ id, name })), group: group.map(name => ({ name })) }) as unknown as PrdStatsFilter

// A single owner is compared with its target; two owners get a series each, the group first. The
// long name is cut after 20 characters, the last of which is a space.
it.each([
  ['one item', filterOf(['Line']), ['positive_oee', 'negative_oee', 'target']],
  ['the group', filterOf([], ['Plant']), ['positive_oee', 'negative_oee', 'target']],
  ['both', filterOf(['Turning line number 12 b'], ['Plant']), ['Plant', 'Turning line number ...']],
])('the OEE of %s', (_, filter, labels) => {
  expect(periodGraphs.OEE.graphs(filter).map(({ label }) => label)).toEqual(labels)
})

it('gives the ninth item the colour of the first', () => {
  // There are eight colours, so index 8 wraps round to 0.
  const colors = periodGraphs['GOOD-PROD-PIECES'].graphs(filterOf('abcdefghi'.split(''))).map(({ color }) => color)
  expect([new Set(colors).size, colors[8]]).toEqual([8, colors[0]])
})

// A value equal to the target counts as reached, and a missing target as 0. A missing value stays
// null in the positive field.
it.each<[point: Partial<PrdStatsPoint>, on: number | null | undefined, below: number | null | undefined]>([
  [{ groupVal: null, values: [{ itemId: 0 as never, val: 80 }], target: 80 }, 80, undefined],
  [{ groupVal: 79, values: [], target: 80 }, undefined, 79],
  [{ groupVal: 5, target: null }, 5, undefined],
  [{ groupVal: null, values: [{ itemId: 0 as never, val: null }], target: 80 }, null, undefined],
])('measures %j by its target', (point, positiveOee, negativeOee) => {
  const row: object = rowOf({ periodType: 'DAY' }, { period: '20240105', ...point })
  expect(row).toMatchObject({
    period: new Date(2024, 0, 5),
    ...(positiveOee !== undefined && { positiveOee }),
    ...(negativeOee !== undefined && { negativeOee }),
  })
  // `toMatchObject` ignores additional fields, so a negative value next to a positive one has to
  // be ruled out here.
  expect('negativeOee' in row).toBe(negativeOee !== undefined)
})
