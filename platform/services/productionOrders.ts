import type { Call } from '../core/api.ts'
import { attachedDocuments, ownersIn } from '../documents/attachedDocuments.ts'
import { pageOf } from '../core/collection.ts'
import { filled } from '../core/forms.ts'
import { itemTree } from '../items/itemTree.ts'
import { orderLifeCycle } from '../orders/orderLifeCycle.ts'
import { simulatedOrderCrew } from '../orders/simulatedOrderCrew.ts'
import { currentPartOf, statusOf } from '../orders/orderFigures.ts'
import { orderFromTemplate } from '../orders/orderFromTemplate.ts'
import { orderRights } from '../orders/orderRights.ts'
import { orderViews } from '../orders/orderViews.ts'
import { productionCopies } from '../production/productionCopies.ts'
import { currentStageOf } from '../production/productionFigures.ts'
import { fillProperties, readTimes } from '../production/productionForms.ts'
import { leaders } from '../production/productionNotices.ts'
import { productionViews } from '../production/productionViews.ts'
import type { OrderRecord } from '../records.ts'
import { type Message, notStartable, refuse, refuseForm } from '../core/refusal.ts'
import { ownRecord } from '../core/rights.ts'
import { requestLifeCycle } from '../requests/requestLifeCycle.ts'
import { requestPeople } from '../requests/requestPeople.ts'
import type { Service } from '../server.ts'
import { tagIdsIn } from '../organisation/tags.ts'

const noneAtWork: Message = { en: 'Nobody is working on this order at the moment.', it: 'Al momento nessuno lavora a questo ordine.' }
const wholeNumber: Message = { en: 'This must be a whole number above 0.', it: 'Deve essere un numero intero maggiore di 0.' }

/** Production orders, from their creation with a template to the archive. */
export const productionOrders: Service = ({ at, records, notify, publish, now, onTimePassed, clockRuns }) => {
  const { get, post, put, delete: remove } = at('vorkanta-production-order')
  const { items, orders, orderTags, orderTemplates, productions, skus } = records
  const lifeCycle = orderLifeCycle(records, now, notify)
  const rights = orderRights(records)
  const views = orderViews(records, now)
  const documents = attachedDocuments(records)
  const { close: closeRequest } = requestLifeCycle(records, requestPeople(records, publish))
  if (clockRuns) onTimePassed(simulatedOrderCrew(records, lifeCycle, now))

  /** The ids of items and all their ancestors. */
  function placesOf(itemIds: number[]) {
    const { above } = itemTree(items)
    return itemIds
      .flatMap(id => items.find(id) ?? [])
      .flatMap(item => [item, ...above(item)])
      .map(({ id }) => id)
  }
  const toolsOf = (order: OrderRecord) => lifeCycle.partsOf(order).flatMap(({ stages }) => stages.flatMap(({ itemIds }) => itemIds))

  get('productionOrders', call => {
    const { query, caller } = call
    const isSeen = rights.seenBy(call, leaders)
    const [since, until] = [query.number('since') ?? -Infinity, query.number('until') ?? Infinity]
    const isWithin = ({ creationTime, endTime }: OrderRecord) =>
      endTime ? endTime >= since && endTime <= until : creationTime <= until && now() >= since
    // Without a status in the query only open orders are listed.
    const shown = orders.where(
      order => (query.has('status') || order.endTime === null) && isWithin(order) && isSeen(items.get(order.itemId)),
    )
    const latest = ({ endTime, creationTime }: OrderRecord) => endTime ?? creationTime
    return pageOf(
      shown.sort((one, other) => one.currentPriority - other.currentPriority || latest(other) - latest(one)),
      query,
      {
        search: ({ name, processOrder, description, skuId }) => [name, processOrder, description, skus.find(skuId)?.code],
        filters: {
          status: order => statusOf(lifeCycle.partsOf(order)),
          businessUnitId: ({ itemId }) => placesOf([itemId]),
          itemId: order => placesOf([order.itemId, ...toolsOf(order)]),
          skuId: ({ skuId }) => skuId,
          templateId: ({ templateId }) => templateId,
          tag: ({ tagIds }) => tagIds.map(id => orderTags.find(id)?.description),
        },
      },
      order => views.listed(order, caller.user),
    )
  })

  get('productionOrders/newInstance', call => {
    const template = ownRecord(call.caller, orderTemplates, call.query.text('templateId'))
    const { id, name, type } = items.get(template.itemId)
    rights.requireLeader(call.caller, items.get(id))
    return {
      templateId: template.id,
      name: template.name,
      description: template.description,
      processOrder: '',
      item: { id, name, type },
      sku: null,
      tags: [],
      properties: productionViews(records, now).filled(productionCopies(records).copies(template.propertyIds)),
      outputItemsNumber: 1,
      notes: null,
    }
  })

  get('productionOrders/:id', call => {
    const order = rights.orderAt(call)
    rights.requireLeader(call.caller, items.get(order.itemId))
    return call.query.flag('shortInfo') ? views.listed(order, call.caller.user) : views.order(order, call.caller.user)
  })

  post('productionOrders', call => {
    const { caller, body } = call
    const template = orderTemplates.find(body.text('templateId'))
    if (template?.groupId !== caller.group.id || template.visibilityStatus !== 'INSTANTIABLE') return refuse(400, 126, notStartable)
    rights.requireLeader(caller, items.get(template.itemId))
    const quantity = body.number('outputItemsNumber') ?? 1
    if (!Number.isInteger(quantity) || quantity < 1) refuseForm({ quantity: [wholeNumber] })
    const skuId = body.record('sku').text('id')
    const order = orderFromTemplate(records, template, {
      name: filled(body, 'name'),
      processOrder: body.text('processOrder').trim(),
      outputItemsNumber: quantity,
      notes: body.text('notes') || null,
      creationTime: now(),
      skuId: skuId ? ownRecord(caller, skus, skuId).id : null,
      tagIds: tagIdsIn(orderTags, caller.group.id, body.records('tags')),
    })
    fillProperties(order.properties, body.records('properties'))
    documents.copyToOrder(template, order)
    lifeCycle.sendNotice(order, 'ORDER_INSTANTIATION', { by: caller.user })
    return views.order(order, caller.user)
  })

  /** Looks up an order to change it. */
  function changeable(call: Call<'id'>) {
    const order = rights.orderAt(call)
    rights.requireLeader(call.caller, items.get(order.itemId))
    rights.requireOpen(lifeCycle.partsOf(order)[0])
    return order
  }

  put('productionOrders/:id', call => {
    const order = changeable(call)
    const { body, caller } = call
    Object.assign(order, readTimes(body, order), body.has('notes') && { notes: body.text('notes') || null })
    fillProperties(order.properties, body.records('properties'))
    return views.order(order, caller.user)
  })

  remove('productionOrders/:id', call => {
    const order = changeable(call)
    const parts = lifeCycle.partsOf(order)
    const stageIds = new Set(parts.flatMap(({ stages }) => stages.map(({ id }) => id)))
    records.requests
      .where(({ instanceStageId, currentStatus }) => stageIds.has(instanceStageId!) && currentStatus !== 'CLOSED')
      .forEach(request => closeRequest(request, call.caller.user))
    documents.removeOf(ownersIn(order, parts))
    parts.forEach(productions.remove)
    orders.remove(order)
  })

  post('productionOrders/:id/pause', call => {
    const order = changeable(call)
    const run = currentPartOf(lifeCycle.partsOf(order))
    const stage = run && currentStageOf(run)
    if (stage?.status !== 'ACTIVE') return refuse(400, 92, noneAtWork)
    lifeCycle.pause(run!, stage, call.caller.user)
  })

  put('productionOrders/:id/priority', call => {
    const order = rights.orderAt(call)
    rights.requireLeader(call.caller, items.get(order.itemId))
    order.currentPriority = call.body.number('currentPriority') === 0 ? 0 : 1
  })
}
