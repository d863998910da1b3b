/*
 * Follows working times from the stage into the form and back, to make sure that rounding for the
 * form doesn't alter times that nobody has edited.
 */
import type { StageInstance, StageOperator } from '../../records'
import { expect, it } from 'vitest'
import { durationsOf, withDurations } from './operatorWork'

const minute = 60_000
const work = (vrkId: string, rest: Partial<StageOperator>) =>
  ({ user: { vrkId }, since: 1, until: 1 + 30 * minute, ...rest }) as StageOperator

it('changes only the working times that the user has edited', () => {
  const operators = [
    work('at work', { until: null, actualDuration: 5 }),
    work('untouched', { actualDuration: 90 * minute + 7 }),
    work('untouched, without a time', { actualDuration: 0 }),
    work('corrected to none', { actualDuration: 10 * minute }),
    // Removed from the stage and added again.
    work('twice', { actualDuration: 20 * minute }),
    work('twice', { since: 2, actualDuration: 20 * minute }),
  ]
  const shown = durationsOf({ operators })
  // The operator still at work is left out, 7 ms are rounded away, and the duration of 0 is
  // proposed as the 30 minutes from start to end.
  expect(shown.map(({ actualDuration }) => actualDuration / minute)).toEqual([90, 30, 10, 20, 20])
  shown[2]!.actualDuration = 0
  shown[4]!.actualDuration = 25 * minute
  const { operators: written } = withDurations({ operators } as StageInstance, shown)
  // Untouched times keep their 7 ms and their 0, and only the second entry of 'twice' changes.
  expect(written!.map(({ actualDuration }) => actualDuration)).toEqual([5, 90 * minute + 7, 0, 0, 20 * minute, 25 * minute])
})
