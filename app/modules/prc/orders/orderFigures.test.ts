/*
 * Checks the figures on an order's card within the plan, above it, and without stages or a plan.
 */
import { expect, it } from 'vitest'
import { figuresOf } from './orderFigures'

const stages = (completed: number, active: number, scheduled: number) => ({ completed, active, scheduled })

it.each([
  ['what runs as planned', stages(2, 1, 1), [30, 60], [50, 50], '50%', { share: 50, isOver: false }, { isOver: false, excess: undefined }],
  [
    'what takes longer and costs more',
    stages(3, 0, 0),
    [90, 60],
    [150, 100],
    '100%',
    { share: 150, isOver: true },
    { isOver: true, excess: '50' },
  ],
  [
    'an order without stages or a plan',
    stages(0, 0, 0),
    [5, 0],
    [null, null],
    '0%',
    { share: undefined, isOver: false },
    { actual: 0, isOver: false },
  ],
])('tells %s', (_, subProductionStages, [actual, planned], [spent, budget], progress, time, cost) => {
  // In the second case, 90 of 60 planned make a share of 150, and a cost of 150 against 100 an
  // excess of 50.
  const figures = figuresOf({
    subProductionStages,
    workingTime: { actual: actual!, planned: planned! },
    price: { actual: spent!, planned: budget! },
  })
  // Compared as text, so it doesn't matter whether `getPercentage` gives a number or a string.
  expect(`${figures.progress}%`).toBe(progress)
  expect(figures).toMatchObject({ time, cost })
})
