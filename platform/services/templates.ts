import type { ProductionTemplate } from '../../app/modules/prd/templates/records.ts'
import type { Call } from '../core/api.ts'
import { pageOf } from '../core/collection.ts'
import { productionViews } from '../production/productionViews.ts'
import type { Sent, TemplateRecord } from '../records.ts'
import { refuseForm, requiredField } from '../core/refusal.ts'
import { ownRecord } from '../core/rights.ts'
import type { Service } from '../server.ts'
import { templateParts } from '../production/templateParts.ts'
import { templateResource } from '../production/templateResource.ts'
import { requirePlanner } from '../production/templateRights.ts'

/** Templates of productions on lines, and the properties that they share. */
export const templates: Service = ({ at, records, now }) => {
  const api = at('vorkanta-production-templating')
  const { get, post } = api
  const { items, skus, templateProperties, templates } = records
  const { property, propertiesBy, warehouseAt } = productionViews(records, now)
  const parts = templateParts(records, now)

  const view = (template: TemplateRecord): Sent<ProductionTemplate> => {
    const { id, name, description, readOnly, visibilityStatus, theoreticalSpeed } = template
    const { id: itemId, name: itemName, type } = items.get(template.itemId)
    return {
      id,
      name,
      description,
      readOnly,
      visibilityStatus,
      theoreticalSpeed,
      item: { id: itemId, name: itemName, type },
      rawMaterialsWarehouse: warehouseAt(template.rawMaterialsWarehouseId),
      manufacturedProductsWarehouse: warehouseAt(template.manufacturedProductsWarehouseId),
      properties: propertiesBy(template.propertyIds),
      stages: template.stages.map(parts.stageView),
    }
  }

  function save(call: Call, isDraft: boolean, template?: TemplateRecord) {
    const { caller, body } = call
    requirePlanner(call)
    const sent = body.records('stages')
    const itemId = body.record('item').text('id')
    const faults = {
      ...(!body.text('name').trim() && { name: [requiredField] }),
      ...(!itemId && { item: [requiredField] }),
      ...(!isDraft && parts.faultsIn(sent)),
    }
    if (Object.keys(faults).length) refuseForm(faults)
    parts.requireFreeNames(body, template ?? { groupId: caller.group.id })
    const item = ownRecord(caller, items, itemId)
    const stored = template ?? templates.add({ groupId: caller.group.id, itemId: item.id })
    const visibility = body.text('visibilityStatus') === 'HIDDEN' ? 'HIDDEN' : 'INSTANTIABLE'
    return view(
      Object.assign(stored, {
        itemId: item.id,
        name: body.text('name').trim(),
        description: body.text('description') || null,
        theoreticalSpeed: body.number('theoreticalSpeed'),
        visibilityStatus: isDraft ? 'DRAFT' : visibility,
        rawMaterialsWarehouseId: body.record('rawMaterialsWarehouse').number('id'),
        manufacturedProductsWarehouseId: body.record('manufacturedProductsWarehouse').number('id'),
        propertyIds: parts.readProperties(body.records('properties'), stored),
        stages: parts.readStages(sent, stored),
      }),
    )
  }
  const { changeable } = templateResource(api, 'productionTemplates', templates, records, { view, save })
  parts.serveStages(api, 'productionTemplates', changeable)

  get('templateProperties', ({ caller, query }) =>
    pageOf(
      templateProperties.where(({ groupId }) => groupId === caller.group.id),
      query,
      {
        search: entry => [entry.name],
        // The property of that very name comes first: a search shows only the first few.
        sort: ({ name }) => (name.toLowerCase() === query.text('search').trim().toLowerCase() ? '' : name),
      },
      property,
    ),
  )

  post('templateProperties/skuAssociations', ({ caller, body }) => {
    const { limits } = ownRecord(caller, skus, body.text('skuId'))
    return {
      properties: body.texts('propertyIds').flatMap(id => (limits[Number(id)] ? { propertyId: Number(id), ...limits[Number(id)] } : [])),
    }
  })
}
