import type { Id, ItemId } from '@/core/ids'
import type { ProductionId, ProductionInstance, StageInstance } from '../../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Which fields are shown: all of them, or only some. */
export type EditMode = 'PROP' | 'IPC_PROP' | 'NOTE' | 'NOTES' | 'OPERATORS'

/** What the dialog edits of a production, an order or a sub-production. */
export type EditedInstance = Pick<ProductionInstance, 'properties'> & { id: Id<string> }
  & Partial<Pick<ProductionInstance, 'startTime' | 'endTime' | 'notes' | 'theoreticalSpeed' | 'conversionFactor'>>

export interface EditTarget {
  kind: 'production' | 'order' | 'subProduction'
  /** Of the production or sub-production. */
  id: Id<string>
  /** Missing when a stage is edited. */
  instance?: EditedInstance
  stage?: StageInstance
  mode?: EditMode
  /** Whose items and people a stage of a sub-production may choose from. */
  businessUnitId?: ItemId
}

/** Each answers the saved record. */
const openRecord = async (kind: EditTarget['kind'], instance: EditedInstance, mode?: EditMode) =>
  (await openDialog(() => import('./EditPrdInstanceDialog.vue'), { target: { kind, id: instance.id, instance, mode } }))?.instance
const openStage = async (target: EditTarget) => (await openDialog(() => import('./EditPrdInstanceDialog.vue'), { target }))?.stage

export const editProduction = (instance: EditedInstance, mode?: EditMode) => openRecord('production', instance, mode)
export const editOrder = (order: EditedInstance, mode?: EditMode) => openRecord('order', order, mode)
export const editSubProduction = (subProduction: EditedInstance, mode?: EditMode) => openRecord('subProduction', subProduction, mode)
export const editStage = (id: ProductionId, stage: StageInstance, mode?: EditMode) => openStage({ kind: 'production', id, stage, mode })
export const editSubStage = (id: ProductionId, stage: StageInstance, mode?: EditMode, businessUnitId?: ItemId) =>
  openStage({ kind: 'subProduction', id, stage, mode, businessUnitId })
