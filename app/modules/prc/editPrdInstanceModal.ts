import type { ItemId } from '@/core/ids'
import type { StageInstance } from '../prd/records'
import type { ProductionOrder, SubProduction } from './orders/records'
import type { SubProductionId } from './records'
import { type InstanceEditMode, openRecord, openStage, type StageEditMode } from '../prd/shared/edit/editPrdInstanceModal'
import { editProductionInstance, editSubProductionInstance, editSubStageInstance, getOrder, getSubProduction } from './ProductionOrderService'

/** Each answers the saved record. */
export const editOrder = (order: ProductionOrder, mode?: InstanceEditMode) =>
  openRecord(order, { reread: () => getOrder(order.id), save: edited => editProductionInstance({ ...edited, id: order.id }) }, mode)
export const editSubProduction = (subProduction: SubProduction, mode?: InstanceEditMode) =>
  openRecord(subProduction, { reread: () => getSubProduction(subProduction.id), save: edited => editSubProductionInstance({ ...edited, id: subProduction.id }) }, mode)
/** It may choose from the items and people of the business unit. */
export const editSubStage = (id: SubProductionId, stage: StageInstance, mode?: StageEditMode, businessUnitId?: ItemId) =>
  openStage(stage, {
    reread: async () => (await getSubProduction(id)).stages.find(entry => entry.id === stage.id),
    save: edited => editSubStageInstance(id, edited),
  }, mode, { isSubInstance: true, businessUnitId })
