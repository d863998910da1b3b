import type { StageOperator } from '../../app/modules/prc/records.ts'

/** A stage of a production order's sub-production. */
export interface OrderStageRecord {
  id: number
  groupId: number
  subProductionId: number
  archived: boolean
  endTime: number | null
  operators: (Omit<StageOperator, 'user'> & { userId: number })[]
}
