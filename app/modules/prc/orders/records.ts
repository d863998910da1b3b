import type { Id, ItemId } from '@/core/ids'
import type { Item, Sku } from '@/items/records'
import type { RequestId } from '@/requests/records'
import type { Document } from '../../dctx/records'
import type { InstanceProperty, Note, ProductionInstance, StageInstance } from '../../prd/records'
import type { OrderId, StageOperator } from '../records'
import type { PrcTemplate } from '../templates/records'

/** How an order stands; each is its own text key. */
export const orderStatusTypes = {
  INSTANTIATED: 'INSTANTIATED',
  ACTIVE: 'ACTIVE',
  PAUSED: 'PAUSED',
  /** All have done their part on a stage, and somebody has to end it. */
  DEADLOCKED: 'DEADLOCKED',
  CONCLUDED: 'CONCLUDED',
} as const
export type OrderStatus = keyof typeof orderStatusTypes

/** A word for orders and their templates; the identifier of one that was just typed is null. */
export interface OrderTag {
  id: Id<'order tag'> | null
  description: string
}

/** Reckoned by the server; durations in milliseconds, money in euro. */
export interface OrderSummary {
  /** How many stages, over all sub-productions; a paused one counts as active. */
  subProductionStages: { completed: number; active: number; scheduled: number }
  workingTime: { actual: number; planned: number }
  /** Null where nobody's price is known. */
  price: { actual: number | null; planned: number | null }
  operators: { currentlyWorking: number; total: number }
  items: Pick<Item, 'id' | 'name'>[]
}

/** A stage with the people who work on it and what may hold it up. */
export interface OrderStage extends StageInstance {
  operators: StageOperator[]
  /** All have done their part: somebody has to end the stage. */
  workCompleted: boolean
  /** In milliseconds; null when the plan doesn't tell. */
  plannedDuration: number | null
  items: Pick<Item, 'id' | 'name' | 'type' | 'code' | 'telemetrized'>[]
  archived: boolean
  documents: Document[]
  requestIds: RequestId[]
  currentRequestId: RequestId | null
  activeItemRequests: { itemId: ItemId }[]
}

/** One of the productions of which an order is made. */
export interface SubProduction extends Omit<
  ProductionInstance,
  'line' | 'startTime' | 'productMovementsCompleted' | 'stages' | 'currentStage'
> {
  stages: OrderStage[]
  /** Null before its start and after its end. */
  currentStage: OrderStage | null
  /** Set by its start dialog; work begins later, with `startTime`. */
  instantiated: boolean
  startTime: number | null
  documents: Document[]
}

export interface ProductionOrder {
  id: OrderId
  name: string
  /** The server makes one when it is left empty. */
  processOrder: string
  description?: string | null
  status: OrderStatus
  /** 0 marks a favourite. */
  currentPriority?: 0 | 1
  startTime: number | null
  endTime: number | null
  /** The business unit on which it runs. */
  item: Pick<Item, 'id' | 'name' | 'type'>
  sku: Sku | null
  tags: OrderTag[]
  properties: InstanceProperty[]
  outputItemsNumber: number
  notes?: string | null
  noteList: Note[]
  documents: Document[]
  /** In their order. */
  subProductions: SubProduction[]
  summary: OrderSummary
}

/** What the server proposes for a template; nothing of it is stored. */
export interface NewProductionOrder extends Pick<
  ProductionOrder,
  'name' | 'processOrder' | 'description' | 'item' | 'sku' | 'tags' | 'properties' | 'outputItemsNumber' | 'notes'
> {
  templateId: PrcTemplate['id']
}

/** An order in a list. */
export interface ListedOrder extends Pick<
  ProductionOrder,
  'id' | 'name' | 'status' | 'processOrder' | 'currentPriority' | 'startTime' | 'endTime' | 'item' | 'summary'
> {
  sku: Pick<Sku, 'code'> | null
  subProductions: Pick<SubProduction, 'id' | 'name' | 'archived'>[]
}

/** An order's stage as somebody sees it who works on it; the stage's id is its own. */
export interface Activity {
  productionOrder: Pick<ProductionOrder, 'id' | 'name' | 'properties'>
  subProduction: Pick<SubProduction, 'id' | 'name' | 'properties' | 'archived' | 'now'>
  stage: OrderStage
  /** Whether work on it may begin. */
  runnable: boolean
  /** Whether the user's own work on it rests. */
  paused: boolean
  loggedUserInvolvement: boolean
}

/** What an operator has to do. */
export interface AssignedActivities {
  assigned: {
    /** Those that he has begun. */
    active: Activity[]
    notActive: Activity[]
  }
}
