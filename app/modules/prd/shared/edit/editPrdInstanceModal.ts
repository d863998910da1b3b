import type { ItemId } from '@/core/ids'
import type { ProductionId, Run, StageInstance } from '../../records'
import { openDialog } from '@/core/dialogs/dialogs'
import { editPrdInstance, editStageInstance } from '../../ProductionService'

/** Which fields are shown; without a mode it is all of them. */
export type InstanceEditMode = 'PROP' | 'NOTE'
export type StageEditMode = 'PROP' | 'IPC_PROP' | 'NOTES' | 'OPERATORS'

/** What is edited of a production, an order or a sub-production. */
export type EditedInstance = Pick<Run, 'properties'>
  & Partial<Pick<Run, 'startTime' | 'endTime' | 'notes' | 'theoreticalSpeed' | 'conversionFactor'>>

/** Each answers the record as `save` gives it. */
export const openRecord = (instance: EditedInstance, save: (edited: EditedInstance) => Promise<EditedInstance>, mode?: InstanceEditMode, hasSpeeds?: boolean) =>
  openDialog(() => import('./EditPrdInstanceDialog.vue'), { instance, save, mode, hasSpeeds })

export const openStage = (stage: StageInstance, save: (edited: StageInstance) => Promise<StageInstance>, mode?: StageEditMode, order: { isSubInstance?: boolean, businessUnitId?: ItemId } = {}) =>
  openDialog(() => import('./EditPrdStageDialog.vue'), { stage, save, mode, ...order })

export const editProduction = (instance: EditedInstance & { id: ProductionId }, mode?: InstanceEditMode) =>
  openRecord(instance, edited => editPrdInstance({ ...edited, id: instance.id }), mode, true)
export const editStage = (id: ProductionId, stage: StageInstance, mode?: StageEditMode) =>
  openStage(stage, edited => editStageInstance(id, edited), mode)
