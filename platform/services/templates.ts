import type { ProductionTemplate } from '../../app/modules/prd/templates/records.ts'
import type { Call } from '../api.ts'
import { pageOf } from '../collection.ts'
import { itemTree } from '../itemTree.ts'
import { productionViews } from '../productionViews.ts'
import type { Sent, TemplateRecord } from '../records.ts'
import { refuse, refuseAsMissing, refuseForm, requiredField } from '../refusal.ts'
import { ownRecord } from '../rights.ts'
import type { Service } from '../server.ts'
import { templateParts } from '../templateParts.ts'
import { requireChangeable, requirePlanner, templatesSeenBy, templateStatusOf } from '../templateRights.ts'

/** The recipes of productions, with the properties that they share. */
export const templates: Service = ({ at, records, now }) => {
  const api = at('vorkanta-production-templating')
  const { get, post, put, delete: remove } = api
  const { items, skus, templateProperties, templates } = records
  const { property, propertiesBy, warehouseAt } = productionViews(records, now)
  const parts = templateParts(records, now)

  const view = (template: TemplateRecord): Sent<ProductionTemplate> => {
    const { id, name, description, readOnly, visibilityStatus, theoreticalSpeed } = template
    const { id: itemId, name: itemName, type } = items.get(template.itemId)
    return {
      id, name, description, readOnly, visibilityStatus, theoreticalSpeed, item: { id: itemId, name: itemName, type },
      rawMaterialsWarehouse: warehouseAt(template.rawMaterialsWarehouseId), manufacturedProductsWarehouse: warehouseAt(template.manufacturedProductsWarehouseId),
      properties: propertiesBy(template.propertyIds), stages: template.stages.map(parts.stageView),
    }
  }

  function templateAt(call: Call, id = call.params.id!) {
    const template = ownRecord(call.caller, templates, id)
    return templatesSeenBy(records, call)(template) ? template : refuseAsMissing()
  }
  function changeable(call: Call, id?: string) {
    const template = templateAt(call, id)
    requireChangeable(call, template)
    return template
  }

  get('productionTemplates', (call) => {
    const { query } = call
    const { above } = itemTree(items)
    const inherited = query.flag('inherited') ? query.texts('itemId').flatMap(id => above(items.get(id)).map(item => String(item.id))) : []
    const places = new Set([...query.texts('itemId'), ...inherited])
    const isSeen = templatesSeenBy(records, call)
    return pageOf(templates.where(template => isSeen(template) && (!places.size || places.has(String(template.itemId)))), query, {
      search: template => [template.name, template.description, items.get(template.itemId).name],
      filters: { status: templateStatusOf },
      sort: template => template.name,
    }, view)
  })
  get('productionTemplates/:id', call => view(templateAt(call)))

  function save(call: Call, isDraft: boolean, template?: TemplateRecord) {
    const { caller, body } = call
    requirePlanner(call)
    const sent = body.records('stages')
    const itemId = body.record('item').text('id')
    const faults = {
      ...!body.text('name').trim() && { name: [requiredField] },
      ...!itemId && { item: [requiredField] },
      ...!isDraft && parts.faultsIn(sent),
    }
    if (Object.keys(faults).length) refuseForm(faults)
    const item = ownRecord(caller, items, itemId)
    const stored = template ?? templates.add({ groupId: caller.group.id, itemId: item.id })
    const visibility = body.text('visibilityStatus') === 'HIDDEN' ? 'HIDDEN' : 'INSTANTIABLE'
    return view(Object.assign(stored, {
      itemId: item.id, name: body.text('name').trim(), description: body.text('description') || null, theoreticalSpeed: body.number('theoreticalSpeed'),
      visibilityStatus: isDraft ? 'DRAFT' : visibility,
      rawMaterialsWarehouseId: body.record('rawMaterialsWarehouse').number('id'), manufacturedProductsWarehouseId: body.record('manufacturedProductsWarehouse').number('id'),
      propertyIds: parts.readProperties(body.records('properties'), stored),
      stages: parts.readStages(sent, stored),
    }))
  }
  post('productionTemplates', call => save(call, false))
  post('productionTemplates/draft', call => save(call, true))
  put('productionTemplates/:id', call => save(call, false, changeable(call)))
  put('productionTemplates/:id/draft', (call) => {
    const template = changeable(call)
    // Productions may start from it: what is final stays so.
    if (template.visibilityStatus !== 'DRAFT') refuse(400, 111, { en: 'This template is no longer a draft.', it: 'Questo template non è più una bozza.' })
    return save(call, true, template)
  })

  for (const [path, from, to] of [['hide', 'INSTANTIABLE', 'HIDDEN'], ['makeVisible', 'HIDDEN', 'INSTANTIABLE']] as const) {
    put(`productionTemplates/:id/${path}`, (call) => {
      const template = changeable(call)
      if (template.visibilityStatus === from) template.visibilityStatus = to
      return view(template)
    })
  }
  remove('productionTemplates/:id', call => templates.remove(changeable(call)))

  parts.serveStages(api, 'productionTemplates', changeable)

  get('templateProperties', ({ caller, query }) => pageOf(templateProperties.where(({ groupId }) => groupId === caller.group.id), query, {
    search: entry => [entry.name],
    sort: entry => entry.name,
  }, property))

  post('templateProperties/skuAssociations', ({ caller, body }) => {
    const { limits } = ownRecord(caller, skus, body.text('skuId'))
    return { properties: body.texts('propertyIds').flatMap(id => limits[Number(id)] ? { propertyId: Number(id), ...limits[Number(id)] } : []) }
  })
}
