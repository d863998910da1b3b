import type { Id, ItemId } from '@/core/ids'

export type ProductionId = Id<'production'>
export type StageId = Id<'stage of a production'>

export type StageStatus = 'SCHEDULED' | 'ACTIVE' | 'PAUSED' | 'CONCLUDED'

export interface Stage {
  id: StageId
  name: string
  color: string
  sequenceOrderNumber: number
  status: StageStatus
  startTime: number | null
  endTime: number | null
  breaks: { startTime: number, endTime: number | null }[]
  currentPiecesNumber: number
  expectedPiecesNumber: number | null
}

export interface Production {
  id: ProductionId
  name: string
  processOrder: string
  startTime: number
  endTime: number | null
  stages: Stage[]
  currentStage: Stage | null
}

export interface ProductionLine {
  id: ItemId
  name: string
  currentProductionInstance: Production | null
  noWorkStartTime: number | null
  /** The server's clock when it answered. */
  now: number
}
