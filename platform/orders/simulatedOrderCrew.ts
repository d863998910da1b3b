/*
 * Moves a set of simulated orders forward by one step each time the returned function is called. A
 * call takes the unfinished orders in the crew's own set, finds the current part and stage of
 * each, counts pieces, moves the workers on, and advances the stage once its work is complete.
 * When fewer than three orders were running, it also plans a new one. Changes to work, counts and
 * stages go through the life cycle, and elapsed times are measured with the clock passed in.
 */
import { userTypes } from '../../app/core/constants.ts'
import { isMissingInOrder } from '../../app/modules/prd/shared/properties/requiredProperties.ts'
import { crewTimes, fill } from '../production/simulatedCrew.ts'
import type { OrderLifeCycle } from './orderLifeCycle.ts'
import { currentOperatorsOf, isWorkCompleted, currentPartOf, workedFor } from './orderFigures.ts'
import { orderFromTemplate } from './orderFromTemplate.ts'
import { propertiesDue } from '../production/productionLifeCycle.ts'
import { countOf, currentStageOf, plannedFor } from '../production/productionFigures.ts'
import type { OrderRecord, ProductionRecord, Records, StageRecord, WorkRecord } from '../records.ts'
import { canSignIn } from '../organisation/staff.ts'
import { hour, minute } from '../core/times.ts'

/** The business unit with simulated workers. In the others orders wait for the user. */
const businessUnitWithCrew = 'Assembly'

/** Simulated workers for the orders of the demonstration: they start, pause and end their work, count pieces, and plan new orders. */
export function simulatedOrderCrew(records: Records, lifeCycle: OrderLifeCycle, now: () => number) {
  const { items, orders, orderTemplates, users } = records
  const place = items.first(({ name }) => name === businessUnitWithCrew)!
  const isRunning = (order: OrderRecord) => lifeCycle.partsOf(order).some(({ instantiated }) => instantiated)
  /** The orders that they work on: those that run at the start, and those that they plan themselves, but none of the users'. */
  const own = new Set(orders.where(order => order.itemId === place.id && isRunning(order)))
  // A missing time counts as time 0, so whatever never happened counts as long ago and no wait
  // holds it up.
  const passed = (time: number | null | undefined) => now() - (time ?? 0)

  function goOn(run: ProductionRecord, stage: StageRecord, work: WorkRecord) {
    const by = users.get(work.userId)
    const rest = stage.breaks.at(-1)
    if (work.status === 'INACTIVE') lifeCycle.applyWorkStep(run, stage, work, 'start', by)
    else if (work.status === 'PAUSED') {
      // A pause ends at once if the stage is active again; otherwise the worker waits until the
      // last break has lasted long enough.
      if (stage.status === 'ACTIVE' || passed(rest?.startTime) >= crewTimes.rest) lifeCycle.applyWorkStep(run, stage, work, 'resume', by)
    } else if (work.status === 'IN_PROGRESS') {
      // The planned time is checked before the shift, so a worker who has reached it ends the work
      // instead of pausing. A stage without a plan takes an hour.
      if (workedFor(work, now()) >= (plannedFor(stage) ?? hour)) lifeCycle.applyWorkStep(run, stage, work, 'end', by)
      else if (passed(rest?.endTime ?? stage.startTime) >= crewTimes.shift) lifeCycle.applyWorkStep(run, stage, work, 'pause', by)
    }
  }

  /** Records the number of pieces every ten minutes. */
  function count(run: ProductionRecord, stage: StageRecord) {
    const [made, expected] = [countOf(stage, 'good'), stage.expectedPiecesNumber ?? 0]
    if (stage.status !== 'ACTIVE' || made >= expected || passed(stage.samplings.at(-1)?.timestamp ?? stage.startTime) < 10 * minute) return
    // The value is the new total, not the increase: with 40 made, 100 expected and a speed of 2.5,
    // it is 40 + 25 = 65. The minimum keeps it from passing the expected number.
    const value = Math.min(expected, made + Math.ceil((stage.targetSpeed ?? 1) * 10))
    lifeCycle.record(run, stage, { kind: 'good', value, timestamp: now(), source: 'HUMAN', valid: true })
  }

  function workOn(order: OrderRecord, run: ProductionRecord) {
    const stage = currentStageOf(run)
    // planNext begins just the first part of an order; a later part without a current stage is
    // begun here.
    if (!stage) return begin(run)
    count(run, stage)
    if (!isWorkCompleted(stage)) return currentOperatorsOf(stage).forEach(work => goOn(run, stage, work))
    if (lifeCycle.isBlocked(stage) || passed(stage.breaks.at(-1)?.startTime) < crewTimes.look) return
    // Missing properties are filled before the stage advances, so that the life cycle finds them
    // present.
    fill([...propertiesDue(run, stage), ...order.properties], isMissingInOrder)
    lifeCycle.advance(run, stage)
  }

  /** Assigns the operators of the business unit to the stages in turn, and releases the part. */
  function begin(run: ProductionRecord) {
    const people = place.associations
      .filter(({ role }) => role === userTypes.PRD_OPERATOR)
      .map(({ userId }) => users.get(userId))
      .filter(canSignIn)
    // Adding the part's id shifts the starting person: with id 7 and three people, the stages go
    // to people 1, 2, 0. At least one operator must be able to sign in.
    run.stages.forEach((stage, index) => lifeCycle.assign(run, stage, [people[(run.id + index) % people.length]!.id]))
    lifeCycle.instantiate(run)
  }

  function planNext() {
    const usable = orderTemplates.where(
      ({ itemId, visibilityStatus, subTemplateIds }) =>
        itemId === place.id && visibilityStatus === 'INSTANTIABLE' && subTemplateIds.length < 4,
    )
    const order = orderFromTemplate(records, usable[[...orders].length % usable.length]!, { creationTime: now() })
    own.add(order)
    lifeCycle.sendNotice(order, 'ORDER_INSTANTIATION')
    begin(lifeCycle.partsOf(order)[0]!)
  }

  return function work() {
    // Orders that were deleted or have ended drop out here, though they stay in the set.
    const running = [...own].filter(order => orders.find(order.id) && order.endTime === null)
    for (const order of running) workOn(order, currentPartOf(lifeCycle.partsOf(order))!)
    // The count was taken before the loop, so an order that ends in this call is replaced in a
    // later one. At most one order is planned per call.
    if (running.length < 3) planNext()
  }
}
