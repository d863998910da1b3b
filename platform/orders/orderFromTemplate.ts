/*
 * Turns a template into stored records: first the order, then one production for each
 * sub-template, in the template's sequence. Every production needs the order's id and process
 * order, so the order must exist before them, and their ids are written back to it at the end.
 */
import type { Collection } from '../core/collection.ts'
import { productionCopies } from '../production/productionCopies.ts'
import type {
  OrderRecord,
  OrderTemplateRecord,
  ProductionRecord,
  StageCategoryRecord,
  SubTemplateRecord,
  TemplatePropertyRecord,
} from '../records.ts'

interface Known {
  orders: Collection<OrderRecord>
  productions: Collection<ProductionRecord>
  subTemplates: Collection<SubTemplateRecord>
  stageCategories: Collection<StageCategoryRecord>
  templateProperties: Collection<TemplatePropertyRecord>
}

/** Creates an order from a template; its parts are not started yet. */
export function orderFromTemplate(records: Known, template: OrderTemplateRecord, changes: Partial<OrderRecord>) {
  const { orders, productions, subTemplates } = records
  const { copies, stagesOf } = productionCopies(records)
  const { groupId, itemId, name, description } = template
  // The changes come last and so win over what the template gives, such as its name.
  const order = orders.add({
    groupId,
    itemId,
    name,
    description,
    templateId: template.id,
    properties: copies(template.propertyIds),
    ...changes,
  })
  // Only an empty process order is replaced: order 12 gets PO-12, and its parts PO-12-1 and
  // PO-12-2.
  order.processOrder ||= `PO-${order.id}`
  order.subProductionIds = template.subTemplateIds.map(subTemplates.get).map((part, index) => {
    const run = productions.add({
      groupId,
      orderId: order.id,
      instantiated: false,
      name: part.name,
      description: part.description,
      skuId: order.skuId,
      processOrder: `${order.processOrder}-${index + 1}`,
      properties: copies(part.propertyIds),
    })
    run.stages = stagesOf(part, run)
    return run.id
  })
  return order
}
