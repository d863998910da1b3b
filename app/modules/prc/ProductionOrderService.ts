import type { UserVrkId } from '@/core/ids'
import type { Note, NoteId } from '../prd/records'
import type { OrderId, StageId, StageInstance, SubProductionId } from './records'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getPage, type PageQuery, post, putFor, remove, saveFor } from '@/core/server/server'
import { wholeStage } from '../prd/wholeRecords'

const path = (rest: string) => getModuleResourcePath(modules.prc, rest)
const stage = (action: string) => path(`subProductions/:instanceId/stages/:stageId/${action}`)

/** Corrects how long the logged user has worked on a stage. */
export const editWorkingTime = async (instanceId: SubProductionId, stageId: StageId, actualDuration: number) =>
  wholeStage(await putFor<StageInstance>(stage('actualDuration'), { actualDuration }, { instanceId, stageId }))

export const editSubStageInstance = async (instanceId: SubProductionId, saved: StageInstance) =>
  wholeStage(await putFor<StageInstance>(path('subProductions/:instanceId/stages/:id'), saved, { instanceId, id: saved.id }))

export const completeOperatorWork = (instanceId: SubProductionId, stageId: StageId, id: UserVrkId) =>
  post(stage('completeOperatorWork'), { id }, { instanceId, stageId })

export const getOrderDocumentation = (prdInstanceId: OrderId, page?: PageQuery) =>
  getPage<unknown>(path('productionOrders/:prdInstanceId/documents'), page, {}, { prdInstanceId })

const notes = () => path('productionOrders/:prdInstanceId/notes')
export const saveOrderNote = (prdInstanceId: OrderId, note: Partial<Note>) => saveFor<Note>(notes(), note, { prdInstanceId })
export const deleteOrderNote = (prdInstanceId: OrderId, id: NoteId) => remove(`${notes()}/:id`, { prdInstanceId, id })

export const editProductionInstance = <Order extends { id: OrderId }>(order: Order) =>
  putFor<Order>(path('productionOrders/:id'), order, { id: order.id })
export const editSubProductionInstance = <SubProduction extends { id: SubProductionId }>(subProduction: SubProduction) =>
  putFor<SubProduction>(path('subProductions/:id'), subProduction, { id: subProduction.id })
