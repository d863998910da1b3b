import type { ProductionRecord, PropertyRecord, SamplingRecord, StageRecord } from '../records.ts'
import { minute } from '../core/times.ts'

/** The current stage of a production; undefined before its start and after its end. */
export const currentStageOf = ({ instantiated, stages }: Pick<ProductionRecord, 'instantiated' | 'stages'>) =>
  instantiated ? stages.find(({ status }) => status !== 'CONCLUDED') : undefined

/** The duration of a stage's breaks between two times. */
const restedIn = ({ breaks }: StageRecord, from: number, until: number) =>
  breaks.reduce((sum, pause) => sum + Math.max(0, Math.min(pause.endTime ?? until, until) - Math.max(pause.startTime, from)), 0)

/** How long a stage had been worked on at a time, without its breaks. */
export function workedBy(stage: StageRecord, time: number) {
  if (!stage.startTime) return 0
  const until = Math.min(time, stage.endTime ?? Infinity)
  return Math.max(0, until - stage.startTime - restedIn(stage, stage.startTime, until))
}

export const countOf = ({ samplings }: StageRecord, kind: SamplingRecord['kind']) =>
  samplings.findLast(sampling => sampling.kind === kind && sampling.valid)?.value ?? 0

/** The planned duration of a stage in milliseconds; null when neither a duration nor pieces and speed are planned. */
export const plannedFor = ({
  expectedDuration,
  expectedPiecesNumber,
  targetSpeed,
}: Pick<StageRecord, 'expectedDuration' | 'expectedPiecesNumber' | 'targetSpeed'>) =>
  expectedDuration ?? (expectedPiecesNumber && targetSpeed ? (expectedPiecesNumber / targetSpeed) * minute : null)

/** The number of good pieces that should have been made at a time, by the target speed. */
export function plannedBy(stage: StageRecord, time: number): number | null {
  const { targetSpeed, expectedPiecesNumber } = stage
  return targetSpeed ? Math.min(expectedPiecesNumber ?? Infinity, Math.floor((workedBy(stage, time) / minute) * targetSpeed)) : null
}

/** The expected end of a running stage: by its planned duration, or else by its speed so far, and by the target speed while it has no pieces. */
export function expectedEndOf(stage: StageRecord, now: number): number | null {
  const { startTime, endTime, expectedDuration, expectedPiecesNumber, targetSpeed } = stage
  if (!startTime || endTime) return null
  if (expectedDuration) return startTime + expectedDuration + restedIn(stage, startTime, now)
  const made = countOf(stage, 'good')
  const pace = made ? made / (workedBy(stage, now) / minute) : targetSpeed
  return expectedPiecesNumber && pace ? Math.round(now + (Math.max(0, expectedPiecesNumber - made) / pace) * minute) : null
}

/** When a stage has all its pieces if it takes as long as planned, breaks added. */
export function completionPlannedFor(stage: StageRecord, now: number): number | null {
  const planned = plannedFor(stage)
  return stage.startTime && planned ? stage.startTime + planned + restedIn(stage, stage.startTime, now) : null
}

const round = (value: number, places = 4) => Number(value.toFixed(places))

/** OEE (overall equipment effectiveness) in percent: availability × performance × quality. */
export function oeeOf({ stages, startTime, endTime, theoreticalSpeed, conversionFactor }: ProductionRecord, now: number): number | null {
  const elapsed = (endTime ?? now) - (startTime ?? now)
  const worked = stages.reduce((sum, stage) => sum + workedBy(stage, now), 0)
  if (!theoreticalSpeed || elapsed <= 0 || !worked) return null
  const counting = stages.filter(({ type }) => type !== 'TEMPORAL')
  const good = counting.reduce((sum, stage) => sum + countOf(stage, 'good'), 0)
  const all = good + counting.reduce((sum, stage) => sum + countOf(stage, 'scraps'), 0)
  if (!all) return 0
  const possible = (theoreticalSpeed * conversionFactor * worked) / minute
  return round(Math.min(100, Math.max(0, (worked / elapsed) * (all / possible) * (good / all) * 100)), 1)
}

/** Process capability (Cp, Cpk): how well the values of a property keep within their limits. */
export function capabilityOf({ processCapabilityCalculationEnabled, values, limitInferior, limitSuperior }: PropertyRecord) {
  const numbers = values.flatMap(({ value }) => (value === null || value === '' || Number.isNaN(Number(value)) ? [] : Number(value)))
  if (!processCapabilityCalculationEnabled || !numbers.length) return { cp: null, cpk: null, average: null, variance: null }
  const average = numbers.reduce((sum, value) => sum + value, 0) / numbers.length
  const variance = numbers.reduce((sum, value) => sum + (value - average) ** 2, 0) / numbers.length
  const deviation = Math.sqrt(variance)
  const hasLimits = typeof limitInferior === 'number' && typeof limitSuperior === 'number' && deviation > 0
  return {
    average: round(average),
    variance: round(variance),
    cp: hasLimits ? round((limitSuperior - limitInferior) / (6 * deviation)) : null,
    cpk: hasLimits ? round(Math.min(limitSuperior - average, average - limitInferior) / (3 * deviation)) : null,
  }
}
