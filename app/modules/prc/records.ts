import type { RoleCode } from '@/core/constants'
import type { Id } from '@/core/ids'
import type { User } from '@/core/organisation/records'
import type { ProductionId } from '../prd/records'

export type OrderId = Id<'production order'>
/** On the server a sub-production is a production, and its stages are those of one. */
export type SubProductionId = ProductionId
export type { StageId, StageInstance } from '../prd/records'

/** How an operator's work on a stage stands. */
export const activityUserTypes = {
  INACTIVE: 'INACTIVE',
  IN_PROGRESS: 'IN_PROGRESS',
  PAUSED: 'PAUSED',
  COMPLETED: 'COMPLETED',
} as const
export type ActivityUserType = keyof typeof activityUserTypes

/** One operator's work on one stage; times in epoch milliseconds, durations in milliseconds. */
export interface StageOperator {
  user: Pick<User, 'id' | 'vrkId' | 'firstName' | 'surname' | 'imageId'>
  roleCode?: RoleCode
  status: ActivityUserType
  /** Missing while the operator has never started. */
  since?: number | null
  until?: number | null
  actualDuration?: number | null
  workCompleted?: boolean
  /** False once the operator was taken off the stage. */
  currentlyInvolved?: boolean
}
