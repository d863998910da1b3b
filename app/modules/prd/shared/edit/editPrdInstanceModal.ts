import type { ItemId } from '@/core/ids'
import type { ProductionId, Run, StageInstance } from '../../records'
import { openDialog } from '@/core/dialogs/dialogs'
import { withOwnChanges } from '@/core/forms/ownChanges'
import { editPrdInstance, editStageInstance, getInstanceById } from '../../ProductionService'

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

// Whole records go out, on which others work too: what wasn't changed here goes as it stands by then.

export const editProduction = (instance: EditedInstance & { id: ProductionId }, mode?: InstanceEditMode) =>
  openRecord(instance, async edited => editPrdInstance(withOwnChanges(instance, { ...instance, ...edited }, await getInstanceById(instance.id))), mode, true)
export const editStage = (id: ProductionId, stage: StageInstance, mode?: StageEditMode) =>
  openStage(stage, async (edited) => {
    const current = (await getInstanceById(id)).stages.find(entry => entry.id === stage.id)
    return editStageInstance(id, withOwnChanges(stage, edited, current ?? stage))
  }, mode)
