import type { Id, ItemId } from '@/core/ids'
import type { Item } from '@/items/records'
import type { Document } from '../../dctx/records'
import type { AnyTemplate, DraftOf, TemplateProperty, TemplateStage, TemplateStatus } from '../../prd/templates/records'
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
  /** In their order. */
  stages: PrcTemplateStage[]
  documents: Document[]
  /** It can't be deleted. */
  readOnly: boolean
  hidden?: boolean
  item?: AnyTemplate['item'] | null
}
/** One that is being written. */
export type SubProductionDraft = Omit<SubProductionTemplate, 'id' | 'readOnly'> & Partial<Pick<SubProductionTemplate, 'id' | 'readOnly'>>

/** How the orders of one kind are made, in the business unit that it names. */
export interface PrcTemplate extends AnyTemplate {
  id: PrcTemplateId
  tags: OrderTag[]
  documents: Document[]
  /** In their order. */
  subProductionTemplates: SubProductionTemplate[]
}
export type PrcTemplateDraft = DraftOf<PrcTemplate>

/** What the server compares templates with; missing and empty keys ask for all. */
export interface PrcTemplatesQuery {
  itemId?: readonly ItemId[]
  status?: readonly TemplateStatus[]
  /** Their descriptions. */
  tag?: readonly string[]
  roleCode?: string | null
  inherited?: true
}
