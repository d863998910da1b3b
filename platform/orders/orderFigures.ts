import type { OrderStatus, OrderSummary } from '../../app/modules/prc/orders/records.ts'
import { currentStageOf, plannedFor } from '../production/productionFigures.ts'
import type { ProductionRecord, Sent, StageRecord, WorkRecord } from '../records.ts'

/** The operators who are assigned to a stage now; its list also has those who were removed. */
export const currentOperatorsOf = ({ operators }: Pick<StageRecord, 'operators'>) =>
  operators.filter(({ currentlyInvolved }) => currentlyInvolved)

export const workedFor = ({ duration, runsSince }: WorkRecord, now: number) => duration + (runsSince === null ? 0 : now - runsSince)

/** Whether all operators have ended their work, so that a leader can end the stage. */
export function isWorkCompleted(stage: StageRecord) {
  const operators = currentOperatorsOf(stage)
  return operators.length > 0 && operators.every(({ status }) => status === 'COMPLETED')
}

/** The current part of an order: the first one that hasn't ended. */
export const currentPartOf = (parts: ProductionRecord[]) => parts.find(({ endTime }) => endTime === null)

export function isRunnable(parts: ProductionRecord[], stage: StageRecord) {
  const run = currentPartOf(parts)
  return run !== undefined && !run.archived && currentStageOf(run) === stage && !isWorkCompleted(stage)
}

export function statusOf(parts: ProductionRecord[]): OrderStatus {
  if (!parts.some(({ startTime }) => startTime !== null)) return 'INSTANTIATED'
  const run = currentPartOf(parts)
  if (!run) return 'CONCLUDED'
  const stage = currentStageOf(run)
  return stage?.status !== 'PAUSED' ? 'ACTIVE' : isWorkCompleted(stage) ? 'DEADLOCKED' : 'PAUSED'
}

const sumOf = <Value>(values: readonly Value[], amountOf: (value: Value) => number) =>
  values.reduce((sum, value) => sum + amountOf(value), 0)

/** Progress, working time and labour costs of an order. Without a usual hourly price the costs are unknown. */
export function summaryOf(
  parts: ProductionRecord[],
  now: number,
  { priceOf, usualPrice }: { priceOf: (userId: number) => number | null; usualPrice: number | null },
): Omit<Sent<OrderSummary>, 'items'> {
  const stages = parts.flatMap(run => run.stages)
  const work = stages.flatMap(({ operators }) => operators)
  const countOf = (...states: StageRecord['status'][]) => stages.filter(({ status }) => states.includes(status)).length
  const priced = (duration: number, hourlyPrice: number | null) => (duration / 3_600_000) * (hourlyPrice ?? 0)
  const round = (value: number) => (usualPrice === null ? null : Number(value.toFixed(2)))
  return {
    subProductionStages: { completed: countOf('CONCLUDED'), active: countOf('ACTIVE', 'PAUSED'), scheduled: countOf('SCHEDULED') },
    workingTime: { actual: sumOf(work, entry => workedFor(entry, now)), planned: sumOf(stages, stage => plannedFor(stage) ?? 0) },
    price: {
      actual: round(sumOf(work, entry => priced(workedFor(entry, now), priceOf(entry.userId) ?? usualPrice))),
      planned: round(sumOf(stages, stage => priced(plannedFor(stage) ?? 0, usualPrice))),
    },
    operators: {
      currentlyWorking: new Set(work.filter(({ status }) => status === 'IN_PROGRESS').map(({ userId }) => userId)).size,
      total: new Set(work.map(({ userId }) => userId)).size,
    },
  }
}
