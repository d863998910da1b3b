/*
 * Brings orders, activities and templates from the server into the shape that their types promise.
 * `normaliser` is given the values for missing fields and the functions for nested records, so a
 * call on an order reaches down to the properties of its stages. What all productions share is
 * normalised first by the functions from `prd`; what belongs to this module is completed
 * afterwards. Stages of sub-productions and the parts of templates are also put through `inOrder`.
 */
import type { InstanceProperty } from '../prd/records'
import type {
  Activity,
  AssignedActivities,
  ListedOrder,
  NewProductionOrder,
  OrderStage,
  OrderSummary,
  ProductionOrder,
  SubProduction,
} from './orders/records'
import type { PrcTemplate, PrcTemplateStage, SubProductionTemplate } from './templates/records'
import { type Normalise, normaliser } from '@/core/server/normalise'
import { normaliseSku } from '@/items/records'
import { normaliseDocument } from '../dctx/records'
import { normaliseProperty, normaliseRun, normaliseStage, normaliseTemplateProperty, normaliseTemplateStage } from '../prd/normalisers'
import { isMissingInOrder } from '../prd/shared/properties/requiredProperties'
import { inOrder } from '../prd/shared/templates/stageDraft'

/** Uses null for all missing values, so that views needn't check for empty texts. */
function normaliseValues(property: InstanceProperty) {
  // Entries are changed in place and none is removed, so a property keeps its number of values.
  for (const entry of normaliseProperty(property).values) if (isMissingInOrder(entry.value)) entry.value = null
}

type OwnOfStage = Pick<
  OrderStage,
  'operators' | 'items' | 'documents' | 'requestIds' | 'currentRequestId' | 'activeItemRequests' | 'plannedDuration'
>
/**
 * Lists become empty and single values null, so views can loop over the former without a check.
 */
const completeOwn = normaliser<OwnOfStage>({
  operators: [],
  items: [],
  documents: [],
  requestIds: [],
  currentRequestId: null,
  activeItemRequests: [],
  plannedDuration: null,
})
/** Completes what only stages of orders have. Call `normaliseStage` first. */
const completeStage: Normalise<OrderStage> = stage => {
  // The stage and each entry of its `ipcList` get the same treatment. Both lists must exist by
  // now, or the loop would throw.
  for (const { properties } of [stage, ...stage.ipcList]) properties.forEach(normaliseValues)
  return completeOwn(stage)
}
export const normaliseOrderStage: Normalise<OrderStage> = stage => completeStage(normaliseStage(stage))

/**
 * `currentStage` is completed here and `stages` in `normaliseSubProduction`, so both go through
 * `completeStage` even where they describe the same stage.
 */
const completeSubProduction = normaliser<Pick<SubProduction, 'documents' | 'properties' | 'currentStage'>>(
  { documents: [], properties: [], currentStage: null },
  { documents: normaliseDocument, properties: normaliseValues, currentStage: completeStage },
)
export const normaliseSubProduction: Normalise<SubProduction> = subProduction => {
  // Has to come first: the next step calls `map` on the stages, and `completeStage` loops over
  // their `properties` and `ipcList`.
  normaliseRun(subProduction)
  subProduction.stages = inOrder(subProduction.stages.map(completeStage))
  return completeSubProduction(subProduction)
}

/**
 * Shared by proposals and orders, which both have a SKU and properties.
 */
const parts = { sku: normaliseSku, properties: normaliseValues }
export const normaliseProposal = normaliser<NewProductionOrder>(
  { name: '', processOrder: '', item: { name: '' }, sku: null, tags: [], properties: [], outputItemsNumber: 1 },
  parts,
)

/**
 * Counts and times fall back to 0 but prices to null, as a price of 0 would claim that the work
 * cost nothing.
 */
const emptySummary: OrderSummary = {
  subProductionStages: { completed: 0, active: 0, scheduled: 0 },
  workingTime: { actual: 0, planned: 0 },
  price: { actual: null, planned: null },
  operators: { currentlyWorking: 0, total: 0 },
  items: [],
}
/** Fields that orders in lists have too. */
const emptyOrder = { name: '', processOrder: '', item: { name: '-' }, startTime: null, endTime: null, sku: null, summary: emptySummary }
/**
 * One call covers the whole order, since `normaliseSubProduction` takes care of the stages below
 * it.
 */
export const normaliseOrder = normaliser<ProductionOrder>(
  { ...emptyOrder, tags: [], properties: [], noteList: [], documents: [], subProductions: [] },
  { ...parts, documents: normaliseDocument, subProductions: normaliseSubProduction },
)

const completeListedOrder = normaliser<ListedOrder>({ ...emptyOrder, subProductions: [] })
export const normaliseListedOrder: Normalise<ListedOrder> = order => {
  // The type promises an object, hence the cast before the test for a string. A `sku` of 'A1'
  // becomes { code: 'A1' } before the other fields are completed.
  const { sku } = order as { sku: unknown }
  // Lists may contain only the code of the SKU.
  if (typeof sku === 'string') order.sku = { code: sku }
  return completeListedOrder(order)
}

/**
 * The stage needs `normaliseOrderStage` rather than `completeStage`, because no `normaliseRun`
 * goes before it here.
 */
export const normaliseActivity = normaliser<Activity>(
  { runnable: false, productionOrder: {}, subProduction: {}, stage: {} },
  {
    productionOrder: normaliser<Activity['productionOrder']>({ name: '', properties: [] }, { properties: normaliseValues }),
    subProduction: normaliser<Activity['subProduction']>({ name: '', properties: [] }, { properties: normaliseValues }),
    stage: normaliseOrderStage,
  },
)

export const normaliseAssigned = normaliser<AssignedActivities['assigned']>(
  { active: [], notActive: [] },
  { active: normaliseActivity, notActive: normaliseActivity },
)

const completeTemplateStage = normaliser<Pick<PrcTemplateStage, 'items' | 'documents'>>(
  { items: [], documents: [] },
  { documents: normaliseDocument },
)
/**
 * The same sequence as for stages of orders: first the shared fields, then those of this module.
 */
const normaliseStageOfTemplate: Normalise<PrcTemplateStage> = stage => completeTemplateStage(normaliseTemplateStage(stage))

const completePart = normaliser<SubProductionTemplate>(
  { name: '', properties: [], stages: [], documents: [] },
  { properties: normaliseTemplateProperty, stages: normaliseStageOfTemplate, documents: normaliseDocument },
)
export const normalisePart: Normalise<SubProductionTemplate> = part => {
  // Completing comes before sorting, so a part without stages sorts an empty list. Returning
  // `part` relies on `completePart` filling in that same object.
  part.stages = inOrder(completePart(part).stages)
  return part
}

const completeTemplate = normaliser<PrcTemplate>(
  { name: '', item: { name: '' }, properties: [], tags: [], documents: [], subProductionTemplates: [] },
  { properties: normaliseTemplateProperty, documents: normaliseDocument, subProductionTemplates: normalisePart },
)
export const normaliseTemplate: Normalise<PrcTemplate> = template => {
  // By now `normalisePart` has sorted the stages within each part; this sorts the parts
  // themselves.
  template.subProductionTemplates = inOrder(completeTemplate(template).subProductionTemplates)
  return template
}
