import type { ProductionInstance } from '../../app/modules/prd/records.ts'
import { isReqPropInserted } from '../../app/modules/prd/shared/properties/requiredProperties.ts'
import type { Call } from '../core/api.ts'
import { pageOf } from '../core/collection.ts'
import { simulatedCrew } from '../production/simulatedCrew.ts'
import { orderViews } from '../orders/orderViews.ts'
import { productionCopies } from '../production/productionCopies.ts'
import { productionLifeCycle, propertiesDue } from '../production/productionLifeCycle.ts'
import { currentStageOf } from '../production/productionFigures.ts'
import { fillProperties, readStage, readTimes } from '../production/productionForms.ts'
import { productionRights } from '../production/productionRights.ts'
import { productionViews } from '../production/productionViews.ts'
import type { ProductionRecord, Sent, StageRecord } from '../records.ts'
import { type Message, notStartable, refuse, refuseAsMissing, refuseForm } from '../core/refusal.ts'
import { isAdmin, ownRecord, requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'

const busy: Message = {
  en: 'A production has been started on this line in the meantime.',
  it: 'Nel frattempo è stata avviata una produzione su questa linea.',
}
const movedOn: Message = { en: 'The production has moved on in the meantime.', it: 'Nel frattempo la produzione è andata avanti.' }
const unfilled: Message = {
  en: 'Some required properties have no value yet.',
  it: 'Alcune proprietà obbligatorie non hanno ancora un valore.',
}

/** Productions on lines, from their start with a template to the archive. */
export const production: Service = ({ at, records, notify, onTimePassed, now, clockRuns }) => {
  const { get, post, put, delete: remove } = at('vorkanta-production')
  const { items, productions, skus, templates } = records
  const lifeCycle = productionLifeCycle(records, now, notify)
  const copies = productionCopies(records)
  const rights = productionRights(records)
  const views = productionViews(records, now)
  const ofOrders = orderViews(records, now)
  onTimePassed(lifeCycle.simulateCounters)
  if (clockRuns) onTimePassed(simulatedCrew(records, lifeCycle, now))

  get('productionInstances/newInstance', call => {
    const template = ownRecord(call.caller, templates, call.query.text('templateId'))
    const line = ownRecord(call.caller, items, call.query.text('lineId'))
    if (!rights.seenBy(call)(line)) refuseAsMissing()
    return {
      ...views.instance(copies.productionOf(template, line.id), call.caller.user),
      id: undefined,
      startTime: undefined,
      templateId: template.id,
      sensors: views.sensorsOf(line.id),
    }
  })

  post('productionInstances', call => {
    const { caller, body } = call
    const template = ownRecord(caller, templates, body.text('templateId'))
    const line = ownRecord(caller, items, body.record('line').text('id'))
    requireRight(isAdmin(caller) || rights.holds(caller, line, caller.group.productionRoles))
    if (template.visibilityStatus !== 'INSTANTIABLE') refuse(400, 126, notStartable)
    if (productions.first(run => run.lineId === line.id && !run.endTime)) refuse(400, 126, busy)
    if (!body.number('conversionFactor'))
      refuseForm({ conversion_factor: [{ en: 'This must be above 0.', it: 'Deve essere maggiore di 0.' }] })

    const skuId = body.record('sku').text('id')
    const run = lifeCycle.create(template, line.id, {
      skuId: skuId ? ownRecord(caller, skus, skuId).id : null,
      theoreticalSpeed: body.number('theoreticalSpeed'),
      conversionFactor: body.number('conversionFactor')!,
      notes: body.text('notes') || null,
      rawMaterialsWarehouseId: body.record('rawMaterialsWarehouse').number('id'),
      manufacturedProductsWarehouseId: body.record('manufacturedProductsWarehouse').number('id'),
      userIds: [caller.user.id],
      processOrder: body.text('processOrder').trim(),
    })
    fillProperties(run.properties, body.records('properties'))
    run.stages.forEach((stage, index) => {
      const sent = body.records('stages').find(entry => entry.number('sequenceOrderNumber') === index + 1)
      if (sent) readStage(sent, stage)
    })
    for (const sent of body.records('sensors')) {
      const sensor = records.sensors.find(sent.text('id'))
      if (sensor?.itemId === line.id) sensor.currentSamplingSpeed = Math.max(sensor.minSamplingSpeed, sent.number('samplingSpeed') ?? 0)
    }
    lifeCycle.start(run, caller.user)
    return views.instance(run, caller.user)
  })

  get('productionInstances', call => {
    const { query } = call
    const isSeen = rights.seenBy(call)
    const [since, until] = [query.number('since') ?? -Infinity, query.number('until') ?? Infinity]
    const shown = new Set(items.where(isSeen).map(({ id }) => id))
    const within = (lineId: number): number[] => {
      const parentId = items.get(lineId).parentId
      return parentId === null ? [lineId] : [lineId, ...within(parentId)]
    }
    const found = productions.where(
      ({ endTime, lineId }) => endTime !== null && endTime >= since && endTime <= until && lineId !== null && shown.has(lineId),
    )
    return pageOf(
      found.sort((one, other) => other.endTime! - one.endTime!),
      query,
      {
        search: run => [run.name, run.processOrder, skus.find(run.skuId)?.code, items.get(run.lineId).name],
        filters: { itemId: run => within(run.lineId!), templateId: run => run.templateId, skuId: run => run.skuId },
      },
      views.listed,
    )
  })

  /** Parts of orders have a life cycle of their own: here they count as missing. */
  function lineRunAt(call: Call, id?: string) {
    const run = rights.runAt(call, id)
    return run.lineId === null ? refuseAsMissing() : run
  }

  get('productionInstances/:id', call => {
    const run = rights.runAt(call)
    return run.lineId === null ? ofOrders.subProduction(run, call.caller.user) : views.instance(run, call.caller.user)
  })

  put('productionInstances/:id', (call): Sent<ProductionInstance> => {
    const run = lineRunAt(call)
    rights.requireEditor(call, run)
    const { body } = call
    const times = readTimes(body, run)
    Object.assign(run, {
      ...times,
      ...(body.has('theoreticalSpeed') && { theoreticalSpeed: body.number('theoreticalSpeed') }),
      ...(body.number('conversionFactor') && { conversionFactor: body.number('conversionFactor') }),
      ...(body.has('notes') && { notes: body.text('notes') || null }),
    })
    fillProperties(run.properties, body.records('properties'))
    return views.instance(run, call.caller.user)
  })

  put('productionInstances/:instanceId/stages/:id', call => {
    const run = lineRunAt(call, call.params.instanceId)
    const stage = rights.stageIn(run, call.params.id)
    rights.requireEditor(call, run, stage)
    const times = readTimes(call.body, stage)
    readStage(call.body, stage)
    Object.assign(stage, times)
    return views.stage(stage, run.stages.indexOf(stage) + 1)
  })

  remove('productionInstances/:id', call => {
    const run = lineRunAt(call)
    rights.requireLeader(call.caller, rights.placeOf(run))
    requireRight(!run.archived)
    productions.remove(run)
  })

  const steps = {
    pause: { from: 'ACTIVE', apply: (_: ProductionRecord, stage: StageRecord) => lifeCycle.pause(stage) },
    resume: { from: 'PAUSED', apply: (_: ProductionRecord, stage: StageRecord) => lifeCycle.resume(stage) },
    nextStage: { from: 'ACTIVE', apply: lifeCycle.advance },
  } as const
  for (const [name, { from, apply }] of Object.entries(steps)) {
    post(`productionInstances/:id/${name}`, call => {
      const run = lineRunAt(call)
      const stage = currentStageOf(run)
      if (stage?.status !== from || String(stage.id) !== call.body.text('stageId')) return refuse(400, 92, movedOn)
      if (name === 'nextStage' && !isReqPropInserted(propertiesDue(run, stage))) refuse(400, 93, unfilled)
      if (!run.userIds.includes(call.caller.user.id)) run.userIds.push(call.caller.user.id)
      apply(run, stage, call.caller.user)
    })
  }

  put('productionInstances/:id/line', call => {
    const run = lineRunAt(call)
    const line = ownRecord(call.caller, items, call.body.text('lineId'))
    for (const place of [rights.placeOf(run), line]) rights.requireLeader(call.caller, place)
    if (run.endTime) refuse(400, 92, movedOn)
    if (line.type !== 'LINE' || productions.first(other => other.lineId === line.id && !other.endTime)) refuse(400, 126, busy)
    lifeCycle.move(run, line.id, call.caller.user)
    return views.instance(run, call.caller.user)
  })
}
