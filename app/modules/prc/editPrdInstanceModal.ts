import type { ItemId } from '@/core/ids'
import type { StageInstance } from '../prd/records'
import type { ProductionOrder, SubProduction } from './orders/records'
import type { SubProductionId } from './records'
import { withOwnChanges } from '@/core/forms/ownChanges'
import { type InstanceEditMode, openRecord, openStage, type StageEditMode } from '../prd/shared/edit/editPrdInstanceModal'
import { editProductionInstance, editSubProductionInstance, editSubStageInstance, getOrder, getSubProduction } from './ProductionOrderService'

// Whole records go out, on which others work too: what wasn't changed here goes as it stands by then.

/** Each answers the saved record. */
export const editOrder = (order: ProductionOrder, mode?: InstanceEditMode) =>
  openRecord(order, async edited => editProductionInstance(withOwnChanges(order, { ...order, ...edited }, await getOrder(order.id))), mode)
export const editSubProduction = (subProduction: SubProduction, mode?: InstanceEditMode) =>
  openRecord(subProduction, async edited => editSubProductionInstance(withOwnChanges(subProduction, { ...subProduction, ...edited }, await getSubProduction(subProduction.id))), mode)
/** It may choose from the items and people of the business unit. */
export const editSubStage = (id: SubProductionId, stage: StageInstance, mode?: StageEditMode, businessUnitId?: ItemId) =>
  openStage(stage, async (edited) => {
    const current = (await getSubProduction(id)).stages.find(entry => entry.id === stage.id)
    return editSubStageInstance(id, withOwnChanges<StageInstance>(stage, edited, current ?? stage))
  }, mode, { isSubInstance: true, businessUnitId })
