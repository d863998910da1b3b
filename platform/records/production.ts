import type { StageOperator } from '../../app/modules/prc/records.ts'
import type { Stage } from '../../app/modules/prd/records.ts'
import type { Sent } from '../records.ts'

/** A stage of a production order's sub-production. */
export interface OrderStageRecord {
  id: number
  groupId: number
  subProductionId: number
  archived: boolean
  endTime: number | null
  operators: (Omit<StageOperator, 'user'> & { userId: number })[]
}

export interface StageRecord extends Omit<Sent<Stage>, 'id' | 'sequenceOrderNumber'> {
  id: number
}

/** One run on a line; its stages are in their order. */
export interface ProductionRecord {
  id: number
  groupId: number
  lineId: number
  name: string
  processOrder: string
  startTime: number
  endTime: number | null
  stages: StageRecord[]
}
