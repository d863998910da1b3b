/*
 * Assembles the answers in layers: the work of operators goes into stages, stages go into parts,
 * and a full order is its list entry with the details and whole parts added. An activity is the
 * same stage seen by one operator, with his own involvement. The viewer is handed down through the
 * layers because documents and SKUs are looked up for him. Durations and statuses are worked out
 * from the records at each call, so nothing here is stored or changed.
 */
import type {
  Activity,
  ListedOrder,
  OrderStage,
  OrderSummary,
  ProductionOrder,
  SubProduction,
} from '../../app/modules/prc/orders/records.ts'
import type { StageOperator } from '../../app/modules/prc/records.ts'
import { userTypes } from '../../app/core/constants.ts'
import { attachedDocuments } from '../documents/attachedDocuments.ts'
import { isRunnable, isWorkCompleted, statusOf, summaryOf, workedFor } from './orderFigures.ts'
import { currentStageOf, plannedFor } from '../production/productionFigures.ts'
import { productionViews } from '../production/productionViews.ts'
import type { ItemRecord, OrderRecord, ProductionRecord, Records, Sent, StageRecord, UserRecord, WorkRecord } from '../records.ts'
import { described } from '../requests/requestViews.ts'
import { skuViews } from '../items/skuViews.ts'

/** Converts production orders, their parts and the operators' work to the JSON that the program reads. */
export function orderViews(records: Records, now: () => number) {
  const { items, orders, orderTags, productions, requests, skus, users } = records
  const views = productionViews(records, now)
  const documents = attachedDocuments(records)

  const partsOf = ({ subProductionIds }: OrderRecord) => subProductionIds.map(productions.get)
  const place = ({ id, name, type }: ItemRecord) => ({ id, name, type })
  // An id without an item is dropped instead of failing, so the result can be shorter than the
  // list of ids.
  const tools = (ids: number[]) =>
    ids
      .flatMap(id => items.find(id) ?? [])
      .map(item => ({
        ...place(item),
        code: item.code,
        telemetrized: item.telemetrized,
      }))

  // The duration is taken up to the present moment, so it includes work whose clock is still
  // running.
  const work = (entry: WorkRecord): Sent<StageOperator> => {
    const { userId, roleCode, status, since, until, currentlyInvolved } = entry
    return {
      user: { id: userId, ...views.person(userId) },
      roleCode,
      status,
      since,
      until,
      currentlyInvolved,
      actualDuration: workedFor(entry, now()),
      workCompleted: status === 'COMPLETED',
    }
  }

  // The record must be one of the run's own stages: its number is its position there plus one, and
  // a record from elsewhere would get 0. Item requests count only if they are open, of the kind
  // for production orders, and about an item that this stage uses.
  function stage(run: ProductionRecord, record: StageRecord, viewer: UserRecord): Sent<OrderStage> {
    return {
      ...views.stage(record, run.stages.indexOf(record) + 1),
      ...views.requestIds(requests.where(({ instanceStageId }) => instanceStageId === record.id)),
      activeItemRequests: requests
        .where(
          ({ kind, itemId, currentStatus }) => kind === 'production-order' && currentStatus !== 'CLOSED' && record.itemIds.includes(itemId),
        )
        .map(({ itemId }) => ({ itemId })),
      operators: record.operators.map(work),
      workCompleted: isWorkCompleted(record),
      plannedDuration: plannedFor(record),
      items: tools(record.itemIds),
      documents: documents.of(record.id, viewer),
      archived: run.archived,
    }
  }

  // Both a missing id and an id that no longer leads to a SKU give null.
  const skuOf = (id: number | null, viewer: UserRecord) => {
    const sku = skus.find(id)
    return sku ? skuViews(records, viewer)(sku) : null
  }

  // The SKU is looked up only if the caller passes none. A null that is passed counts as passed,
  // since defaults replace only undefined.
  function subProduction(run: ProductionRecord, viewer: UserRecord, sku = skuOf(run.skuId, viewer)): Sent<SubProduction> {
    // The stages are converted once and used twice: as the list, and to find the current one by
    // its id. Without a current stage the part shows null.
    const stages = run.stages.map(record => stage(run, record, viewer))
    return {
      ...views.facts(run),
      sku,
      stages,
      documents: documents.of(run.id, viewer),
      instantiated: run.instantiated,
      startTime: run.startTime,
      ...views.requestIds(requests.where(({ instanceStageId }) => run.stages.some(({ id }) => id === instanceStageId))),
      currentStage: stages.find(({ id }) => id === currentStageOf(run)?.id) ?? null,
      users: [...new Set(run.stages.flatMap(({ operators }) => operators).map(({ userId }) => userId))].map(views.person),
    }
  }

  /** The hourly price of an operator who has none of his own: the average of the group's operators. */
  function usualPrice(groupId: number) {
    // Operators without a price are left out rather than counted as zero: prices of 20, none and
    // 30 give 25. If nobody in the group has a price, the result is null, not a division by zero.
    const prices = users
      .where(user => user.groupId === groupId && user.roles.includes(userTypes.PRD_OPERATOR))
      .flatMap(({ hourlyPrice }) => hourlyPrice ?? [])
    return prices.length ? prices.reduce((sum, price) => sum + price, 0) / prices.length : null
  }
  // Tools are gathered from every stage of every part. The set makes sure that a lathe used in
  // three stages is named once.
  const summary = (order: OrderRecord): Sent<OrderSummary> => ({
    ...summaryOf(partsOf(order), now(), { priceOf: id => users.get(id).hourlyPrice, usualPrice: usualPrice(order.groupId) }),
    items: tools([
      ...new Set(
        partsOf(order)
          .flatMap(({ stages }) => stages)
          .flatMap(({ itemIds }) => itemIds),
      ),
    ]).map(({ id, name }) => ({ id, name })),
  })

  /** An order as lists show it. */
  function listed(order: OrderRecord, viewer: UserRecord): Sent<ListedOrder & Pick<ProductionOrder, 'sku'>> {
    const { id, name, processOrder, currentPriority, startTime, endTime, itemId, skuId } = order
    // Read once, for both the status and the short list of parts.
    const parts = partsOf(order)
    return {
      id,
      name,
      processOrder,
      currentPriority,
      startTime,
      endTime,
      status: statusOf(parts),
      item: place(items.get(itemId)),
      sku: skuOf(skuId, viewer),
      summary: summary(order),
      subProductions: parts.map(({ id, name, archived }) => ({ id, name, archived })),
    }
  }

  function order(record: OrderRecord, viewer: UserRecord): Sent<ProductionOrder> {
    const { description, outputItemsNumber, notes } = record
    // The list entry comes first, and its short list of parts is replaced below by the full one.
    // Its SKU is handed to each part, which saves looking it up again; parts therefore show the
    // order's SKU here, and their own when they are shown alone.
    const card = listed(record, viewer)
    return {
      ...card,
      description,
      outputItemsNumber,
      notes,
      documents: documents.of(record.id, viewer),
      tags: record.tagIds.flatMap(id => orderTags.find(id) ?? []).map(described),
      properties: views.filled(record.properties),
      noteList: record.noteList.map(views.note),
      subProductions: partsOf(record).map(run => subProduction(run, viewer, card.sku)),
    }
  }

  function activity(run: ProductionRecord, record: StageRecord, viewer: UserRecord): Sent<Activity> {
    // Works only for a run that belongs to an order, because the order's name and properties are
    // part of the answer.
    const order = orders.get(run.orderId)
    // A viewer who was never assigned has no entry and is shown as neither paused nor involved.
    // One who was removed still has an entry, marked as no longer involved.
    const own = record.operators.find(({ userId }) => userId === viewer.id)
    return {
      productionOrder: { id: order.id, name: order.name, properties: views.filled(order.properties) },
      subProduction: { id: run.id, name: run.name, properties: views.filled(run.properties), archived: run.archived, now: now() },
      stage: stage(run, record, viewer),
      runnable: isRunnable(partsOf(order), record),
      paused: own?.status === 'PAUSED',
      loggedUserInvolvement: own?.currentlyInvolved ?? false,
    }
  }

  return { stage, subProduction, listed, order, activity }
}
