import type { ProductionInstance, Sampling, StageInstance } from '../../records'
import { vrkColors } from '@/core/constants'
import { isLate } from '@/core/dates/isLate'

/** The fields that determine the colours. */
type Counted = Pick<
  StageInstance,
  'color' | 'expectedPiecesNumber' | 'currentPiecesNumber' | 'completionTimestamp' | 'expectedCompletionTimestamp'
>

/** The next in-process control: its number, and the number of pieces at which it is due. */
function nextCheckpoint({
  ipcOccurrences,
  expectedPiecesNumber,
  currentPiecesNumber,
}: Pick<StageInstance, 'ipcOccurrences' | 'expectedPiecesNumber' | 'currentPiecesNumber'>) {
  if (!ipcOccurrences || !expectedPiecesNumber) return undefined
  const step = expectedPiecesNumber / (ipcOccurrences + 1)
  let number = 1
  let pieces = step
  // Adds up instead of multiplying, to get the same rounding errors as the server.
  for (; pieces < (currentPiecesNumber ?? 0); pieces += step) number++
  return number > ipcOccurrences ? undefined : { number, pieces: Math.trunc(pieces) }
}
export const getNextIpcNumber = (stage: Parameters<typeof nextCheckpoint>[0]) => nextCheckpoint(stage)?.number
export const nextIpcPieces = (stage: Parameters<typeof nextCheckpoint>[0]) => nextCheckpoint(stage)?.pieces

/** In percent, rounded down. More than 100 if there are more pieces than expected. */
export const completionOf = ({
  currentPiecesNumber,
  expectedPiecesNumber,
}: Pick<StageInstance, 'currentPiecesNumber' | 'expectedPiecesNumber'>) =>
  currentPiecesNumber && expectedPiecesNumber ? Math.trunc((currentPiecesNumber / expectedPiecesNumber) * 100) : 0

/** The last actual count, ignoring forecasts; the first sampling if there is none. */
export const lastMeasured = (samplings: readonly Sampling[] = []): Sampling | undefined =>
  samplings.findLast(({ lastModifiedValue, projection, valid }) => typeof lastModifiedValue === 'number' && !projection && valid)
  ?? samplings[0]

const isSet = (value: number | null | undefined): value is number => typeof value === 'number'
const verdict = (isGood: boolean) => (isGood ? vrkColors.success : vrkColors.warning)

/** Whether fewer good pieces were made than planned, or all of them too late. Undefined without a count or a plan. */
export function isBehindPlan(last: Sampling | undefined, stage: Counted): boolean | undefined {
  if (!isSet(last?.expectedValue) || !isSet(last.lastModifiedValue)) return undefined
  const { expectedPiecesNumber: expected, currentPiecesNumber: current, completionTimestamp, expectedCompletionTimestamp } = stage
  if (!expected || (current ?? 0) < expected) return last.lastModifiedValue < last.expectedValue
  return isLate(completionTimestamp ?? 0, expectedCompletionTimestamp ?? Infinity)
}

/** Success or warning colour, depending on whether the good pieces keep up with the plan. */
export function getProdStatColor(last: Sampling | undefined, stage: Counted): string {
  const isBehind = isBehindPlan(last, stage)
  if (isBehind !== undefined) return verdict(!isBehind)
  return isSet(last?.expectedValue) ? vrkColors.default : stage.color
}

/** Success or warning colour, depending on the acceptable percentage of scraps. */
export function getScrapStatColor(
  last: Sampling | undefined,
  { color, acceptableProductionScrapsPercentage: accepted }: Pick<StageInstance, 'color' | 'acceptableProductionScrapsPercentage'>,
): string {
  if (!last || !isSet(accepted)) return color
  if (!isSet(last.scrapsPercentage)) return vrkColors.default
  return verdict(last.scrapsPercentage <= accepted)
}

/** Total good pieces and scraps of all stages. */
export function countedIn({ stages }: Pick<ProductionInstance, 'stages'>) {
  const sum = (count: 'currentPiecesNumber' | 'currentScrapsNumber') => stages.reduce((total, stage) => total + (stage[count] ?? 0), 0)
  return { good: sum('currentPiecesNumber'), scraps: sum('currentScrapsNumber') }
}
