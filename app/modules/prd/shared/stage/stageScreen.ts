import type { Request } from '@/requests/records'
import type { ProductionId, Run, StageId } from '../../records'
import type { editStage } from '../edit/editPrdInstanceModal'
import type { WorkService } from '../operators/workService'

/** Reloads the production, and returns its stages with the server's clock when it answered. */
export type ReloadStages = () => Promise<Pick<Run, 'now' | 'stages'>>

/** The page around a stage. Sub-productions of orders use the same components as productions on lines. */
export interface StageOwner {
  instanceId: ProductionId
  isArchived: boolean
  /** Timer and hint are shown for the current stage only. */
  currentStageId?: StageId | null
  /** The server's clock when it answered. */
  now: number
  /** The requests of the stage; missing while they are loading. */
  requests?: readonly Request[]
  /** Opens the dialog that edits the stage. */
  editStage: typeof editStage
  reload: ReloadStages
}

/** The optional boxes of a stage. */
export interface StageBoxes {
  /** Shows the operators, and handles requests about their work. */
  workService?: WorkService
  showProperties?: boolean
  showNotes?: boolean
}

/** Slots for all parts of a stage; the component for each stage type arranges them. */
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
