import type { Id, ItemId } from '@/core/ids'
import type { Item } from '@/items/records'
import type { Warehouse } from '../../wrh/records'

export type TemplateId = Id<'production template'>
export type TemplateStageId = Id<'stage of a template'>
export type TemplatePropertyId = Id<'template property'>

export const valueTypes = ['STRING', 'NUMERIC', 'ENUM'] as const
export type ValueType = (typeof valueTypes)[number]

/** A text out of which the value of an `ENUM` property is chosen. */
export interface EnumValue {
  /** Missing until it is stored. */
  id?: Id<'value of a property'>
  value: string
}

/**
 * What is asked of a production, a stage or an in-process control. Templates share these records by their names;
 * the one that owns a property may change it, for all that use it.
 */
export interface TemplateProperty {
  /** Null or missing until it is stored. */
  id?: TemplatePropertyId | null
  name: string
  /** Null until it was chosen. */
  valueType: ValueType | null
  /** Has to be filled before the stage, or the production, ends. */
  required: boolean
  /** Takes as many values as `arrayDimension` says. */
  array?: boolean
  arrayDimension?: number | null
  /** Cp and Cpk are reckoned from its values. */
  processCapabilityCalculationEnabled?: boolean
  enumValues: EnumValue[]
  ownerTemplate?: { id: Id<string>; name: string } | null
}

/** The kinds of work a group tells apart; a stage takes its colour from its own. */
export interface StageCategory {
  /** Missing until it is stored. */
  id?: Id<'stage category'>
  description: string
  color: string
  deletable?: boolean
}

/** Pieces are counted, time is measured, or both; stages of production templates are never both. */
export const stageTypes = {
  PIECES_PRODUCTION: 'PIECES_PRODUCTION',
  TEMPORAL: 'TEMPORAL',
  TEMPORAL_PIECES: 'TEMPORAL_PIECES',
} as const
export type StageType = keyof typeof stageTypes

/** What is planned for a stage, in a template and in a production alike. */
export interface StagePlan {
  description?: string | null
  /** Shown to the people at the line when the stage begins. */
  hints?: string | null
  /** From 1, without gaps. */
  sequenceOrderNumber: number
  /** Of time stages, in milliseconds. */
  expectedDuration?: number | null
  /** Of pieces stages, as everything below. */
  expectedPiecesNumber?: number | null
  /** In percent. */
  acceptableProductionScrapsPercentage?: number | null
  /** Pieces per minute. */
  targetSpeed?: number | null
  /** How many in-process controls are spread over the stage. */
  ipcOccurrences?: number | null
}

export interface TemplateStage extends StagePlan {
  /** Missing until it is stored. */
  id?: TemplateStageId
  name: string
  /** Null until it was chosen, like the type. */
  category: StageCategory | null
  type: StageType | null
  properties: TemplateProperty[]
  /** Filled at every in-process control. */
  ipcProperties: TemplateProperty[]
  /** What it works on; of templates of orders only. */
  items?: Pick<Item, 'id' | 'name' | 'type'>[]
}

export type VisibilityStatus = 'DRAFT' | 'INSTANTIABLE' | 'HIDDEN'

/** What the recipes of productions and of production orders have in common. */
export interface AnyTemplate {
  id: Id<string>
  name: string
  description?: string | null
  item: Pick<Item, 'id' | 'name' | 'type'>
  /** Can be started and cloned, but not changed. */
  readOnly: boolean
  visibilityStatus: VisibilityStatus
  /** Asked once for the whole. */
  properties: TemplateProperty[]
}

/** A template that is being written. */
export type DraftOf<Template extends AnyTemplate> = Omit<Template, 'id' | 'item' | 'readOnly'>
  & Partial<Pick<Template, 'id' | 'readOnly'>> & { item: Template['item'] | null }

/** The recipe from which productions start, on a line or on those of a business unit. */
export interface ProductionTemplate extends AnyTemplate {
  id: TemplateId
  /** Pieces per minute; there is no OEE without it. */
  theoreticalSpeed?: number | null
  /** Where materials are taken from, at the line. */
  rawMaterialsWarehouse?: Warehouse | null
  manufacturedProductsWarehouse?: Warehouse | null
  stages: TemplateStage[]
}
export type TemplateDraft = DraftOf<ProductionTemplate>

/** Between them a property of the SKU's pieces should lie; its process capability is reckoned from them. */
export interface SkuPropertyLimit {
  property: { id: TemplatePropertyId; name: string }
  /** Null until they were set. */
  limitInferior: number | null
  limitSuperior: number | null
}

/** The same by the property's id alone. */
export interface PropertyLimits extends Pick<SkuPropertyLimit, 'limitInferior' | 'limitSuperior'> {
  propertyId: TemplatePropertyId
}

/** What the server compares templates with; missing and empty keys ask for all. */
export interface TemplatesQuery {
  itemId?: ItemId | ItemId[]
  status?: readonly TemplateStatus[]
  roleCode?: string | null
  /** Also those of the business units above the line. */
  inherited?: true
}

/** How a template is shown: its visibility comes before its being read-only. */
export const templateStatuses = ['INSTANTIABLE', 'READ_ONLY', 'HIDDEN', 'DRAFT'] as const
export type TemplateStatus = (typeof templateStatuses)[number]
