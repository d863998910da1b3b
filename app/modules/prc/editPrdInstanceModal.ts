import type { ItemId } from '@/core/ids'
import type { StageInstance } from '../prd/records'
import type { OrderId, SubProductionId } from './records'
import { type EditedInstance, type InstanceEditMode, openRecord, openStage, type StageEditMode } from '../prd/shared/edit/editPrdInstanceModal'
import { editProductionInstance, editSubProductionInstance, editSubStageInstance } from './ProductionOrderService'

/** Each answers the saved record. */
export const editOrder = (order: EditedInstance & { id: OrderId }, mode?: InstanceEditMode) =>
  openRecord(order, edited => editProductionInstance({ ...edited, id: order.id }), mode)
export const editSubProduction = (subProduction: EditedInstance & { id: SubProductionId }, mode?: InstanceEditMode) =>
  openRecord(subProduction, edited => editSubProductionInstance({ ...edited, id: subProduction.id }), mode)
/** It may choose from the items and people of the business unit. */
export const editSubStage = (id: SubProductionId, stage: StageInstance, mode?: StageEditMode, businessUnitId?: ItemId) =>
  openStage(stage, edited => editSubStageInstance(id, edited), mode, { isSubInstance: true, businessUnitId })
