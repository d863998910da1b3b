import type { ItemId } from '@/core/ids'
import type { ProductionId, Run, StageInstance } from '../../records'
import { openDialog } from '@/core/dialogs/dialogs'
import { editPrdInstance, editStageInstance, getInstanceById } from '../../ProductionService'

/** The fields to show; all of them if missing. */
export type InstanceEditMode = 'PROP' | 'NOTE'
export type StageEditMode = 'PROP' | 'IPC_PROP' | 'NOTES' | 'OPERATORS'

/** Fields of a production, an order or a sub-production that can be edited. */
export type EditedInstance = Pick<Run, 'properties'>
  & Partial<Pick<Run, 'startTime' | 'endTime' | 'notes' | 'theoreticalSpeed' | 'conversionFactor'>>

/** Loads and saves the record. `reread` gets the changes that other users have made meanwhile. */
interface Store<Edited> {
  reread: () => Promise<Edited | undefined>
  save: (edited: Edited) => Promise<Edited>
}

/** The edit functions return the saved record. */
export const openRecord = (instance: EditedInstance, store: Store<EditedInstance>, mode?: InstanceEditMode, hasSpeeds?: boolean) =>
  openDialog(() => import('./EditPrdInstanceDialog.vue'), { instance, ...store, mode, hasSpeeds })

export const openStage = (
  stage: StageInstance,
  store: Store<StageInstance>,
  mode?: StageEditMode,
  order: { isSubInstance?: boolean; businessUnitId?: ItemId } = {},
) => openDialog(() => import('./EditPrdStageDialog.vue'), { stage, ...store, mode, ...order })

export const editProduction = (instance: EditedInstance & { id: ProductionId }, mode?: InstanceEditMode) =>
  openRecord(
    instance,
    { reread: () => getInstanceById(instance.id), save: edited => editPrdInstance({ ...edited, id: instance.id }) },
    mode,
    true,
  )
export const editStage = (id: ProductionId, stage: StageInstance, mode?: StageEditMode) =>
  openStage(
    stage,
    {
      reread: async () => (await getInstanceById(id)).stages.find(entry => entry.id === stage.id),
      save: edited => editStageInstance(id, edited),
    },
    mode,
  )
