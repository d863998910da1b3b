import { userTypes } from '../../app/core/constants.ts'
import type { ProductionTemplate, TemplateStage, TemplateStatus, ValueType } from '../../app/modules/prd/templates/records.ts'
import type { Call } from '../api.ts'
import { pageOf } from '../collection.ts'
import type { Fields } from '../fields.ts'
import { itemTree } from '../itemTree.ts'
import { categoryView, productionViews } from '../productionViews.ts'
import type { ItemRecord, Sent, TemplateRecord, TemplateStageRecord } from '../records.ts'
import { type Message, refuse, refuseAsMissing, refuseForm, requiredField } from '../refusal.ts'
import { isAdmin, mayActAs, ownRecord, requireRight } from '../rights.ts'
import type { Service } from '../server.ts'

const atLeastOneStage: Message = { en: 'At least one stage is needed.', it: 'Serve almeno una fase.' }
const unchangeable: Message = { en: 'This template is read-only.', it: 'Questo template è in sola lettura.' }

/** As it is shown: a draft or a hidden template is that first of all. */
const statusOf = ({ readOnly, visibilityStatus }: TemplateRecord): TemplateStatus =>
  visibilityStatus === 'INSTANTIABLE' && readOnly ? 'READ_ONLY' : visibilityStatus

/** The recipes of productions, with the properties that they share. */
export const templates: Service = ({ at, records, now }) => {
  const { get, post, put, delete: remove } = at('vorkanta-production-templating')
  const { items, skus, stageCategories, templateProperties, templates } = records
  const { property, propertiesBy, warehouseAt } = productionViews(records, now)

  const stageView = ({ categoryId, propertyIds, ipcPropertyIds, ...stage }: TemplateStageRecord, index: number): Sent<TemplateStage> => {
    const category = stageCategories.find(categoryId)
    return {
      ...stage, sequenceOrderNumber: index + 1, category: category ? categoryView(category) : null,
      properties: propertiesBy(propertyIds), ipcProperties: propertiesBy(ipcPropertyIds),
    }
  }
  const view = (template: TemplateRecord): Sent<ProductionTemplate> => {
    const { id, name, description, readOnly, visibilityStatus, theoreticalSpeed } = template
    const { id: itemId, name: itemName, type } = items.get(template.itemId)
    return {
      id, name, description, readOnly, visibilityStatus, theoreticalSpeed, item: { id: itemId, name: itemName, type },
      rawMaterialsWarehouse: warehouseAt(template.rawMaterialsWarehouseId), manufacturedProductsWarehouse: warehouseAt(template.manufacturedProductsWarehouseId),
      properties: propertiesBy(template.propertyIds), stages: template.stages.map(stageView),
    }
  }

  const requirePlanner = ({ caller }: Call) => requireRight(mayActAs(caller, userTypes.PRD_MANAGER))
  /** Templates are seen by whoever works on their line, or on one of their business unit. */
  function seenBy({ caller }: Call) {
    const tree = itemTree(items)
    const rolesOn = tree.rolesOf(caller.user.id)
    const holds = (item: ItemRecord): boolean => rolesOn(item).some(role => role.startsWith('USER.PRD.'))
    return ({ groupId, itemId }: TemplateRecord) => groupId === caller.group.id
      && (isAdmin(caller) || [items.get(itemId), ...tree.below(items.get(itemId))].some(holds))
  }
  function templateAt(call: Call, id = call.params.id!) {
    const template = ownRecord(call.caller, templates, id)
    return seenBy(call)(template) ? template : refuseAsMissing()
  }
  function changeable(call: Call, id?: string) {
    requirePlanner(call)
    const template = templateAt(call, id)
    return template.readOnly ? refuse(400, 110, unchangeable) : template
  }

  get('productionTemplates', (call) => {
    const { query } = call
    const { above } = itemTree(items)
    const inherited = query.flag('inherited') ? query.texts('itemId').flatMap(id => above(items.get(id)).map(item => String(item.id))) : []
    const places = new Set([...query.texts('itemId'), ...inherited])
    const isSeen = seenBy(call)
    return pageOf(templates.where(template => isSeen(template) && (!places.size || places.has(String(template.itemId)))), query, {
      search: template => [template.name, template.description, items.get(template.itemId).name],
      filters: { status: statusOf },
      sort: template => template.name,
    }, view)
  })
  get('productionTemplates/:id', call => view(templateAt(call)))

  /** Stores what is new among the properties, and takes changes from the template that owns them. */
  function readProperties(sent: Fields[], template: TemplateRecord) {
    const ids = sent.flatMap((form) => {
      const name = form.text('name').trim()
      if (!name) return []
      const known = templateProperties.first(({ id, groupId, name: own }) => groupId === template.groupId
        && (form.text('id') ? String(id) === form.text('id') : own.toLowerCase() === name.toLowerCase()))
      if (known && known.ownerTemplateId !== template.id) return known.id
      const changes = {
        name, valueType: (form.text('valueType') || 'STRING') as ValueType, required: form.flag('required') ?? false, array: form.flag('array') ?? false,
        arrayDimension: form.number('arrayDimension'), processCapabilityCalculationEnabled: form.flag('processCapabilityCalculationEnabled') ?? false,
        enumValues: form.records('enumValues').map((entry, index) => ({ id: entry.number('id') ?? index + 1, value: entry.text('value') })),
      }
      if (known) return Object.assign(known, changes).id
      return templateProperties.add({ ...changes, groupId: template.groupId, ownerTemplateId: template.id }).id
    })
    return [...new Set(ids)]
  }

  let lastStage = 76_000
  const stageIds = () => Math.max(lastStage, ...[...templates].flatMap(({ stages }) => stages.map(({ id }) => id)))

  function readStage(form: Fields, template: TemplateRecord, known?: TemplateStageRecord): TemplateStageRecord {
    const type = form.text('type') === 'TEMPORAL' ? 'TEMPORAL' : form.text('type') ? 'PIECES_PRODUCTION' : null
    return {
      id: known?.id ?? (lastStage = stageIds() + 1), name: form.text('name').trim(), description: form.text('description') || null, hints: form.text('hints') || null,
      categoryId: form.record('category').number('id'), type,
      expectedDuration: type === 'TEMPORAL' ? form.number('expectedDuration') : null,
      expectedPiecesNumber: type === 'TEMPORAL' ? null : form.number('expectedPiecesNumber'),
      acceptableProductionScrapsPercentage: form.number('acceptableProductionScrapsPercentage'),
      targetSpeed: type === 'TEMPORAL' ? null : form.number('targetSpeed'), ipcOccurrences: type === 'TEMPORAL' ? null : form.number('ipcOccurrences'),
      propertyIds: readProperties(form.records('properties'), template), ipcPropertyIds: readProperties(form.records('ipcProperties'), template),
    }
  }
  const stageFaults = (form: Fields) => Object.fromEntries(
    [['name', form.text('name').trim()], ['category', form.record('category').text('id')], ['type', form.text('type')]]
      .filter(([, value]) => !value).map(([field]) => [field, [requiredField]]))

  function save(call: Call, isDraft: boolean, template?: TemplateRecord) {
    const { caller, body } = call
    requirePlanner(call)
    const sent = body.records('stages').sort((one, other) => (one.number('sequenceOrderNumber') ?? 0) - (other.number('sequenceOrderNumber') ?? 0))
    const itemId = body.record('item').text('id')
    const faults = {
      ...!body.text('name').trim() && { name: [requiredField] },
      ...!itemId && { item: [requiredField] },
      ...!isDraft && !sent.length && { stages: [atLeastOneStage] },
      ...!isDraft && Object.assign({}, ...sent.map(stageFaults)),
    }
    if (Object.keys(faults).length) refuseForm(faults)
    const item = ownRecord(caller, items, itemId)
    const stored = template ?? templates.add({ groupId: caller.group.id, itemId: item.id })
    const visibility = body.text('visibilityStatus') === 'HIDDEN' ? 'HIDDEN' : 'INSTANTIABLE'
    const former = template?.stages ?? []
    return view(Object.assign(stored, {
      itemId: item.id, name: body.text('name').trim(), description: body.text('description') || null, theoreticalSpeed: body.number('theoreticalSpeed'),
      visibilityStatus: isDraft ? 'DRAFT' : visibility,
      rawMaterialsWarehouseId: body.record('rawMaterialsWarehouse').number('id'), manufacturedProductsWarehouseId: body.record('manufacturedProductsWarehouse').number('id'),
      propertyIds: readProperties(body.records('properties'), stored),
      stages: sent.map(form => readStage(form, stored, former.find(({ id }) => String(id) === form.text('id')))),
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

  const stages = 'productionTemplates/:templateId/stages'
  const stageIn = ({ stages }: TemplateRecord, id: string) => stages.find(stage => String(stage.id) === id) ?? refuseAsMissing()
  function place(template: TemplateRecord, stage: TemplateStageRecord, order: number | null) {
    template.stages = template.stages.filter(({ id }) => id !== stage.id)
    template.stages.splice(order === null ? template.stages.length : Math.max(0, order - 1), 0, stage)
    return stageView(stage, template.stages.indexOf(stage))
  }
  function saveStage(call: Call, id?: string) {
    const template = changeable(call, call.params.templateId)
    const faults = stageFaults(call.body)
    if (Object.keys(faults).length) refuseForm(faults)
    return place(template, readStage(call.body, template, id ? stageIn(template, id) : undefined), call.body.number('sequenceOrderNumber'))
  }
  post(stages, call => saveStage(call))
  put(`${stages}/:id`, call => saveStage(call, call.params.id))
  remove(`${stages}/:id`, (call) => {
    const template = changeable(call, call.params.templateId)
    const stage = stageIn(template, call.params.id)
    template.stages = template.stages.filter(other => other !== stage)
  })
  for (const [move, by] of [['up', -1], ['down', 1]] as const) {
    put(`${stages}/:id/${move}`, (call) => {
      const template = changeable(call, call.params.templateId)
      const stage = stageIn(template, call.params.id)
      place(template, stage, template.stages.indexOf(stage) + 1 + by)
    })
  }

  get('templateProperties', ({ caller, query }) => pageOf(templateProperties.where(({ groupId }) => groupId === caller.group.id), query, {
    search: entry => [entry.name],
    sort: entry => entry.name,
  }, property))

  post('templateProperties/skuAssociations', ({ caller, body }) => {
    const { limits } = ownRecord(caller, skus, body.text('skuId'))
    return { properties: body.texts('propertyIds').flatMap(id => limits[Number(id)] ? { propertyId: Number(id), ...limits[Number(id)] } : []) }
  })
}
