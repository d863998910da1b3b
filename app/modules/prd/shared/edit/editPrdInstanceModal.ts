import type { ItemId } from '@/core/ids'
import type { OrderId } from '../../../prc/records'
import type { ProductionId, ProductionInstance, StageInstance } from '../../records'
import { openDialog } from '@/core/dialogs/dialogs'
import { editProductionInstance, editSubProductionInstance, editSubStageInstance } from '../../../prc/ProductionOrderService'
import { editPrdInstance, editStageInstance } from '../../ProductionService'

/** Which fields are shown; without a mode it is all of them. */
export type InstanceEditMode = 'PROP' | 'NOTE'
export type StageEditMode = 'PROP' | 'IPC_PROP' | 'NOTES' | 'OPERATORS'

/** What is edited of a production, an order or a sub-production. */
export type EditedInstance = Pick<ProductionInstance, 'properties'>
  & Partial<Pick<ProductionInstance, 'startTime' | 'endTime' | 'notes' | 'theoreticalSpeed' | 'conversionFactor'>>

const openRecord = (instance: EditedInstance, save: (edited: EditedInstance) => Promise<EditedInstance>, mode?: InstanceEditMode, hasSpeeds?: boolean) =>
  openDialog(() => import('./EditPrdInstanceDialog.vue'), { instance, save, mode, hasSpeeds })

const openStage = (stage: StageInstance, save: (edited: StageInstance) => Promise<StageInstance>, mode?: StageEditMode, order: { isSubInstance?: boolean, businessUnitId?: ItemId } = {}) =>
  openDialog(() => import('./EditPrdStageDialog.vue'), { stage, save, mode, ...order })

/** Each answers the saved record. */
export const editProduction = (instance: EditedInstance & { id: ProductionId }, mode?: InstanceEditMode) =>
  openRecord(instance, edited => editPrdInstance({ ...edited, id: instance.id }), mode, true)
export const editOrder = (order: EditedInstance & { id: OrderId }, mode?: InstanceEditMode) =>
  openRecord(order, edited => editProductionInstance({ ...edited, id: order.id }), mode)
export const editSubProduction = (subProduction: EditedInstance & { id: ProductionId }, mode?: InstanceEditMode) =>
  openRecord(subProduction, edited => editSubProductionInstance({ ...edited, id: subProduction.id }), mode)
export const editStage = (id: ProductionId, stage: StageInstance, mode?: StageEditMode) =>
  openStage(stage, edited => editStageInstance(id, edited), mode)
/** Of a sub-production; it may choose from the items and people of the business unit. */
export const editSubStage = (id: ProductionId, stage: StageInstance, mode?: StageEditMode, businessUnitId?: ItemId) =>
  openStage(stage, edited => editSubStageInstance(id, edited), mode, { isSubInstance: true, businessUnitId })
