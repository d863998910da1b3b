import type { Id, ItemId } from '@/core/ids'
import type { Item } from '@/items/records'
import type { Document } from '../../dctx/records'
import type { AnyTemplate, DraftOf, TemplateProperty, TemplateStage, TemplateStatus } from '../../prd/templates/records'
import type { OrderTag } from '../orders/records'

export type PrcTemplateId = Id<'order template'>
export type SubProductionTemplateId = Id<'sub-production template'>

/** A stage with items and documents. */
export interface PrcTemplateStage extends TemplateStage {
  items: Pick<Item, 'id' | 'name' | 'type'>[]
  documents: Document[]
}

export interface SubProductionTemplate {
  id: SubProductionTemplateId
  name: string
  description?: string | null
  /** Starts at 1, without gaps. */
  sequenceOrderNumber: number
  productionOrderTemplateId: PrcTemplateId
  properties: TemplateProperty[]
  /** Sorted by `sequenceOrderNumber`. */
  stages: PrcTemplateStage[]
  documents: Document[]
  /** Can't be deleted. */
  readOnly: boolean
  hidden?: boolean
  item?: AnyTemplate['item'] | null
}
/** A sub-production template in a form. */
export type SubProductionDraft = Omit<SubProductionTemplate, 'id' | 'readOnly'> & Partial<Pick<SubProductionTemplate, 'id' | 'readOnly'>>

/** The template of orders in a business unit. */
export interface PrcTemplate extends AnyTemplate {
  id: PrcTemplateId
  tags: OrderTag[]
  documents: Document[]
  /** Sorted by `sequenceOrderNumber`. */
  subProductionTemplates: SubProductionTemplate[]
}
export type PrcTemplateDraft = DraftOf<PrcTemplate>

/** Search parameters for templates; missing ones match everything. */
export interface PrcTemplatesQuery {
  itemId?: readonly ItemId[]
  status?: readonly TemplateStatus[]
  /** Descriptions of the tags. */
  tag?: readonly string[]
  roleCode?: string | null
  inherited?: true
}
