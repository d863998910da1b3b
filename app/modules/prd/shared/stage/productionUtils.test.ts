/*
 * Checks the piece arithmetic and the colours of a stage with plain objects, without mounting a
 * component. The tables pin down the borders where rounding or a strict comparison decides. The
 * colour tests then cover how a sampling is judged against the stage's plan.
 */
import type { Sampling } from '../../records'
import { expect, it } from 'vitest'
import { vrkColors } from '@/core/constants'
import { completionOf, getNextIpcNumber, getProdStatColor, getScrapStatColor, lastMeasured, nextIpcPieces } from './productionUtils'

// A control stays due until its number of pieces is exceeded: at 250 it is still the first, at 251
// the second. With 751 pieces the count reaches 4, beyond the 3 controls, so nothing is left. For
// 100 pieces and 2 controls the step is 33.33, and the second control at 66.67 is cut to 66.
it.each([
  [1000, 3, 0, 1, 250],
  [1000, 3, 250, 1, 250],
  [1000, 3, 251, 2, 500],
  [1000, 3, 751, undefined, undefined],
  [100, 2, 34, 2, 66],
  // Adding up six steps gives slightly less than 4.
  [6, 8, 4, 7, 4],
  [1000, 0, 10, undefined, undefined],
  [null, 3, 10, undefined, undefined],
])(
  'of %s pieces with %s controls, %s are made: control %s at %s',
  (expectedPiecesNumber, ipcOccurrences, currentPiecesNumber, number, pieces) => {
    const stage = { expectedPiecesNumber, ipcOccurrences, currentPiecesNumber }
    expect([getNextIpcNumber(stage), nextIpcPieces(stage)]).toEqual([number, pieces])
  },
)

// 29 of 100 gives 28, because 0.29 * 100 is slightly less than 29 in floating point and the result
// is cut, not rounded.
it.each([
  [2, 3, 66],
  [150, 100, 150],
  [29, 100, 28],
  [null, 100, 0],
  [5, null, 0],
])('%s of %s pieces are %s %%', (currentPiecesNumber, expectedPiecesNumber, percent) => {
  expect(completionOf({ currentPiecesNumber, expectedPiecesNumber })).toBe(percent)
})

/**
 * Valid but without a count, so a test that needs a measured value has to set it.
 */
const sampling = (rest: Partial<Sampling>) => ({ valid: true, lastModifiedValue: null, ...rest }) as Sampling

it('finds the latest actual count', () => {
  const [foreseen, first, second] = [
    sampling({ projection: true, lastModifiedValue: 9 }),
    sampling({ lastModifiedValue: 0 }),
    sampling({ lastModifiedValue: 4 }),
  ]
  // Searching from the end skips the forecast and the invalid 5, and stops at 4. A forecast is
  // returned only if no actual count exists, as the first sampling.
  expect(lastMeasured([first, second, sampling({ lastModifiedValue: 5, valid: false }), foreseen])).toBe(second)
  expect(lastMeasured([first])).toBe(first)
  expect(lastMeasured([foreseen])).toBe(foreseen)
  expect(lastMeasured([])).toBeUndefined()
})

it('shows by colour whether pieces and scraps are as planned', () => {
  const stage = {
    color: 'own',
    expectedPiecesNumber: 100,
    currentPiecesNumber: 50,
    completionTimestamp: null,
    expectedCompletionTimestamp: null,
  }
  // With all 100 pieces made, the time decides instead of the sampling: completion at 8 is later
  // than 7, so the colour is a warning although 9 exceeds the expected 5.
  const done = { ...stage, currentPiecesNumber: 100, completionTimestamp: 8, expectedCompletionTimestamp: 7 }
  const { success, warning, default: none } = vrkColors
  // In order: no sampling or no plan gives the stage's own colour, a plan without a count the
  // neutral one, and only both together a verdict. Reaching the plan exactly is a success.
  expect(
    [undefined, {}, { expectedValue: 5 }, { expectedValue: 5, lastModifiedValue: 5 }, { expectedValue: 5, lastModifiedValue: 4 }].map(
      last => getProdStatColor(last && sampling(last), stage),
    ),
  ).toEqual(['own', 'own', none, success, warning])
  expect(getProdStatColor(sampling({ expectedValue: 5, lastModifiedValue: 9 }), done)).toBe(warning)
  // The limit itself is still acceptable: 2 percent passes, 2.1 doesn't.
  expect(
    [undefined, {}, { scrapsPercentage: 2 }, { scrapsPercentage: 2.1 }].map(last =>
      getScrapStatColor(last && sampling(last), { color: 'own', acceptableProductionScrapsPercentage: 2 }),
    ),
  ).toEqual(['own', none, success, warning])
})
