import type { VisibilityStatus } from '../../app/modules/prd/templates/records.ts'
import type { NoteRecord, PropertyRecord, TemplateStageRecord } from './production.ts'

/** A production order of a business unit. Its parts (sub-productions) run one after the other. */
export interface OrderRecord {
  id: number
  groupId: number
  /** The business unit. */
  itemId: number
  templateId: number | null
  name: string
  description: string | null
  processOrder: string
  /** 0 marks a favourite. */
  currentPriority: 0 | 1
  skuId: number | null
  tagIds: number[]
  properties: PropertyRecord[]
  outputItemsNumber: number
  notes: string | null
  noteList: NoteRecord[]
  /** When it was planned; work on it begins later. */
  creationTime: number
  startTime: number | null
  endTime: number | null
  /** In their order. */
  subProductionIds: number[]
}

/** A part of an order template. The stages are in sequence. */
export interface SubTemplateRecord {
  id: number
  groupId: number
  name: string
  description: string | null
  propertyIds: number[]
  stages: TemplateStageRecord[]
  readOnly: boolean
}

export interface OrderTemplateRecord {
  id: number
  groupId: number
  /** The business unit. */
  itemId: number
  name: string
  description: string | null
  tagIds: number[]
  propertyIds: number[]
  visibilityStatus: VisibilityStatus
  readOnly: boolean
  /** In their order. */
  subTemplateIds: number[]
}
