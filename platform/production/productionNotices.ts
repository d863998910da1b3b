/*
 * Puts together the notices about productions and orders and passes each to `notify` with the item
 * it belongs to and a rule for who receives it. Notices on a line go by role to leaders and
 * operators; those on an order go to leaders, and for some events also to the people working on
 * the stage at that moment. Checkpoints take one of these two ways, depending on whether the
 * production has an order.
 */
import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import { currentOperatorsOf } from '../orders/orderFigures.ts'
import type { OrderRecord, ProductionRecord, Records, StageRecord, UserRecord } from '../records.ts'
import type { notifyWorkers } from '../organisation/notifyWorkers.ts'

/**
 * `productionRights` reads both lists for access too, so a role added here gets notices and also
 * wider rights to see and change productions.
 */
export const leaders: readonly RoleCode[] = [userTypes.PRD_MANAGER, userTypes.PRD_SUPERVISOR]
export const workers: readonly RoleCode[] = [...leaders, userTypes.PRD_OPERATOR]

/** Events of an order about which the operators of the stage are notified too. In-process controls are missing here, since the leaders record them. */
const forOperators = new Set([
  'ORDER_END',
  'SUB_PRODUCTION_END',
  'SUB_PRODUCTION_STAGE_START',
  'SUB_PRODUCTION_STAGE_END',
  'SUB_PRODUCTION_STAGE_ADVANCEMENT',
  'PRODUCTION_ORDER_ACTIVITY_START',
  'PRODUCTION_ORDER_ACTIVITY_END',
])

/** Sends the notices about productions and orders to the people concerned, and most of them to administrators too. */
export function productionNotices(
  { items, orders, stageCategories }: Pick<Records, 'items' | 'orders' | 'stageCategories'>,
  notify: ReturnType<typeof notifyWorkers>,
) {
  const codeOf = (event: string) => `VORKANTA.PRODUCTION.${event}`
  // `stage` must be the very object in `stages`, since `indexOf` compares identity: the second of
  // four gives 2 of 4, while a copy would give 0.
  const stageInfo = ({ stages }: ProductionRecord, stage: StageRecord) => ({
    stageId: stage.id,
    stageNumber: stages.indexOf(stage) + 1,
    nStages: stages.length,
    stageCategoryDescription: stageCategories.find(stage.categoryId)?.description ?? '',
  })
  const orderInfo = ({ id, name, processOrder, itemId }: OrderRecord) => ({ id, name, processOrder, itemName: items.get(itemId).name })
  // Meant for parts of orders, as the order is looked up by `run.orderId`, which is null for a
  // production on a line.
  const partInfo = (run: ProductionRecord, stage: StageRecord) => {
    const order = orders.get(run.orderId)
    return {
      productionOrderId: order.id,
      productionOrderName: order.name,
      subProductionId: run.id,
      subProductionName: run.name,
      subProductionProcessOrder: run.processOrder,
      stageName: stage.name,
      ...stageInfo(run, stage),
    }
  }

  // `info` is spread last, so its fields win over common ones of the same name.
  function ofLine(run: ProductionRecord, event: string, { stage, info, by }: { stage?: StageRecord; info?: object; by?: UserRecord } = {}) {
    const line = items.get(run.lineId)
    const shown = {
      lineId: line.id,
      lineName: line.name,
      processOrder: run.processOrder,
      productionInstanceId: run.id,
      ...(stage && stageInfo(run, stage)),
      ...info,
    }
    notify(line, { code: codeOf(event), info: shown }, { roles: workers, but: by, admins: true })
  }

  /** A notice about an order; `part` is the part and the stage where the event happened. */
  function ofOrder(
    order: OrderRecord,
    event: string,
    { part, info, by }: { part?: [ProductionRecord, StageRecord]; info?: object; by?: UserRecord } = {},
  ) {
    // Without a `part`, or for an event outside the set, this list is empty and the notice goes to
    // leaders and administrators.
    const userIds = part && forOperators.has(event) ? currentOperatorsOf(part[1]).map(({ userId }) => userId) : []
    notify(
      items.get(order.itemId),
      { code: codeOf(event), info: { ...(part && partInfo(...part)), ...orderInfo(order), ...info } },
      {
        roles: leaders,
        but: by,
        admins: true,
        also: { userIds, role: userTypes.PRD_OPERATOR },
      },
    )
  }

  /** A notice for some operators only. */
  const toOperators = (userIds: number[], run: ProductionRecord, stage: StageRecord, event: string, by?: UserRecord) =>
    notify(
      items.get(orders.get(run.orderId).itemId),
      { code: codeOf(event), info: partInfo(run, stage) },
      { roles: [], but: by, also: { userIds, role: userTypes.PRD_OPERATOR } },
    )

  // On a line, operators hear of a checkpoint through their role. In an order they don't, because
  // `IPC` isn't in `forOperators`; `lineName` then carries the name of the order's item.
  function ofCheckpoint(
    run: ProductionRecord,
    stage: StageRecord,
    info: { piecesNumber: number; ipcNumber: number; ipcOccurrences: number },
  ) {
    if (run.orderId === null) return ofLine(run, 'IPC', { stage, info: { ...info, productionType: 'LINE' } })
    const order = orders.get(run.orderId)
    ofOrder(order, 'IPC', { part: [run, stage], info: { ...info, productionType: 'ORDER', lineName: items.get(order.itemId).name } })
  }

  return { ofLine, ofOrder, toOperators, ofCheckpoint }
}
