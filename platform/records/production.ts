import type { RoleCode } from '../../app/core/constants.ts'
import type { ActivityUserType, Break, InstanceProperty, Sampling, StageStatus } from '../../app/modules/prd/records.ts'
import type { StagePlan, StageType, TemplateProperty, ValueType, VisibilityStatus } from '../../app/modules/prd/templates/records.ts'
import type { Sent } from '../records.ts'

/** A property, shared by all templates of a group. Only the template that owns it can change it. */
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
  /** The items that the stage works on; only in order templates. */
  itemIds?: number[]
}

/** A template of productions on a line. The stages are in sequence. */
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

/** A piece count: the total number of good pieces or scraps that a stage had made at a time. */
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

/** The work of an operator on a stage of a production order. */
export interface WorkRecord {
  userId: number
  roleCode: RoleCode
  status: ActivityUserType
  /** When he started for the first time, and when he ended. */
  since: number | null
  until: number | null
  /** The time worked in milliseconds, without the time since `runsSince`. */
  duration: number
  /** When the operator last started or resumed; null while he isn't working. */
  runsSince: number | null
  /** False for an operator who was removed from the stage. */
  currentlyInvolved: boolean
}

export interface StageRecord extends Omit<StagePlan, 'sequenceOrderNumber'> {
  /** Begins with the id of the production, as that of a sampling begins with the id of the stage. */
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
  ipcList: { number: number; properties: PropertyRecord[] }[]
  breaks: Break[]
  /** Sorted by time. */
  samplings: SamplingRecord[]
  noteList: NoteRecord[]
  itemIds: number[]
  /** Of production orders only. */
  operators: WorkRecord[]
}

/** A production on a line, or a part of a production order. The stages are in sequence. */
export interface ProductionRecord {
  id: number
  groupId: number
  /** Null for a part of an order, which runs in the order's business unit. */
  lineId: number | null
  orderId: number | null
  /** Lines from which it was moved, and when. */
  earlierLines?: { lineId: number; until: number }[]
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
  /** Whether it is released, so that work on its first stage can begin. Only parts of orders wait for that. */
  instantiated: boolean
  startTime: number | null
  endTime: number | null
  plannedEndTime: number | null
  archived: boolean
  /** Whether its materials and products have been booked in the warehouse. */
  manufactured: boolean
  userIds: number[]
  noteList: NoteRecord[]
  stages: StageRecord[]
}
