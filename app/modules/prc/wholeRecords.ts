import type { Activity, ListedOrder, OrderStage, ProductionOrder, SubProduction } from './orders/records'
import { fill, wholeProduction, wholeStage } from '../prd/wholeRecords'

// As with productions: what the server leaves out is there afterwards, as the types say.

export function wholeOrderStage(stage: OrderStage) {
  fill(stage, ['operators', 'items', 'documents', 'requestIds', 'activeItemRequests'])
  wholeStage(stage)
  return stage
}

export function wholeSubProduction(subProduction: SubProduction) {
  fill(subProduction, ['documents'])
  wholeProduction(subProduction)
  subProduction.stages.forEach(wholeOrderStage)
  if (subProduction.currentStage) wholeOrderStage(subProduction.currentStage)
  return subProduction
}

export function wholeOrder(order: ProductionOrder) {
  fill(order, ['tags', 'properties', 'noteList', 'documents', 'subProductions'])
  order.subProductions.forEach(wholeSubProduction)
  return order
}

export function wholeListedOrder(order: ListedOrder) {
  fill(order, ['subProductions'])
  fill(order.summary, ['items'])
  return order
}

export function wholeActivity(activity: Activity) {
  fill(activity.productionOrder, ['properties'])
  fill(activity.subProduction, ['properties'])
  wholeOrderStage(activity.stage)
  return activity
}
