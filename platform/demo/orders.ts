/*
 * Fills the demonstration with production orders made from the templates. It walks through the
 * past half year day by day and completes an order on about every second working day, then adds
 * running and planned orders with fixed progress. `plan` creates an order, `carryOut` completes
 * its stages one after the other, each starting when the previous one ends, and `runNow` stops at
 * one stage and sets its present state. Finally, requests about production orders are linked to
 * the stage that used their item. All random values come from one sequence, so an additional draw
 * changes those after it up to the next restart.
 */
import { userTypes } from '../../app/core/constants.ts'
import { type Collection, collection } from '../core/collection.ts'
import { newWork } from '../orders/orderLifeCycle.ts'
import { orderFromTemplate } from '../orders/orderFromTemplate.ts'
import { productionCopies } from '../production/productionCopies.ts'
import { plannedFor } from '../production/productionFigures.ts'
import type { ItemRecord, OrderRecord, ProductionRecord, RequestRecord, StageCategoryRecord, StageRecord, UserRecord, WorkRecord } from '../records.ts'
import { canSignIn } from '../organisation/staff.ts'
import { day, hour, minute } from '../core/times.ts'
import { randomNumbers } from './randomNumbers.ts'
import { mainGroupId } from './groups.ts'
import type { OrderTemplates } from './orderTemplates.ts'
import { countsOf, pastWork } from './pastWork.ts'
import type { Templates } from './templates.ts'

interface Known extends Templates, OrderTemplates {
  items: Collection<ItemRecord>
  productions: Collection<ProductionRecord>
  requests: Collection<RequestRecord>
  stageCategories: Collection<StageCategoryRecord>
  users: Collection<UserRecord>
}

const customers = [
  'Birrificio Orso Grigio', 'Acquedotti Valfiorita', 'Conserve Solemare', 'Irrigazioni Pianalto', 'Molino Santa Crescenza', 'Distillerie Castelvigna', 'Fluid Systems Nordheim',
  'Impianti Termali Rocca', 'Officine Navali Portovento', 'Depurazioni Lagoverde', 'Lavanderie Biancospino', 'Vivai Corte Lunga',
]

/** Creates production orders: half a year of ended ones, and some that are running or planned. */
export function createOrders(known: Known) {
  const { items, orderTemplates, productions, requests, users } = known
  const { below, oneOf, restart } = randomNumbers()
  const { copies } = productionCopies(known)
  const { fill, conclude } = pastWork({ below, copies })
  const now = Date.now()

  const orders = collection<OrderRecord>(130_001, () => ({
    groupId: mainGroupId, itemId: 0, templateId: null, name: '', description: null, processOrder: '', currentPriority: 1, skuId: null, tagIds: [], properties: [],
    outputItemsNumber: 1, notes: null, noteList: [], creationTime: now, startTime: null, endTime: null, subProductionIds: [],
  }))

  // `get` is passed without its collection, so it must work without `this` and ignore the index
  // that `map` hands over.
  const partsOf = ({ subProductionIds }: OrderRecord) => subProductionIds.map(productions.get)
  const operatorsIn = ({ itemId }: OrderRecord) => items.get(itemId).associations.filter(({ role }) => role === userTypes.PRD_OPERATOR)
    .map(({ userId }) => users.get(userId)).filter(canSignIn)

  function plan(templateName: string, customer: string, creationTime: number, changes: Partial<OrderRecord> = {}) {
    const template = orderTemplates.first(({ name }) => name === templateName)!
    // `changes` comes last and can therefore replace the name, the creation time or the tags.
    const order = orderFromTemplate({ ...known, orders }, template, { name: `${templateName}: ${customer}`, creationTime, tagIds: template.tagIds, ...changes })
    // Covers the properties of the order only. Those of a part are filled when `carryOut` ends the
    // part.
    fill(order.properties)
    return order
  }

  /** Releases a part, with one or two operators for each stage. */
  function settle(run: ProductionRecord, people: UserRecord[]) {
    run.instantiated = true
    run.stages.forEach((stage, index) => {
      // Needs at least one person; with an empty list the next line would read the id of
      // undefined.
      const first = below(people.length)
      // Stages at odd positions get a second operator, the next in the list. With four people and
      // `first` = 3 these are numbers 3 and 0, so nobody is assigned twice.
      stage.operators = [people[first]!, ...index % 2 && people.length > 1 ? [people[(first + 1) % people.length]!] : []].map(({ id }) => newWork(id))
    })
  }

  function begin(run: ProductionRecord, startTime: number) {
    run.startTime = startTime
    let end = startTime
    // Each stage is planned to end where the next begins: a start at 6:10 with stages of 25 and 90
    // minutes gives 6:35 and 8:05. A stage without a planned duration counts as one hour.
    for (const stage of run.stages) stage.plannedEndTime = end += plannedFor(stage) ?? hour
    run.plannedEndTime = end
  }

  /** Ends the work of a stage's operators, who share its duration. */
  const finish = (stage: StageRecord, until = stage.endTime!) => stage.operators.forEach(work => Object.assign(work, {
    status: 'COMPLETED', since: stage.startTime! + below(4) * minute, until,
    duration: Math.max(5 * minute, Math.round((until - stage.startTime!) / stage.operators.length / minute) * minute - below(5) * minute),
  } satisfies Partial<WorkRecord>))

  /** Completes so many stages of an order. Returns the stage after them, or undefined when the order has ended. */
  function carryOut(order: OrderRecord, startTime: number, count = Infinity, people = operatorsIn(order)) {
    let [time, left] = [startTime, count]
    order.startTime = startTime
    for (const run of partsOf(order)) {
      settle(run, people)
      // A part that is reached with nothing left to complete stays without a start time; `runNow`
      // starts it if work on it has begun.
      if (left > 0) begin(run, time)
      for (const stage of run.stages) {
        // Checks before counting down: with a count of 1 the first stage is completed and the
        // second returned. The parts after it are neither released nor started.
        if (left-- <= 0) return { run, stage, time }
        // The order of the calls matters: `conclude` reads the planned end set by `begin`, and
        // `finish` reads the start and end set by `conclude`.
        time = conclude(stage, time)
        finish(stage)
      }
      fill(run.properties)
      run.endTime = time
      time += below(40) * minute
    }
    // Not `time`, which already includes the pause after the last part.
    order.endTime = partsOf(order).at(-1)!.endTime
    return undefined
  }

  const usual = ['Process pump with motor', 'Set of steam valves', 'Shafts to drawing', 'Covers in a customer’s colour', 'Spare parts kit']
  for (let start = now - 182 * day; start < now - 2 * day; start += day) {
    // Skips Sundays (0) and Saturdays (6), and about half of the other days.
    if ([0, 6].includes(new Date(start).getDay()) || below(2)) continue
    const morning = new Date(start).setHours(6, 10 + below(50))
    const order = plan(oneOf(usual), oneOf(customers), morning - (1 + below(6)) * day, { outputItemsNumber: 1 + below(12) })
    carryOut(order, morning)
    for (const run of partsOf(order)) run.archived = start < now - 30 * day
  }

  /** Creates a running order: `done` stages are completed, and the next one began `since` milliseconds ago. `states` has the status of each operator's work on it. */
  function runNow(templateName: string, customer: string, done: number, since: number, states: WorkRecord['status'][], changes?: Partial<OrderRecord>, crew?: UserRecord[]) {
    const order = plan(templateName, customer, now - 9 * day, changes)
    // Goes back further than the plan, as `conclude` may take up to 113 % of it. For one completed
    // stage of 35 minutes the order starts 52 minutes earlier, while the stage takes 40 at most.
    const planned = partsOf(order).flatMap(({ stages }) => stages).slice(0, done).reduce((sum, stage) => sum + plannedFor(stage)! * 1.2 + 10 * minute, 0)
    // `done` must be smaller than the number of stages, otherwise `carryOut` returns undefined and
    // this fails.
    const { run, stage } = carryOut(order, now - since - planned, done)!
    // A crew works on the current stage only; the completed ones keep the operators of the item.
    // There must be at least as many people as `states`.
    const people = crew ?? operatorsIn(order)
    // Later spreads override earlier ones. After one hour a paused operator has worked 40 minutes,
    // while one in progress starts from 0 with the clock running since the start.
    stage.operators = states.map((status, index) => ({
      ...newWork(people[index]!.id), status,
      ...status !== 'INACTIVE' && { since: now - since, duration: since - 20 * minute },
      ...status === 'IN_PROGRESS' && { duration: 0, runsSince: now - since },
      ...status === 'COMPLETED' && { until: now - 15 * minute },
    }))
    // Nobody has begun, so the stage gets no start time or new status.
    if (states.every(status => status === 'INACTIVE')) return { order, run, stage }
    // Applies when the completed stages fill whole parts, such as four stages of the pump order,
    // whose first two parts have two each.
    if (run.startTime === null) begin(run, now - since)
    Object.assign(stage, { status: states.includes('IN_PROGRESS') ? 'ACTIVE' : 'PAUSED', startTime: now - since })
    if (stage.status === 'PAUSED') stage.breaks = [{ startTime: now - 15 * minute, endTime: null }]
    return { order, run, stage }
  }

  // Restarts the random numbers, so that the running orders don't depend on the number of past working days.
  restart()
  // A blocking request on its test bench keeps this stage from ending.
  runNow('Process pump with motor', 'Birrificio Orso Grigio', 4, 2 * hour, ['COMPLETED'], { currentPriority: 0 })
  runNow('Set of steam valves', 'Molino Santa Crescenza', 1, 50 * minute, ['IN_PROGRESS', 'IN_PROGRESS'])
  runNow('Shafts to drawing', 'Fluid Systems Nordheim', 1, hour, ['PAUSED', 'INACTIVE'], { currentPriority: 0 })
  const waiting = runNow('Shafts to drawing', 'Officine Navali Portovento', 2, 0, ['INACTIVE'])
  // The same operator is assigned to the last stage.
  waiting.run.stages.at(-1)!.operators = waiting.stage.operators.map(({ userId }) => newWork(userId))
  // 35 stages are four units of eight and three more, so the fourth stage of the fifth unit is
  // running.
  runNow('Pumping station, 12 units', 'Acquedotti Valfiorita', 35, 25 * minute, ['IN_PROGRESS', 'INACTIVE'], { outputItemsNumber: 12 })
  runNow('Covers in a customer’s colour', 'Lavanderie Biancospino', 0, 0, ['INACTIVE'])
  plan('Process pump with motor', 'Conserve Solemare', now - 3 * hour, { outputItemsNumber: 2 })
  plan('Shafts to drawing', 'Distillerie Castelvigna', now - day, { outputItemsNumber: 80 })

  // This order runs on the lathe of `telemetry/overheating.ts`.
  const hot = runNow('Shafts to drawing', 'Impianti Termali Rocca', 1, 40 * minute, ['IN_PROGRESS'], { currentPriority: 0 }, users.where(({ surname }) => surname === 'Vianello'))
  // Needs the start time set by `runNow`. Over 40 minutes the step is 5 minutes, which gives eight
  // counts of good pieces, from 4 up to 28, and eight of scraps.
  hot.stage.samplings = countsOf(hot.stage, now, 28, 1)
  fill(hot.run.properties)

  const stages = [...productions].filter(({ orderId }) => orderId !== null).flatMap(run => run.stages)
  for (const request of requests.where(({ kind }) => kind === 'production-order')) {
    const during = stages.filter(({ itemIds, startTime }) => itemIds.includes(request.itemId) && startTime !== null && startTime <= request.openingTime)
    // Of the stages begun before the request was opened, the latest counts, whether or not it had
    // ended by then. Without one the link is null.
    request.instanceStageId = during.toSorted((one, other) => other.startTime! - one.startTime!)[0]?.id ?? null
  }
  return { orders }
}
