/*
 * Completes records in place and returns them, so that views can go through their lists without
 * checks. Each function fills the lists of its own level first, because the following steps loop
 * over them, and then passes nested records to the function for their level. Values that count as
 * missing become null in orders, sub-productions and stages, and the parts of templates are put in
 * order.
 */
import type { InstanceProperty } from '../prd/records'
import type { Activity, ListedOrder, OrderStage, ProductionOrder, SubProduction } from './orders/records'
import type { PrcTemplate, PrcTemplateStage, SubProductionTemplate } from './templates/records'
import { isMissingInOrder } from '../prd/shared/properties/requiredProperties'
import { inOrder } from '../prd/shared/templates/stageDraft'
import { fill, wholeProduction, wholeStage } from '../prd/wholeRecords'

// As with productions: what the server leaves out is there afterwards, as the types say.

/** Views know one way for a value to be missing. */
function emptied(properties: readonly InstanceProperty[]) {
  for (const entry of properties.flatMap(({ values }) => values)) if (isMissingInOrder(entry.value)) entry.value = null
}

export function wholeOrderStage(stage: OrderStage) {
  fill(stage, ['operators', 'items', 'documents', 'requestIds', 'activeItemRequests'])
  wholeStage(stage)
  // Must follow `wholeStage`: `properties` and `ipcList` are not among the fields filled above,
  // yet both are read here.
  emptied([...stage.properties, ...stage.ipcList.flatMap(({ properties }) => properties)])
  return stage
}

export function wholeSubProduction(subProduction: SubProduction) {
  fill(subProduction, ['documents'])
  wholeProduction(subProduction)
  emptied(subProduction.properties)
  subProduction.stages.forEach(wholeOrderStage)
  // Completed separately, because the loop over `stages` doesn't reach a current stage that is an
  // object of its own.
  if (subProduction.currentStage) wholeOrderStage(subProduction.currentStage)
  return subProduction
}

export function wholeOrder(order: ProductionOrder) {
  fill(order, ['tags', 'properties', 'noteList', 'documents', 'subProductions'])
  emptied(order.properties)
  order.subProductions.forEach(wholeSubProduction)
  return order
}

export function wholeListedOrder(order: ListedOrder) {
  fill(order, ['subProductions'])
  // `summary` itself must be present; only its item list is filled.
  fill(order.summary, ['items'])
  return order
}

export function wholeActivity(activity: Activity) {
  fill(activity.productionOrder, ['properties'])
  fill(activity.subProduction, ['properties'])
  // Covers the values of the order and the sub-production; those of the stage are handled by
  // `wholeOrderStage`.
  emptied([...activity.productionOrder.properties, ...activity.subProduction.properties])
  wholeOrderStage(activity.stage)
  return activity
}

function wholeTemplateStage(stage: PrcTemplateStage) {
  fill(stage, ['items', 'documents', 'properties', 'ipcProperties'])
  return stage
}

function wholeSubProductionTemplate(part: SubProductionTemplate) {
  fill(part, ['documents', 'properties', 'stages'])
  // Establishes the order by `sequenceOrderNumber` that the type promises, so stages received as
  // 2, 1 become 1, 2.
  part.stages = inOrder(part.stages.map(wholeTemplateStage))
  return part
}

export function wholeTemplate(template: PrcTemplate) {
  fill(template, ['tags', 'documents', 'properties', 'subProductionTemplates'])
  // Completes each sub-production template with its stages first, then sorts the completed ones.
  template.subProductionTemplates = inOrder(template.subProductionTemplates.map(wholeSubProductionTemplate))
  return template
}
