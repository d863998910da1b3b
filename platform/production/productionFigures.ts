import type { ProductionRecord, PropertyRecord, SamplingRecord, StageRecord } from '../records.ts'
import { minute } from '../core/times.ts'

/** The one at which a production stands; none before its start and after its end. */
export const currentStageOf = ({ instantiated, stages }: Pick<ProductionRecord, 'instantiated' | 'stages'>) =>
  instantiated ? stages.find(({ status }) => status !== 'CONCLUDED') : undefined

/** How long work rested between two moments. */
const restedIn = ({ breaks }: StageRecord, from: number, until: number) => breaks.reduce((sum, pause) =>
  sum + Math.max(0, Math.min(pause.endTime ?? until, until) - Math.max(pause.startTime, from)), 0)

/** Work on a stage up to a moment, in milliseconds without its breaks. */
export function workedBy(stage: StageRecord, time: number) {
  if (!stage.startTime) return 0
  const until = Math.min(time, stage.endTime ?? Infinity)
  return Math.max(0, until - stage.startTime - restedIn(stage, stage.startTime, until))
}

export const countOf = ({ samplings }: StageRecord, kind: SamplingRecord['kind']) =>
  samplings.findLast(sampling => sampling.kind === kind && sampling.valid)?.value ?? 0

/** Planned for a stage in milliseconds; nothing when its plan doesn't tell. */
export const plannedFor = ({ expectedDuration, expectedPiecesNumber, targetSpeed }: Pick<StageRecord, 'expectedDuration' | 'expectedPiecesNumber' | 'targetSpeed'>) =>
  expectedDuration ?? (expectedPiecesNumber && targetSpeed ? expectedPiecesNumber / targetSpeed * minute : null)

/** Good pieces that should be there by then. */
export function plannedBy(stage: StageRecord, time: number): number | null {
  const { targetSpeed, expectedPiecesNumber } = stage
  return targetSpeed ? Math.min(expectedPiecesNumber ?? Infinity, Math.floor(workedBy(stage, time) / minute * targetSpeed)) : null
}

/** By how it goes, and by the plan until it has begun to. */
export function expectedEndOf(stage: StageRecord, now: number): number | null {
  const { startTime, endTime, expectedDuration, expectedPiecesNumber, targetSpeed } = stage
  if (!startTime || endTime) return null
  if (expectedDuration) return startTime + expectedDuration + restedIn(stage, startTime, now)
  const made = countOf(stage, 'good')
  const pace = made ? made / (workedBy(stage, now) / minute) : targetSpeed
  return expectedPiecesNumber && pace ? Math.round(now + Math.max(0, expectedPiecesNumber - made) / pace * minute) : null
}

/** When a stage that is as long as planned has its pieces, breaks included. */
export function completionPlannedFor(stage: StageRecord, now: number): number | null {
  const planned = plannedFor(stage)
  return stage.startTime && planned ? stage.startTime + planned + restedIn(stage, stage.startTime, now) : null
}

const round = (value: number, places = 4) => Number(value.toFixed(places))

/** Overall equipment effectiveness in percent: how much of the time was worked, how fast, and how well. */
export function oeeOf({ stages, startTime, endTime, theoreticalSpeed, conversionFactor }: ProductionRecord, now: number): number | null {
  const elapsed = (endTime ?? now) - (startTime ?? now)
  const worked = stages.reduce((sum, stage) => sum + workedBy(stage, now), 0)
  if (!theoreticalSpeed || elapsed <= 0 || !worked) return null
  const counting = stages.filter(({ type }) => type !== 'TEMPORAL')
  const good = counting.reduce((sum, stage) => sum + countOf(stage, 'good'), 0)
  const all = good + counting.reduce((sum, stage) => sum + countOf(stage, 'scraps'), 0)
  if (!all) return 0
  const possible = theoreticalSpeed * conversionFactor * worked / minute
  return round(Math.min(100, Math.max(0, worked / elapsed * (all / possible) * (good / all) * 100)), 1)
}

/** How well the values of a property keep between their limits. */
export function capabilityOf({ processCapabilityCalculationEnabled, values, limitInferior, limitSuperior }: PropertyRecord) {
  const numbers = values.flatMap(({ value }) => value === null || value === '' || Number.isNaN(Number(value)) ? [] : Number(value))
  if (!processCapabilityCalculationEnabled || !numbers.length) return { cp: null, cpk: null, average: null, variance: null }
  const average = numbers.reduce((sum, value) => sum + value, 0) / numbers.length
  const variance = numbers.reduce((sum, value) => sum + (value - average) ** 2, 0) / numbers.length
  const deviation = Math.sqrt(variance)
  const hasLimits = typeof limitInferior === 'number' && typeof limitSuperior === 'number' && deviation > 0
  return {
    average: round(average), variance: round(variance),
    cp: hasLimits ? round((limitSuperior - limitInferior) / (6 * deviation)) : null,
    cpk: hasLimits ? round(Math.min(limitSuperior - average, average - limitInferior) / (3 * deviation)) : null,
  }
}
