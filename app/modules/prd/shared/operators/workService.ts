import type { UserVrkId } from '@/core/ids'
import type { ProductionId, StageId, StageInstance } from '../../records'

/** What is asked of the server about the work of operators; the stages that have some belong to a later module. */
export interface WorkService {
  /** Corrects how long the logged user has worked on a stage. */
  editWorkingTime: (instanceId: ProductionId, stageId: StageId, actualDuration: number) => Promise<StageInstance>
  getSubProduction: (instanceId: ProductionId) => Promise<{ stages: StageInstance[] }>
  editSubStageInstance: (instanceId: ProductionId, saved: StageInstance) => Promise<StageInstance>
  completeOperatorWork: (instanceId: ProductionId, stageId: StageId, id: UserVrkId) => Promise<unknown>
}
