/*
 * Sends the requests about production orders, their sub-productions, stages, notes and documents.
 * Small helpers build addresses with placeholders such as `:id`, which are filled from the values
 * passed along; values without a placeholder become search parameters, as with `shortInfo`.
 * Orders, sub-productions and stages pass a normaliser on their way back, which adds missing
 * lists. No state is kept here, and actions such as pausing return no record, so callers have to
 * load the new state themselves.
 */
import type { ItemId, SkuId, UserVrkId } from '@/core/ids'
import type { Document, DocumentDraft } from '../dctx/records'
import type { Note, NoteId } from '../prd/records'
import type { ListedOrder, NewProductionOrder, OrderStage, OrderStatus, ProductionOrder, SubProduction } from './orders/records'
import type { OrderId, StageId, StageInstance, SubProductionId } from './records'
import type { PrcTemplateId } from './templates/records'
import { modules } from '@/core/constants'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath, type Values } from '@/core/server/restUtils'
import { get, getPage, type PageQuery, post, postFor, put, putFor, putForWrapped, remove, saveFor } from '@/core/server/server'
import { normaliseDocument } from '../dctx/records'
import { normaliseNote } from '../prd/normalisers'
import { normaliseListedOrder, normaliseOrder, normaliseOrderStage, normaliseProposal, normaliseSubProduction } from './normalisers'

const path = (rest: string) => getModuleResourcePath(modules.prc, rest)
const orders = (rest = '') => path(`productionOrders${rest}`)
const subProductions = (rest = '') => path(`subProductions${rest}`)
/**
 * The values of the request must contain `instanceId`, the id of the sub-production, and
 * `stageId`. With 7 and 71, `stages('end')` leads to `subProductions/7/stages/71/end`.
 */
const stages = (rest: string) => subProductions(`/:instanceId/stages/:stageId/${rest}`)

/** Search parameters for orders; missing ones match everything. */
export interface OrdersQuery {
  /** If missing, all orders except concluded ones match. */
  status?: readonly OrderStatus[]
  since?: number
  until?: number
  itemId?: readonly ItemId[]
  businessUnitId?: readonly ItemId[]
  skuId?: readonly SkuId[]
  templateId?: readonly PrcTemplateId[]
  /** Descriptions of the tags. */
  tag?: readonly string[]
  /**
   * Full code of a role, such as `USER.PRD.PRD_MANAGER`.
   */
  roleCode?: string | null
}

/**
 * A list in the filter is sent as a repeated parameter: `status=ACTIVE&status=PAUSED`.
 */
export const getOrders = (page?: PageQuery, filter?: OrdersQuery) =>
  getPage<ListedOrder>(orders(), page, filter).then(eachRow(normaliseListedOrder))
/**
 * Missing lists are added at each level, down to the operators and breaks of the stages, so
 * readers can loop over them without checks.
 */
export const getOrder = (id: OrderId) => get<ProductionOrder>(orders('/:id'), { id }).then(normaliseOrder)
/** Returns only the fields that a card shows. */
export const getOrderShortInfoById = (id: OrderId) => get<ListedOrder>(orders('/:id'), { id, shortInfo: true }).then(normaliseListedOrder)
export const deleteOrderById = (id: OrderId) => remove(orders('/:id'), { id })
/** Pauses the work of all operators. */
export const orderPause = (id: OrderId) => post(orders('/:id/pause'), {}, { id })
/** Toggles the star. Favourites have the priority 0. */
export const favoriteOrder = (id: OrderId, isFavorite: boolean) =>
  put(orders('/:id/priority'), { currentPriority: isFavorite ? 1 : 0 }, { id })

/** Returns the server's proposal for a new order from this template. Nothing is stored yet. */
export const getNewInstance = (templateId: PrcTemplateId) =>
  get<NewProductionOrder>(orders('/newInstance'), { templateId }).then(normaliseProposal)
/**
 * Stores a proposal from `getNewInstance`. Go on with the returned order, which is the stored one.
 */
export const startNewInstance = (order: NewProductionOrder) => postFor<ProductionOrder>(orders(), order).then(normaliseOrder)
/**
 * The type requires only the id, which also fills the address; other fields of the order are sent
 * as they are given.
 */
export const editProductionInstance = (order: Pick<ProductionOrder, 'id'>) =>
  putFor<ProductionOrder>(orders('/:id'), order, { id: order.id }).then(normaliseOrder)

export const getSubProduction = (id: SubProductionId) => get<SubProduction>(subProductions('/:id'), { id }).then(normaliseSubProduction)
/**
 * Loads the whole sub-production to find one stage, and returns `undefined` if it has no stage
 * with this id. Operators may not read that much; for them there is `getActivityStage`.
 */
export const getStage = async (id: SubProductionId, stageId: StageId) =>
  (await getSubProduction(id)).stages.find(stage => stage.id === stageId)
/**
 * Unlike the steps below, this sends the sub-production itself and returns the started one.
 */
export const startNewSubProductionInstance = (id: SubProductionId, subProduction: SubProduction) =>
  postFor<SubProduction>(subProductions('/:id/start'), subProduction, { id }).then(normaliseSubProduction)
export const editSubProductionInstance = (subProduction: Pick<SubProduction, 'id'>) =>
  putFor<SubProduction>(subProductions('/:id'), subProduction, { id: subProduction.id }).then(normaliseSubProduction)

/**
 * Makes an action on a whole sub-production, with the stage in the body: `step('pause')(7, 71)`
 * posts `{ stageId: 71 }` to `subProductions/7/pause`.
 */
const step = (name: string) => (id: SubProductionId, stageId: StageId) => post(subProductions(`/:id/${name}`), { stageId }, { id })
export const pauseSubProductionInstance = step('pause')
/** Moves on to the next stage, or ends the sub-production if this is its last one. */
export const nextStageSubProductionInstance = step('nextStage')

/**
 * The address takes the stage's id from `saved`, so this can't create a stage.
 */
export const editSubStageInstance = (instanceId: SubProductionId, saved: StageInstance) =>
  putFor<OrderStage>(subProductions('/:instanceId/stages/:id'), saved, { instanceId, id: saved.id }).then(normaliseOrderStage)

/**
 * Makes an action on the signed-in operator's own work. No user is sent, and the stage is in the
 * address instead of the body: `work('end')(7, 71)` posts to `subProductions/7/stages/71/end`
 * without a body.
 */
const work = (name: string) => (instanceId: SubProductionId, stageId: StageId) => post(stages(name), undefined, { instanceId, stageId })
/**
 * Meant for work that is still `INACTIVE`. Paused work continues with `resumeActivityOperator`,
 * though both lead to `IN_PROGRESS`.
 */
export const startActivityOperator = work('start')
/**
 * Concerns one operator's work, whereas `pauseSubProductionInstance` addresses the sub-production.
 */
export const pauseActivityOperator = work('pause')
export const resumeActivityOperator = work('resume')
/**
 * Leads to `COMPLETED`, after which the operator is offered no further action on this work.
 */
export const endActivityOperator = work('end')
/** Ends the work of another operator. */
export const completeOperatorWork = (instanceId: SubProductionId, stageId: StageId, id: UserVrkId) =>
  post(stages('completeOperatorWork'), { id }, { instanceId, stageId })
/** Corrects the user's own working time on a stage. */
export const editWorkingTime = (instanceId: SubProductionId, stageId: StageId, actualDuration: number) =>
  putFor<OrderStage>(stages('actualDuration'), { actualDuration }, { instanceId, stageId }).then(normaliseOrderStage)

/**
 * The placeholder is called `prdInstanceId`, so requests for notes must pass the order's id under
 * this key.
 */
const notes = () => orders('/:prdInstanceId/notes')
export const getOrderNotes = (prdInstanceId: OrderId, page?: PageQuery) =>
  getPage<Note>(notes(), page, {}, { prdInstanceId }).then(eachRow(normaliseNote))
/**
 * A note without an id is created with POST. One with an id, such as 1, is changed with PUT at
 * `notes/1`.
 */
export const saveOrderNote = (prdInstanceId: OrderId, note: Partial<Note>) => saveFor<Note>(notes(), note, { prdInstanceId })
export const deleteOrderNote = (prdInstanceId: OrderId, id: NoteId) => remove(`${notes()}/:id`, { prdInstanceId, id })

export const getOrderDocumentation = (prdInstanceId: OrderId, page?: PageQuery) =>
  getPage<Document>(orders('/:prdInstanceId/documents'), page, {}, { prdInstanceId }).then(eachRow(normaliseDocument))
/** These functions return the list as stored. */
export const storeDocuments = async (at: string, documents: readonly DocumentDraft[], ids: Values) =>
  (await putForWrapped<{ results: Document[] }>(at, { documents }, { results: [] }, ids).then(eachRow(normaliseDocument))).results
export const saveDocuments = (id: OrderId, documents: readonly DocumentDraft[]) =>
  storeDocuments(orders('/:id/documents'), documents, { id })
export const saveSubProductionDocuments = (id: SubProductionId, documents: readonly DocumentDraft[]) =>
  storeDocuments(subProductions('/:id/documents'), documents, { id })
/**
 * The sub-production's id must be passed as `instanceId` here, not as `id`, to match the
 * placeholders of `stages`.
 */
export const saveStageDocuments = (instanceId: SubProductionId, stageId: StageId, documents: readonly DocumentDraft[]) =>
  storeDocuments(stages('documents'), documents, { instanceId, stageId })
