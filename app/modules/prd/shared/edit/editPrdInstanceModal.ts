import type { ItemId } from '@/core/ids'
import type { ProductionId, ProductionInstance, StageInstance } from '../../records'
import type { OrderId } from '../notes/NoteService'
import { openDialog } from '@/core/dialogs/dialogs'
import { editProductionInstance, editSubProductionInstance, editSubStageInstance } from '../../../prc/ProductionOrderService'
import { editPrdInstance, editStageInstance } from '../../ProductionService'

/** Which fields are shown: all of them, or only some. */
export type EditMode = 'PROP' | 'IPC_PROP' | 'NOTE' | 'NOTES' | 'OPERATORS'

/** What is edited of a production, an order or a sub-production. */
export type EditedInstance = Pick<ProductionInstance, 'properties'>
  & Partial<Pick<ProductionInstance, 'startTime' | 'endTime' | 'notes' | 'theoreticalSpeed' | 'conversionFactor'>>

const openRecord = (instance: EditedInstance, save: (edited: EditedInstance) => Promise<EditedInstance>, mode?: EditMode, hasSpeeds?: boolean) =>
  openDialog(() => import('./EditPrdInstanceDialog.vue'), { instance, save, mode, hasSpeeds })

const openStage = (stage: StageInstance, save: (edited: StageInstance) => Promise<StageInstance>, mode?: EditMode, order: { isSubInstance?: boolean, businessUnitId?: ItemId } = {}) =>
  openDialog(() => import('./EditPrdStageDialog.vue'), { stage, save, mode, ...order })

/** Each answers the saved record. */
export const editProduction = (instance: EditedInstance & { id: ProductionId }, mode?: EditMode) =>
  openRecord(instance, edited => editPrdInstance({ ...edited, id: instance.id }), mode, true)
export const editOrder = (order: EditedInstance & { id: OrderId }, mode?: EditMode) =>
  openRecord(order, edited => editProductionInstance({ ...edited, id: order.id }), mode)
export const editSubProduction = (subProduction: EditedInstance & { id: ProductionId }, mode?: EditMode) =>
  openRecord(subProduction, edited => editSubProductionInstance({ ...edited, id: subProduction.id }), mode)
export const editStage = (id: ProductionId, stage: StageInstance, mode?: EditMode) =>
  openStage(stage, edited => editStageInstance(id, edited), mode)
/** Of a sub-production; it may choose from the items and people of the business unit. */
export const editSubStage = (id: ProductionId, stage: StageInstance, mode?: EditMode, businessUnitId?: ItemId) =>
  openStage(stage, edited => editSubStageInstance(id, edited), mode, { isSubInstance: true, businessUnitId })
