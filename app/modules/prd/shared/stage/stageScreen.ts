import type { ModuleCode } from '@/core/constants'
import type { Request } from '@/requests/records'
import type { ProductionId, StageInstance } from '../../records'

/** Loads the production that is shown again, and answers its stages. */
export type ReloadStages = () => Promise<readonly StageInstance[]>

/** Whose screen a stage stands on: sub-productions of orders use the same views as productions on lines. */
export interface StageOwner {
  instanceId: ProductionId
  isArchived: boolean
  /** Only the stage that runs now counts time and shows its hint. */
  currentStageId?: StageInstance['id'] | null
  /** The server's clock when it answered. */
  now: number
  /** What is open or was open on the stage; missing while it is loading. */
  requests?: readonly Request[]
  module: Extract<ModuleCode, 'PRD' | 'PRC'>
  reload: ReloadStages
}

/** Which boxes a screen wants beside the figures of the stage. */
export interface StageBoxes {
  showOperators?: boolean
  showProperties?: boolean
  showDocuments?: boolean
  showRequests?: boolean
  showNotes?: boolean
}
