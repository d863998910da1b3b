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
  /** Missing until it was filled; an empty text is a value. */
  value: string | number | null
}

/** A template's property as a production, a stage or an in-process control fills it. */
export interface InstanceProperty extends Omit<TemplateProperty, 'id' | 'valueType' | 'ownerTemplate'> {
  id: Id<'property of a production'>
  templateId: TemplatePropertyId
  valueType: ValueType
  /** One entry, or as many as the array takes. */
  values: PropertyValue[]
  /** Which of the choices was made last. */
  enumValueTemplateId?: EnumValue['id'] | null
  limitInferior?: number | null
  limitSuperior?: number | null
  /** Reckoned by the server, like everything below. */
  cp?: number | null
  cpk?: number | null
  average?: number | null
  variance?: number | null
}

/** What was recorded at a checkpoint of a stage. */
export interface IpcEntry {
  /** From 1. */
  number: number
  properties: InstanceProperty[]
}

export interface Break {
  startTime: number
  /** Null while it lasts. */
  endTime: number | null
}

/** How many pieces a stage had made at a moment. */
export interface Sampling {
  /** Only detections that have one can be changed. */
  id: SamplingId | null
  stageId: StageId
  timestamp: number
  /** Good pieces or scraps, by the series that it stands in. */
  lastModifiedValue: number | null
  /** Good pieces planned by then. */
  expectedValue?: number | null
  /** Share of scraps by then, in percent. */
  scrapsPercentage?: number | null
  source: 'HUMAN' | 'SENSOR' | 'OTHER'
  valid: boolean
  /** Foreseen, not measured. */
  projection?: boolean
  /** A pause begins here and lasts until the next one. */
  pauseStart?: boolean
}

/** A count that somebody has made; one of the two values may be missing. */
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
  /** Differs from the former once the note was changed. */
  lastModifiedTime: number
  user: Pick<User, 'vrkId' | 'firstName' | 'surname' | 'imageId'>
}

/** How an operator's work on a stage stands. */
export const activityUserTypes = {
  INACTIVE: 'INACTIVE',
  IN_PROGRESS: 'IN_PROGRESS',
  PAUSED: 'PAUSED',
  COMPLETED: 'COMPLETED',
} as const
export type ActivityUserType = keyof typeof activityUserTypes

/** One operator's work on one stage; times in epoch milliseconds, durations in milliseconds. */
export interface StageOperator {
  user: Pick<User, 'id' | 'vrkId' | 'firstName' | 'surname' | 'imageId'>
  roleCode?: RoleCode
  status: ActivityUserType
  /** Missing while the operator has never started. */
  since?: number | null
  until?: number | null
  actualDuration?: number | null
  workCompleted?: boolean
  /** False once the operator was taken off the stage. */
  currentlyInvolved?: boolean
}

/** A template's stage as it is run. */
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
  /** When its count was reached, and when that was planned. */
  completionTimestamp: number | null
  expectedCompletionTimestamp: number | null
  currentPiecesNumber: number | null
  currentScrapsNumber: number | null
  /** Planned by now. */
  expectedCurrentPiecesNumber: number | null
  properties: InstanceProperty[]
  ipcProperties: TemplateProperty[]
  ipcList: IpcEntry[]
  breaks: Break[]
  /** For charts: pauses and what is foreseen stand among them. In the order of their times, like the others. */
  goodPiecesSamplings: Sampling[]
  scrapsSamplings: Sampling[]
  /** What was really counted. */
  editableGoodPiecesSamplings: Sampling[]
  editableScrapsSamplings: Sampling[]
  noteList: Note[]
  /** What the stage works on. */
  items?: Pick<Item, 'id' | 'name' | 'type'>[]
  /** Of production orders only, like everything below. */
  operators?: StageOperator[]
  documents?: Document[]
  requestIds?: RequestId[]
  currentRequestId?: RequestId | null
  /** Items of the stage that have an open request. */
  activeItemRequests?: { itemId: ItemId }[]
  workCompleted?: boolean
}

/** Counts the pieces of a line. */
export interface LineSensor extends Pick<Sensor, 'id' | 'name' | 'active' | 'samplingSpeed' | 'minSamplingSpeed' | 'currentSamplingSpeed'> {
  productionSensorType: ProductionSensorType
}
export const productionSensorTypes = ['GOOD_PIECES_COUNTER', 'SCRAPS_COUNTER'] as const
export type ProductionSensorType = (typeof productionSensorTypes)[number]

/** What is settled before a production starts. */
interface ProductionPlan extends Omit<ProductionDefaults, 'targetSpeed'> {
  name: string
  description?: string | null
  /** The server makes one when it is left empty. */
  processOrder: string
  sku: Sku | null
  /** A free text, beside the list of notes. */
  notes?: string | null
  properties: InstanceProperty[]
  sensors?: LineSensor[]
  /** Where its materials are taken from. */
  rawMaterialsWarehouse: Warehouse | null
  /** Where its pieces go. */
  manufacturedProductsWarehouse: Warehouse | null
  /** In their order. */
  stages: StageInstance[]
}

/** What the server proposes for a template on a line; nothing of it is stored. */
export interface NewProductionInstance extends ProductionPlan {
  templateId: TemplateId
  line: Pick<Item, 'id' | 'name'>
  /** For its pieces stages, where the template has one. */
  targetSpeed?: number | null
}

/** A production, be it on a line or part of an order. */
export interface Run extends ProductionPlan {
  id: ProductionId
  /** Null before it begins and once it has ended. */
  currentStage: StageInstance | null
  startTime: number | null
  /** Set exactly when it has ended. */
  endTime: number | null
  expectedEndTime: number | null
  plannedEndTime: number | null
  /** The server's clock when it answered. */
  now: number
  /** In percent. */
  oee: number | null
  /** Nobody changes it any more. */
  archived: boolean
  users: Pick<User, 'vrkId' | 'firstName' | 'surname' | 'imageId'>[]
  requestIds: RequestId[]
  /** The one that is open. */
  currentRequestId: RequestId | null
  noteList: Note[]
}

/** A run on a line. */
export interface ProductionInstance extends Run {
  /** Its name is all that the server promises. */
  line: Pick<Item, 'name'> & Partial<Pick<Item, 'id'>>
  startTime: number
  /** False on one that has ended without its stock movements. */
  productMovementsCompleted: boolean | null
}

/** A production in a list. */
export interface ListedProduction extends Pick<
  ProductionInstance,
  'id' | 'name' | 'startTime' | 'endTime' | 'plannedEndTime' | 'processOrder' | 'line' | 'archived' | 'productMovementsCompleted'
> {
  skuCode: string | null
  /** Also its text key. */
  currentStatus: string
}

/** An item of the type `LINE` as production sees it. */
export interface ProductionLine {
  id: ItemId
  name: string
  /** At most one of each type. */
  sensors: LineSensor[]
  currentProductionInstance: ProductionInstance | null
  /** Since when nothing has run. */
  noWorkStartTime: number | null
  /** The server's clock when it answered. */
  now: number
}

/** What the server compares lines with; missing and empty keys ask for all. */
export interface LinesQuery {
  processOrder?: string
  skuId?: SkuId | SkuId[]
  categoryId?: StageCategory['id'][]
  /** Whether something runs. */
  active?: boolean | null
  roleCode?: string | null
}

/** The same for productions that have ended. */
export interface ProductionsQuery {
  since?: number
  until?: number
  itemId?: ItemId | ItemId[]
  templateId?: TemplateId[]
  skuId?: SkuId[]
  roleCode?: string | null
}
