import type { Request } from '@/requests/records'
import type { ProductionId, StageId, StageInstance } from '../../records'
import type { editStage } from '../edit/editPrdInstanceModal'
import type { WorkService } from '../operators/workService'

/** Loads the production that is shown again, and answers its stages. */
export type ReloadStages = () => Promise<readonly StageInstance[]>

/** Whose screen a stage stands on: sub-productions of orders use the same views as productions on lines. */
export interface StageOwner {
  instanceId: ProductionId
  isArchived: boolean
  /** Only the stage that runs now counts time and shows its hint. */
  currentStageId?: StageId | null
  /** The server's clock when it answered. */
  now: number
  /** What is open or was open on the stage; missing while it is loading. */
  requests?: readonly Request[]
  /** Opens the editor that saves it. */
  editStage: typeof editStage
  reload: ReloadStages
}

/** Which boxes a screen wants beside the figures of the stage. */
export interface StageBoxes {
  /** Shows the operators, whose work it is about. */
  workService?: WorkService
  showProperties?: boolean
  showNotes?: boolean
}

/** All that can be shown of a stage; the view of each kind says which of it, and where. */
export type StageParts = Record<
  | 'type'
  | 'plannedDuration'
  | 'completion'
  | 'checkpoint'
  | 'hint'
  | 'charts'
  | 'time'
  | 'breaks'
  | 'requests'
  | 'documents'
  | 'operators'
  | 'properties'
  | 'notes',
  () => unknown
>
