import type { UserVrkId } from '@/core/ids'
import type { OrderId } from '../prd/shared/notes/NoteService'
import type { StageId, StageInstance, SubProductionId } from './records'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getPage, type PageQuery, post, putFor } from '@/core/server/server'

const stage = (action: string) => getModuleResourcePath(modules.prc, `subProductions/:instanceId/stages/:stageId/${action}`)

/** Corrects how long the logged user has worked on a stage. */
export const editWorkingTime = (instanceId: SubProductionId, stageId: StageId, actualDuration: number) =>
  putFor<StageInstance>(stage('actualDuration'), { actualDuration }, { instanceId, stageId })

export const editSubStageInstance = (instanceId: SubProductionId, saved: StageInstance) =>
  putFor<StageInstance>(getModuleResourcePath(modules.prc, 'subProductions/:instanceId/stages/:id'), saved, { instanceId, id: saved.id })

export const completeOperatorWork = (instanceId: SubProductionId, stageId: StageId, id: UserVrkId) =>
  post(stage('completeOperatorWork'), { id }, { instanceId, stageId })

export const getOrderDocumentation = (prdInstanceId: OrderId, page?: PageQuery) =>
  getPage<unknown>(getModuleResourcePath(modules.prc, 'productionOrders/:prdInstanceId/documents'), page, {}, { prdInstanceId })

export const editProductionInstance = <Order extends { id: OrderId }>(order: Order) =>
  putFor<Order>(getModuleResourcePath(modules.prc, 'productionOrders/:id'), order, { id: order.id })
export const editSubProductionInstance = <SubProduction extends { id: SubProductionId }>(subProduction: SubProduction) =>
  putFor<SubProduction>(getModuleResourcePath(modules.prc, 'subProductions/:id'), subProduction, { id: subProduction.id })
