import type { Id } from '@/core/ids'
import type { Item } from '@/items/records'
import type { Document } from '../../dctx/records'
import type { TemplateProperty, TemplateStage, VisibilityStatus } from '../../prd/templates/records'
import type { OrderTag } from '../orders/records'

export type PrcTemplateId = Id<'order template'>
export type SubProductionTemplateId = Id<'sub-production template'>

/** A stage with what it works on. */
export interface PrcTemplateStage extends TemplateStage {
  items: Pick<Item, 'id' | 'name' | 'type'>[]
  documents: Document[]
}

export interface SubProductionTemplate {
  id: SubProductionTemplateId
  name: string
  description?: string | null
  /** From 1, without gaps. */
  sequenceOrderNumber: number
  productionOrderTemplateId: PrcTemplateId
  properties: TemplateProperty[]
  stages: PrcTemplateStage[]
  documents: Document[]
  /** It can't be deleted. */
  readOnly: boolean
}

/** How the orders of one kind are made. */
export interface PrcTemplate {
  id: PrcTemplateId
  name: string
  description?: string | null
  /** The business unit whose orders use it. */
  item: Pick<Item, 'id' | 'name' | 'type'>
  tags: OrderTag[]
  /** Asked once for the whole order. */
  properties: TemplateProperty[]
  documents: Document[]
  visibilityStatus: VisibilityStatus
  /** Can be started and cloned, but not changed. */
  readOnly: boolean
  subProductionTemplates: SubProductionTemplate[]
}
