import { userTypes } from '../../app/core/constants.ts'
import { itemTree } from '../items/itemTree.ts'
import type { Period } from '../core/periods.ts'
import { oeeOf, workedBy } from './productionFigures.ts'
import { productionRights } from './productionRights.ts'
import type { ProductionRecord, Records, SamplingRecord, StageRecord } from '../records.ts'

/** The pieces that a stage had made before a time. */
const madeBy = ({ samplings }: StageRecord, kind: SamplingRecord['kind'], time: number) =>
  samplings.findLast(sampling => sampling.kind === kind && sampling.valid && sampling.timestamp < time)?.value ?? 0

type Run = ProductionRecord & { startTime: number }
const hasBegun = (run: ProductionRecord): run is Run => run.startTime !== null

const sum = (numbers: readonly number[]) => numbers.reduce((all, number) => all + number, 0)

/** Statistics of productions by day, week or month, computed from their records. */
export function productionStatistics(records: Records, now: () => number) {
  const { items, productions, requests } = records
  const { placeOf } = productionRights(records)
  const tree = itemTree(items)
  /** The ids of an item and all its descendants. */
  const placesOf = (itemId: number) => new Set([itemId, ...tree.below(items.get(itemId)).map(({ id }) => id)])

  const endOf = (run: Run) => run.endTime ?? now()
  const overlaps = (run: Run, { start, end }: Period) => run.startTime < end && endOf(run) > start

  /** How many pieces were counted within a period, on all stages. */
  const piecesIn = (runs: readonly Run[], kind: SamplingRecord['kind'], period: Period) =>
    sum(
      runs
        .filter(run => overlaps(run, period))
        .flatMap(({ stages }) => stages.map(stage => madeBy(stage, kind, period.end) - madeBy(stage, kind, period.start))),
    )

  function scrapsShareIn(runs: readonly Run[], period: Period) {
    const scraps = piecesIn(runs, 'scraps', period)
    const all = scraps + piecesIn(runs, 'good', period)
    return all ? Number(((100 * scraps) / all).toFixed(1)) : null
  }

  /** The average OEE of the productions that began in a period, weighted by their duration. */
  function oeeIn(runs: readonly Run[], { start, end }: Period) {
    const known = runs
      .filter(({ startTime }) => startTime >= start && startTime < end)
      .flatMap(run => ({ oee: oeeOf(run, now()), took: endOf(run) - run.startTime }))
      .filter(({ oee }) => oee !== null)
    const took = sum(known.map(run => run.took))
    return took ? Number((sum(known.map(run => run.oee! * run.took)) / took).toFixed(1)) : null
  }

  /** How long the lines worked, paused and had no production, in the part of a period that has passed. */
  function timesIn(runs: readonly Run[], lines: number, { start, end }: Period) {
    const until = Math.min(end, now())
    const within = runs.filter(run => overlaps(run, { key: '', start, end: until }))
    const active = sum(within.flatMap(({ stages }) => stages.map(stage => workedBy(stage, until) - workedBy(stage, start))))
    const taken = sum(within.map(run => Math.min(endOf(run), until) - Math.max(run.startTime, start)))
    return { active, pause: Math.max(0, taken - active), noWork: Math.max(0, lines * (until - start) - taken) }
  }

  /** Closed requests about productions on lines and about orders: how many had a manager involved. */
  function requestsIn(places: ReadonlySet<number>, { start, end }: Period) {
    const closed = requests.where(
      ({ kind, itemId, closureTime }) =>
        kind !== 'maintenance' && places.has(itemId) && closureTime !== null && closureTime >= start && closureTime < end,
    )
    const managerInvolvement = closed.filter(({ assistances }) => assistances.some(({ role }) => role === userTypes.PRD_MANAGER)).length
    return { managerInvolvement, managerAbsence: closed.length - managerInvolvement }
  }

  /** The delay of each production that ended in a range, against its planned end. */
  const delaysIn = (runs: readonly Run[], { start, end }: Pick<Period, 'start' | 'end'>) =>
    runs
      .filter(({ endTime, plannedEndTime }) => plannedEndTime !== null && endTime !== null && endTime >= start && endTime < end)
      .map(({ processOrder, endTime, plannedEndTime }) => ({ po: processOrder, delta: Math.round(endTime! - plannedEndTime!) }))

  const runsAt = (places: ReadonlySet<number>) => [...productions].filter(hasBegun).filter(run => places.has(placeOf(run).id))
  const linesIn = (places: ReadonlySet<number>) => [...places].filter(id => items.get(id).type === 'LINE').length

  return { placesOf, piecesIn, scrapsShareIn, oeeIn, timesIn, requestsIn, delaysIn, runsAt, linesIn }
}
