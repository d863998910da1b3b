import type { UserVrkId } from '@/core/ids'
import type { ProductionId, StageId, StageInstance } from '../../records'

/** Requests about operators' work; implemented by the module of production orders. */
export interface WorkService {
  /** Corrects the user's own working time on a stage. */
  editWorkingTime: (instanceId: ProductionId, stageId: StageId, actualDuration: number) => Promise<StageInstance>
  /** Reads the stage in a way that its user has the right to. */
  getStage: (instanceId: ProductionId, stageId: StageId) => Promise<StageInstance | undefined>
  editSubStageInstance: (instanceId: ProductionId, saved: StageInstance) => Promise<StageInstance>
  completeOperatorWork: (instanceId: ProductionId, stageId: StageId, id: UserVrkId) => Promise<unknown>
}
