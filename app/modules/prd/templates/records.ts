import type { Id, ItemId } from '@/core/ids'
import type { Item } from '@/items/records'
import type { Warehouse } from '../../wrh/records'

export type TemplateId = Id<'production template'>
export type TemplateStageId = Id<'stage of a template'>
export type TemplatePropertyId = Id<'template property'>

export const valueTypes = ['STRING', 'NUMERIC', 'ENUM'] as const
export type ValueType = (typeof valueTypes)[number]

/** A choice of an `ENUM` property. */
export interface EnumValue {
  /** Missing until it is stored. */
  id?: Id<'value of a property'>
  value: string
}

/**
 * A property of a production, a stage or an in-process control, which users fill in. Templates share properties by name;
 * only the template that owns a property can change it, for all others too.
 */
export interface TemplateProperty {
  /** Null or missing until it is stored. */
  id?: TemplatePropertyId | null
  name: string
  /** Null until the user has chosen one. */
  valueType: ValueType | null
  /** Must be filled in before the stage or production can end. */
  required: boolean
  /** Has `arrayDimension` values. */
  array?: boolean
  arrayDimension?: number | null
  /** Calculates Cp and Cpk from the values. */
  processCapabilityCalculationEnabled?: boolean
  enumValues: EnumValue[]
  ownerTemplate?: { id: Id<string>; name: string } | null
}

/** The group's categories of stages; each stage is shown in the colour of its category. */
export interface StageCategory {
  /** Missing until it is stored. */
  id?: Id<'stage category'>
  description: string
  color: string
  deletable?: boolean
}

/** Stages count pieces, measure time, or both. Those of production templates never do both. */
export const stageTypes = {
  PIECES_PRODUCTION: 'PIECES_PRODUCTION',
  TEMPORAL: 'TEMPORAL',
  TEMPORAL_PIECES: 'TEMPORAL_PIECES',
} as const
export type StageType = keyof typeof stageTypes

/** The plan of a stage, in templates and in productions. */
export interface StagePlan {
  description?: string | null
  /** Shown to the operators when the stage begins. */
  hints?: string | null
  /** Starts at 1, without gaps. */
  sequenceOrderNumber: number
  /** In milliseconds; for stages that measure time. */
  expectedDuration?: number | null
  /** For stages that count pieces, like everything below. */
  expectedPiecesNumber?: number | null
  /** In percent. */
  acceptableProductionScrapsPercentage?: number | null
  /** Pieces per minute. */
  targetSpeed?: number | null
  /** Number of in-process controls, evenly distributed over the pieces. */
  ipcOccurrences?: number | null
}

export interface TemplateStage extends StagePlan {
  /** Missing until it is stored. */
  id?: TemplateStageId
  name: string
  /** Null until the user has chosen one, like `type`. */
  category: StageCategory | null
  type: StageType | null
  properties: TemplateProperty[]
  /** Filled in at every in-process control. */
  ipcProperties: TemplateProperty[]
  /** The items it works on; production orders only. */
  items?: Pick<Item, 'id' | 'name' | 'type'>[]
}

export type VisibilityStatus = 'DRAFT' | 'INSTANTIABLE' | 'HIDDEN'

/** Common fields of templates for productions and for production orders. */
export interface AnyTemplate {
  id: Id<string>
  name: string
  description?: string | null
  item: Pick<Item, 'id' | 'name' | 'type'>
  /** Can be started and cloned, but not edited. */
  readOnly: boolean
  visibilityStatus: VisibilityStatus
  /** Filled in once for the whole production or order. */
  properties: TemplateProperty[]
}

/** A template in a form. */
export type DraftOf<Template extends AnyTemplate> = Omit<Template, 'id' | 'item' | 'readOnly'>
  & Partial<Pick<Template, 'id' | 'readOnly'>> & { item: Template['item'] | null }

/** The template of productions on a line, or on all lines of a business unit. */
export interface ProductionTemplate extends AnyTemplate {
  id: TemplateId
  /** Pieces per minute. Without it there is no OEE. */
  theoreticalSpeed?: number | null
  /** The line's warehouse, which materials are taken from. */
  rawMaterialsWarehouse?: Warehouse | null
  manufacturedProductsWarehouse?: Warehouse | null
  stages: TemplateStage[]
}
export type TemplateDraft = DraftOf<ProductionTemplate>

/** Limits of a property for the pieces of a SKU. Process capability is calculated from them. */
export interface SkuPropertyLimit {
  property: { id: TemplatePropertyId; name: string }
  /** Null until it is set. */
  limitInferior: number | null
  limitSuperior: number | null
}

/** The same limits with only the property's id. */
export interface PropertyLimits extends Pick<SkuPropertyLimit, 'limitInferior' | 'limitSuperior'> {
  propertyId: TemplatePropertyId
}

/** Search parameters for templates; missing ones match everything. */
export interface TemplatesQuery {
  itemId?: ItemId | ItemId[]
  status?: readonly TemplateStatus[]
  roleCode?: string | null
  /** Includes templates of the line's business units. */
  inherited?: true
}

/** The shown status: `READ_ONLY` replaces `INSTANTIABLE` for read-only templates. */
export const templateStatuses = ['INSTANTIABLE', 'READ_ONLY', 'HIDDEN', 'DRAFT'] as const
export type TemplateStatus = (typeof templateStatuses)[number]
