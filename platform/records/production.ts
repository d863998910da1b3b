import type { StageOperator } from '../../app/modules/prc/records.ts'
import type { Break, InstanceProperty, Sampling, StageStatus } from '../../app/modules/prd/records.ts'
import type { StagePlan, StageType, TemplateProperty, ValueType, VisibilityStatus } from '../../app/modules/prd/templates/records.ts'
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

/** Shared by all templates of a group; only its owner changes it. */
export interface TemplatePropertyRecord extends Omit<Sent<TemplateProperty>, 'id' | 'valueType' | 'ownerTemplate'> {
  id: number
  groupId: number
  valueType: ValueType
  ownerTemplateId: number | null
}

export interface TemplateStageRecord extends Omit<StagePlan, 'sequenceOrderNumber'> {
  id: number
  name: string
  /** Missing in drafts only, like the type. */
  categoryId: number | null
  type: StageType | null
  propertyIds: number[]
  ipcPropertyIds: number[]
}

/** Its stages are in their order. */
export interface TemplateRecord {
  id: number
  groupId: number
  itemId: number
  name: string
  description: string | null
  readOnly: boolean
  visibilityStatus: VisibilityStatus
  theoreticalSpeed: number | null
  rawMaterialsWarehouseId: number | null
  manufacturedProductsWarehouseId: number | null
  propertyIds: number[]
  stages: TemplateStageRecord[]
}

export type PropertyRecord = Omit<Sent<InstanceProperty>, 'cp' | 'cpk' | 'average' | 'variance'>

/** How many pieces a stage had made by then, good ones or scraps. */
export interface SamplingRecord extends Pick<Sampling, 'timestamp' | 'source' | 'valid'> {
  id: number
  kind: 'good' | 'scraps'
  value: number
}

export interface NoteRecord {
  id: number
  userId: number
  content: string
  insertTime: number
  lastModifiedTime: number
}

export interface StageRecord extends Omit<StagePlan, 'sequenceOrderNumber'> {
  /** Begins with the production's own, as that of a sampling does with the stage's. */
  id: number
  name: string
  notes: string | null
  categoryId: number
  type: StageType
  status: StageStatus
  startTime: number | null
  endTime: number | null
  plannedEndTime: number | null
  completionTimestamp: number | null
  expectedCompletionTimestamp: number | null
  properties: PropertyRecord[]
  ipcPropertyIds: number[]
  ipcList: { number: number, properties: PropertyRecord[] }[]
  breaks: Break[]
  /** In the order of their times. */
  samplings: SamplingRecord[]
  noteList: NoteRecord[]
  itemIds: number[]
}

/** One run on a line; its stages are in their order. */
export interface ProductionRecord {
  id: number
  groupId: number
  lineId: number
  /** Those that it was moved away from, and when. */
  earlierLines?: { lineId: number, until: number }[]
  templateId: number | null
  name: string
  description: string | null
  processOrder: string
  skuId: number | null
  theoreticalSpeed: number | null
  conversionFactor: number
  notes: string | null
  properties: PropertyRecord[]
  rawMaterialsWarehouseId: number | null
  manufacturedProductsWarehouseId: number | null
  startTime: number
  endTime: number | null
  plannedEndTime: number | null
  archived: boolean
  /** Whether what it used up and made has been booked. */
  manufactured: boolean
  userIds: number[]
  noteList: NoteRecord[]
  stages: StageRecord[]
}
