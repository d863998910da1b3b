import { userTypes } from '../../app/core/constants.ts'
import type { ActivityUserType } from '../../app/modules/prd/records.ts'
import { currentOperatorsOf, isRunnable, isWorkCompleted, currentPartOf } from './orderFigures.ts'
import { productionLifeCycle } from '../production/productionLifeCycle.ts'
import { currentStageOf } from '../production/productionFigures.ts'
import { productionNotices } from '../production/productionNotices.ts'
import type { OrderRecord, ProductionRecord, Records, StageRecord, UserRecord, WorkRecord } from '../records.ts'
import type { notifyWorkers } from '../organisation/notifyWorkers.ts'

/** The steps of an operator's work on a stage, each with the status that it requires and the one that it leads to. */
export const workSteps = {
  start: { from: 'INACTIVE', to: 'IN_PROGRESS' },
  pause: { from: 'IN_PROGRESS', to: 'PAUSED' },
  resume: { from: 'PAUSED', to: 'IN_PROGRESS' },
  end: { from: 'IN_PROGRESS', to: 'COMPLETED' },
} as const satisfies Record<string, { from: ActivityUserType; to: ActivityUserType }>
export type WorkStep = keyof typeof workSteps

export const newWork = (userId: number): WorkRecord => ({
  userId,
  roleCode: userTypes.PRD_OPERATOR,
  status: 'INACTIVE',
  since: null,
  until: null,
  duration: 0,
  runsSince: null,
  currentlyInvolved: true,
})

/** The life cycle of a production order: its parts run one after the other, with operators on each stage. Sends the notices about it. */
export function orderLifeCycle(records: Records, now: () => number, notify: ReturnType<typeof notifyWorkers>) {
  const { orders, productions, requests } = records
  const productionCycle = productionLifeCycle(records, now, notify)
  const notices = productionNotices(records, notify)
  const orderOf = ({ orderId }: ProductionRecord) => orders.get(orderId)
  const partsOf = ({ subProductionIds }: OrderRecord) => subProductionIds.map(productions.get)
  /** Whether an open request keeps a stage from ending. */
  const isBlocked = ({ id }: StageRecord) =>
    requests.first(({ instanceStageId, blocking, currentStatus }) => instanceStageId === id && blocking && currentStatus !== 'CLOSED')
    !== undefined
  const idsOf = (work: WorkRecord[]) => work.map(({ userId }) => userId)

  /** Notifies the operators who can begin with the current stage. */
  function notifyNextOperators(order: OrderRecord, by?: UserRecord) {
    const run = currentPartOf(partsOf(order))
    const stage = run && currentStageOf(run)
    if (stage && isRunnable(partsOf(order), stage))
      notices.toOperators(idsOf(currentOperatorsOf(stage)), run, stage, 'NEW_RUNNABLE_PRODUCTION_ORDER_ACTIVITY', by)
  }

  /** Assigns operators to a stage. Those who are removed stay in its list, as no longer involved. */
  function assign(run: ProductionRecord, stage: StageRecord, userIds: number[], by?: UserRecord) {
    const left = currentOperatorsOf(stage).filter(({ userId }) => !userIds.includes(userId))
    for (const work of left) {
      stopClock(work)
      Object.assign(work, { currentlyInvolved: false, ...(work.status !== 'COMPLETED' && { status: 'INACTIVE' }) })
    }
    const known = new Set(idsOf(currentOperatorsOf(stage)))
    const added = userIds.filter(id => !known.has(id))
    for (const id of added) {
      const former = stage.operators.find(({ userId }) => userId === id)
      if (former) Object.assign(former, { currentlyInvolved: true, status: 'INACTIVE', until: null })
      else stage.operators.push(newWork(id))
    }
    if (!run.instantiated) return
    notices.toOperators(added, run, stage, 'SUB_PRODUCTION_STAGE_OPERATOR_INSERT', by)
    notices.toOperators(idsOf(left), run, stage, 'SUB_PRODUCTION_STAGE_OPERATOR_REMOVAL', by)
    updateStageStatus(run, stage, by)
  }

  /** Releases a part of an order, with its operators assigned: they can now begin with its first stage. */
  function instantiate(run: ProductionRecord, by?: UserRecord) {
    run.instantiated = true
    for (const stage of run.stages)
      notices.toOperators(idsOf(currentOperatorsOf(stage)), run, stage, 'SUB_PRODUCTION_STAGE_OPERATOR_INSERT', by)
    if (currentPartOf(partsOf(orderOf(run))) === run) notifyNextOperators(orderOf(run), by)
  }

  function stopClock(work: WorkRecord) {
    if (work.runsSince !== null) work.duration += now() - work.runsSince
    work.runsSince = null
  }

  /** Updates the status of a stage: it starts with the first operator, and is paused while nobody works on it. */
  function updateStageStatus(run: ProductionRecord, stage: StageRecord, by?: UserRecord) {
    const isWorked = stage.operators.some(({ status }) => status === 'IN_PROGRESS')
    if (stage.status === 'SCHEDULED' && stage === currentStageOf(run) && (isWorked || isWorkCompleted(stage))) {
      const order = orderOf(run)
      productionCycle.begin(stage)
      order.startTime ??= now()
      if (run.startTime === null) {
        productionCycle.setStartTime(run)
        notices.ofOrder(order, 'SUB_PRODUCTION_START', { part: [run, stage], by })
      }
      notices.ofOrder(order, 'SUB_PRODUCTION_STAGE_START', { part: [run, stage], by })
    }
    if (isWorked && stage.status === 'PAUSED') productionCycle.resume(stage)
    if (!isWorked && stage.status === 'ACTIVE') productionCycle.pause(stage)
  }

  function setWorkStatus(work: WorkRecord, status: ActivityUserType) {
    stopClock(work)
    work.status = status
    if (status === 'IN_PROGRESS') {
      work.runsSince = now()
      work.since ??= now()
    }
    if (status === 'COMPLETED') work.until = now()
  }

  /** Starts, pauses, resumes or ends the work of one operator on a stage. */
  function applyWorkStep(run: ProductionRecord, stage: StageRecord, work: WorkRecord, step: WorkStep, by?: UserRecord) {
    setWorkStatus(work, workSteps[step].to)
    updateStageStatus(run, stage, by)
    const event = { start: 'START', end: 'END', pause: undefined, resume: undefined }[step]
    const info = by && { operatorFirstName: by.firstName, operatorSurname: by.surname }
    if (event) notices.ofOrder(orderOf(run), `PRODUCTION_ORDER_ACTIVITY_${event}`, { part: [run, stage], info, by })
  }

  /** Ends the work of an operator on behalf of a leader. */
  function complete(run: ProductionRecord, stage: StageRecord, work: WorkRecord, by: UserRecord) {
    setWorkStatus(work, 'COMPLETED')
    updateStageStatus(run, stage, by)
    notices.toOperators([work.userId], run, stage, 'FORCED_OPERATOR_WORK_COMPLETION', by)
  }

  /** Pauses the work of all operators of a stage; each can resume his own. */
  function pause(run: ProductionRecord, stage: StageRecord, by: UserRecord) {
    const working = stage.operators.filter(({ status }) => status === 'IN_PROGRESS')
    for (const work of working) setWorkStatus(work, 'PAUSED')
    updateStageStatus(run, stage, by)
    notices.toOperators(idsOf(working), run, stage, 'PRODUCTION_ORDER_ACTIVITY_FORCED_PAUSE', by)
  }

  /** Ends a stage; the last one ends its part of the order, and the last part ends the order. */
  function advance(run: ProductionRecord, stage: StageRecord, by?: UserRecord) {
    const order = orderOf(run)
    const rest = stage.breaks.at(-1)
    if (rest) rest.endTime ??= now()
    Object.assign(stage, { status: 'CONCLUDED', endTime: now() })
    notices.ofOrder(order, 'SUB_PRODUCTION_STAGE_END', { part: [run, stage], by })
    const next = currentStageOf(run)
    if (next) notices.ofOrder(order, 'SUB_PRODUCTION_STAGE_ADVANCEMENT', { part: [run, next], by })
    else {
      run.endTime = now()
      notices.ofOrder(order, 'SUB_PRODUCTION_END', { part: [run, stage], by })
    }
    if (currentPartOf(partsOf(order))) return notifyNextOperators(order, by)
    order.endTime = now()
    notices.ofOrder(order, 'ORDER_END', { part: [run, stage], by })
  }

  return {
    partsOf,
    orderOf,
    isBlocked,
    assign,
    instantiate,
    applyWorkStep,
    complete,
    pause,
    advance,
    record: productionCycle.record,
    sendNotice: notices.ofOrder,
  }
}
export type OrderLifeCycle = ReturnType<typeof orderLifeCycle>
