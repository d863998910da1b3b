import type { RoleCode } from '@/core/constants'
import type { Id, ItemId, SkuId } from '@/core/ids'
import type { User } from '@/core/organisation/records'
import type { Sensor } from '@/items/hubs/records'
import type { Item, ProductionDefaults, Sku } from '@/items/records'
import type { RequestId } from '@/requests/records'
import type { Document } from '../dctx/records'
import type { Warehouse } from '../wrh/records'
import type {
  EnumValue,
  StageCategory,
  StagePlan,
  StageType,
  TemplateId,
  TemplateProperty,
  TemplatePropertyId,
  ValueType,
} from './templates/records'

export type ProductionId = Id<'production'>
export type StageId = Id<'stage of a production'>
export type SamplingId = Id<'sampling'>
export type NoteId = Id<'note'>

export const stageStatusTypes = { SCHEDULED: 'SCHEDULED', ACTIVE: 'ACTIVE', PAUSED: 'PAUSED', CONCLUDED: 'CONCLUDED' } as const
export type StageStatus = keyof typeof stageStatusTypes

export interface PropertyValue {
  /** Null until it is filled in; an empty text is a value. */
  value: string | number | null
}

/** A template's property with its values in a production, a stage or an in-process control. */
export interface InstanceProperty extends Omit<TemplateProperty, 'id' | 'valueType' | 'ownerTemplate'> {
  id: Id<'property of a production'>
  templateId: TemplatePropertyId
  valueType: ValueType
  /** One entry, or as many as `arrayDimension` says. */
  values: PropertyValue[]
  /** The choice made last. */
  enumValueTemplateId?: EnumValue['id'] | null
  limitInferior?: number | null
  limitSuperior?: number | null
  /** Calculated by the server, like everything below. */
  cp?: number | null
  cpk?: number | null
  average?: number | null
  variance?: number | null
}

/** The values recorded at an in-process control. */
export interface IpcEntry {
  /** Starts at 1. */
  number: number
  properties: InstanceProperty[]
}

export interface Break {
  startTime: number
  /** Null during the break. */
  endTime: number | null
}

/** The number of pieces that a stage had made at this time. */
export interface Sampling {
  /** Samplings without an id can't be changed. */
  id: SamplingId | null
  stageId: StageId
  timestamp: number
  /** Good pieces or scraps, depending on the list. */
  lastModifiedValue: number | null
  /** Good pieces planned until then. */
  expectedValue?: number | null
  /** Share of scraps until then, in percent. */
  scrapsPercentage?: number | null
  source: 'HUMAN' | 'SENSOR' | 'OTHER'
  valid: boolean
  /** A forecast. */
  projection?: boolean
  /** A pause starts here and lasts until the next sampling. */
  pauseStart?: boolean
}

/** A count entered by a user; one of the two values may be missing. */
export interface NewSampling {
  stageId: StageId
  timestamp: number
  goodValue: number | null
  scrapsValue: number | null
}

export interface Note {
  /** Missing until it is stored. */
  id?: NoteId
  content: string
  insertTime: number
  /** Differs from `insertTime` once the note has been changed. */
  lastModifiedTime: number
  user: Pick<User, 'vrkId' | 'firstName' | 'surname' | 'imageId'>
}

/** The status of an operator's work on a stage. */
export const activityUserTypes = {
  INACTIVE: 'INACTIVE',
  IN_PROGRESS: 'IN_PROGRESS',
  PAUSED: 'PAUSED',
  COMPLETED: 'COMPLETED',
} as const
export type ActivityUserType = keyof typeof activityUserTypes

/** One operator's work on one stage. Times are epoch milliseconds, durations are milliseconds. */
export interface StageOperator {
  user: Pick<User, 'id' | 'vrkId' | 'firstName' | 'surname' | 'imageId'>
  roleCode?: RoleCode
  status: ActivityUserType
  /** Missing until the operator has started. */
  since?: number | null
  until?: number | null
  actualDuration?: number | null
  workCompleted?: boolean
  /** False after the operator was removed from the stage. */
  currentlyInvolved?: boolean
}

/** A stage of a production. */
export interface StageInstance extends StagePlan {
  id: StageId
  name: string
  notes?: string | null
  category: StageCategory
  categoryDescription: string
  color: string
  type: StageType | null
  status: StageStatus
  startTime: number | null
  endTime: number | null
  expectedEndTime: number | null
  plannedEndTime: number | null
  /** When the expected number of pieces was reached, and when that was planned. */
  completionTimestamp: number | null
  expectedCompletionTimestamp: number | null
  currentPiecesNumber: number | null
  currentScrapsNumber: number | null
  /** Planned until now. */
  expectedCurrentPiecesNumber: number | null
  properties: InstanceProperty[]
  ipcProperties: TemplateProperty[]
  ipcList: IpcEntry[]
  breaks: Break[]
  /** For charts, sorted by time: contains pauses and forecasts too. */
  goodPiecesSamplings: Sampling[]
  scrapsSamplings: Sampling[]
  /** Actual counts only. */
  editableGoodPiecesSamplings: Sampling[]
  editableScrapsSamplings: Sampling[]
  noteList: Note[]
  /** The items that the stage works on. */
  items?: Pick<Item, 'id' | 'name' | 'type'>[]
  /** Production orders only, like everything below. */
  operators?: StageOperator[]
  documents?: Document[]
  requestIds?: RequestId[]
  currentRequestId?: RequestId | null
  /** Items of the stage that have an open request. */
  activeItemRequests?: { itemId: ItemId }[]
  workCompleted?: boolean
}

/** A sensor that counts the pieces of a line. */
export interface LineSensor extends Pick<Sensor, 'id' | 'name' | 'active' | 'samplingSpeed' | 'minSamplingSpeed' | 'currentSamplingSpeed'> {
  productionSensorType: ProductionSensorType
}
export const productionSensorTypes = ['GOOD_PIECES_COUNTER', 'SCRAPS_COUNTER'] as const
export type ProductionSensorType = (typeof productionSensorTypes)[number]

/** Everything that is set before a production starts. */
interface ProductionPlan extends Omit<ProductionDefaults, 'targetSpeed'> {
  name: string
  description?: string | null
  /** Generated by the server if left empty. */
  processOrder: string
  sku: Sku | null
  /** A free text; `noteList` is separate. */
  notes?: string | null
  properties: InstanceProperty[]
  sensors?: LineSensor[]
  /** The warehouse that materials are taken from. */
  rawMaterialsWarehouse: Warehouse | null
  /** The warehouse that finished pieces go to. */
  manufacturedProductsWarehouse: Warehouse | null
  /** Sorted by `sequenceOrderNumber`. */
  stages: StageInstance[]
}

/** The server's proposal for a production from a template on a line. Not stored. */
export interface NewProductionInstance extends ProductionPlan {
  templateId: TemplateId
  line: Pick<Item, 'id' | 'name'>
  /** The template's target speed, for stages that count pieces. */
  targetSpeed?: number | null
}

/** A production on a line or a sub-production of an order. */
export interface Run extends ProductionPlan {
  id: ProductionId
  /** Null before the start and after the end. */
  currentStage: StageInstance | null
  startTime: number | null
  /** Null until the production has ended. */
  endTime: number | null
  expectedEndTime: number | null
  plannedEndTime: number | null
  /** The server's clock when it answered. */
  now: number
  /** In percent. */
  oee: number | null
  /** Can't be changed any more. */
  archived: boolean
  users: Pick<User, 'vrkId' | 'firstName' | 'surname' | 'imageId'>[]
  requestIds: RequestId[]
  /** The open request. */
  currentRequestId: RequestId | null
  noteList: Note[]
}

/** A production on a line. */
export interface ProductionInstance extends Run {
  /** The server may omit the line's id. */
  line: Pick<Item, 'name'> & Partial<Pick<Item, 'id'>>
  startTime: number
  /** False if the production has ended but its stock movements aren't booked yet. */
  productMovementsCompleted: boolean | null
}

/** A production in a list. */
export interface ListedProduction extends Pick<
  ProductionInstance,
  'id' | 'name' | 'startTime' | 'endTime' | 'plannedEndTime' | 'processOrder' | 'line' | 'archived' | 'productMovementsCompleted'
> {
  skuCode: string | null
  /** Is a text key too. */
  currentStatus: string
}

/** A production line: an item of the type `LINE`. */
export interface ProductionLine {
  id: ItemId
  name: string
  /** At most one of each type. */
  sensors: LineSensor[]
  currentProductionInstance: ProductionInstance | null
  /** When the last production ended. */
  noWorkStartTime: number | null
  /** The server's clock when it answered. */
  now: number
}

/** Search parameters for lines; missing ones match everything. */
export interface LinesQuery {
  processOrder?: string
  skuId?: SkuId | SkuId[]
  categoryId?: StageCategory['id'][]
  /** Whether a production is running. */
  active?: boolean | null
  roleCode?: string | null
}

/** Search parameters for productions that have ended. */
export interface ProductionsQuery {
  since?: number
  until?: number
  itemId?: ItemId | ItemId[]
  templateId?: TemplateId[]
  skuId?: SkuId[]
  roleCode?: string | null
}
