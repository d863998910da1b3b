import type { PrcTemplate, PrcTemplateStage, SubProductionTemplate } from '../../app/modules/prc/templates/records.ts'
import type { Call } from '../core/api.ts'
import { attachedDocuments, ownersIn } from '../documents/attachedDocuments.ts'
import { pageOf } from '../core/collection.ts'
import type { Fields } from '../core/fields.ts'
import { filled } from '../core/forms.ts'
import { productionViews } from '../production/productionViews.ts'
import type { ItemRecord, OrderTemplateRecord, Sent, SubTemplateRecord, TemplateStageRecord } from '../records.ts'
import { refuseAsMissing, refuseForm } from '../core/refusal.ts'
import { described } from '../requests/requestViews.ts'
import { ownRecord } from '../core/rights.ts'
import type { Service } from '../server.ts'
import { tagIdsIn } from '../organisation/tags.ts'
import { inOrder, placedAt, templateParts } from '../production/templateParts.ts'
import { templateResource } from '../production/templateResource.ts'
import { requireChangeable, requirePlanner } from '../production/templateRights.ts'

const visibilities = ['DRAFT', 'HIDDEN', 'INSTANTIABLE'] as const

/** Templates of production orders, with their parts and stages. */
export const orderTemplates: Service = ({ at, records, now }) => {
  const api = at('vorkanta-production-order-templating')
  const { get, post, put, delete: remove } = api
  const { items, orderTags, orderTemplates, subTemplates } = records
  const { propertiesBy } = productionViews(records, now)
  const parts = templateParts(records, now)
  const documents = attachedDocuments(records)

  const place = ({ id, name, type }: ItemRecord) => ({ id, name, type })
  const stageView = (stage: TemplateStageRecord, index: number): Sent<PrcTemplateStage> => ({
    ...parts.stageView(stage, index),
    items: (stage.itemIds ?? []).flatMap(id => items.find(id) ?? []).map(place),
    documents: documents.of(stage.id),
  })
  const ownerOf = ({ id }: SubTemplateRecord) =>
    orderTemplates.first(({ subTemplateIds }) => subTemplateIds.includes(id)) ?? refuseAsMissing()

  function partView(part: SubTemplateRecord, owner = ownerOf(part)): Sent<SubProductionTemplate> {
    const { id, name, description, readOnly, propertyIds, stages } = part
    return {
      id,
      name,
      description,
      readOnly,
      sequenceOrderNumber: owner.subTemplateIds.indexOf(id) + 1,
      productionOrderTemplateId: owner.id,
      properties: propertiesBy(propertyIds),
      stages: stages.map(stageView),
      documents: documents.of(id),
    }
  }
  function view(template: OrderTemplateRecord): Sent<PrcTemplate> {
    const { id, name, description, readOnly, visibilityStatus, itemId, tagIds, propertyIds, subTemplateIds } = template
    return {
      id,
      name,
      description,
      readOnly,
      visibilityStatus,
      item: place(items.get(itemId)),
      tags: tagIds.flatMap(tag => orderTags.find(tag) ?? []).map(described),
      properties: propertiesBy(propertyIds),
      documents: documents.of(id),
      subProductionTemplates: subTemplateIds.map(part => partView(subTemplates.get(part), template)),
    }
  }

  get('productionOrderTags', ({ caller, query }) =>
    pageOf(
      orderTags.where(({ groupId }) => groupId === caller.group.id),
      query,
      {
        search: tag => [tag.description],
        sort: tag => tag.description,
      },
      described,
    ),
  )

  function readPart(form: Fields, part: SubTemplateRecord) {
    return Object.assign(part, {
      name: form.text('name').trim(),
      description: form.text('description') || null,
      propertyIds: parts.readProperties(form.records('properties'), part),
      stages: parts.readStages(form.records('stages'), part),
    })
  }

  /** Adds a part to a template. When it is a clone, its form lists the documents of the original, which are copied. */
  function addPart(call: Call, form: Fields) {
    const part = readPart(form, subTemplates.add({ groupId: call.caller.group.id }))
    documents.copyListed(call, form, part.id)
    inOrder(form.records('stages')).forEach((stage, index) => documents.copyListed(call, stage, part.stages[index]!.id))
    return part
  }

  function save(call: Call, isDraft: boolean, present?: OrderTemplateRecord) {
    const { caller, body } = call
    requirePlanner(call)
    const name = filled(body, 'name')
    filled(body.record('item'), 'id', 'BUSINESS_UNIT')
    const itemId = ownRecord(caller, items, body.record('item').text('id')).id
    const groupId = caller.group.id
    parts.requireFreeNames(body, present ?? { groupId })
    const template = present ?? orderTemplates.add({ groupId, itemId })
    Object.assign(template, {
      itemId,
      name,
      description: body.text('description') || null,
      visibilityStatus: isDraft ? 'DRAFT' : (visibilities.find(code => code === body.text('visibilityStatus')) ?? 'INSTANTIABLE'),
      tagIds: tagIdsIn(orderTags, groupId, body.records('tags')),
      propertyIds: parts.readProperties(body.records('properties'), template),
    })
    // A new template, such as a clone, is saved with its parts; later each part is saved with a request of its own.
    if (!present) {
      documents.copyListed(call, body, template.id)
      template.subTemplateIds = body.records('subProductionTemplates').map(form => addPart(call, form).id)
    }
    return view(template)
  }

  const { templateAt, changeable } = templateResource(api, 'productionOrderTemplates', orderTemplates, records, {
    view,
    save,
    remove(template) {
      const parts = template.subTemplateIds.map(subTemplates.get)
      documents.removeOf(ownersIn(template, parts))
      parts.forEach(subTemplates.remove)
      orderTemplates.remove(template)
    },
    filters: { tag: ({ tagIds }) => tagIds.map(id => orderTags.find(id)?.description) },
  })

  /** Looks up a part to change it, which only a changeable template allows. */
  function partAt(call: Call<'id'>) {
    const part = ownRecord(call.caller, subTemplates, call.params.id)
    return { part, owner: changeable(call, String(ownerOf(part).id)) }
  }
  function savePart(call: Call, owner: OrderTemplateRecord, present?: SubTemplateRecord) {
    const { body } = call
    filled(body, 'name')
    const faults = parts.faultsIn(body.records('stages'))
    if (Object.keys(faults).length) refuseForm(faults)
    parts.requireFreeNames(body, present ?? owner)
    const part = present ? readPart(body, present) : addPart(call, body)
    owner.subTemplateIds = placedAt(
      owner.subTemplateIds.filter(id => id !== part.id),
      part.id,
      body.number('sequenceOrderNumber'),
    )
    return partView(part, owner)
  }
  post('subProductionTemplates', call => savePart(call, changeable(call, call.body.text('productionOrderTemplateId'))))
  put('subProductionTemplates/:id', call => {
    const { part, owner } = partAt(call)
    return savePart(call, owner, part)
  })
  remove('subProductionTemplates/:id', call => {
    const { part, owner } = partAt(call)
    requireChangeable(call, part)
    owner.subTemplateIds = owner.subTemplateIds.filter(id => id !== part.id)
    documents.removeOf([part, ...part.stages])
    subTemplates.remove(part)
  })
  for (const [move, by] of [
    ['up', -1],
    ['down', 1],
  ] as const) {
    put(`subProductionTemplates/:id/${move}`, call => {
      const { part, owner } = partAt(call)
      const place = owner.subTemplateIds.indexOf(part.id) + 1
      owner.subTemplateIds = placedAt(
        owner.subTemplateIds.filter(id => id !== part.id),
        part.id,
        place + by,
      )
    })
  }

  // Documents can be changed even on read-only templates.
  put('productionOrderTemplates/:id/documents', call => documents.save(call, templateAt(call).id))
  const partSeen = (call: Call<'id'>) => {
    const part = ownRecord(call.caller, subTemplates, call.params.id)
    templateAt(call, String(ownerOf(part).id))
    return part
  }
  put('subProductionTemplates/:id/documents', call => documents.save(call, partSeen(call).id))
  put('subProductionTemplates/:id/stages/:stageId/documents', call =>
    documents.save(call, (partSeen(call).stages.find(({ id }) => String(id) === call.params.stageId) ?? refuseAsMissing()).id),
  )

  parts.serveStages(api, 'subProductionTemplates', call => partAt(call).part, { keepsOne: true, view: stageView })
}
