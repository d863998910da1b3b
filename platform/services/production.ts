import type { ProductionInstance } from '../../app/modules/prd/records.ts'
import { isReqPropInserted } from '../../app/modules/prd/shared/properties/requiredProperties.ts'
import { pageOf } from '../collection.ts'
import { crewOf } from '../crew.ts'
import type { Fields } from '../fields.ts'
import { productionCopies } from '../productionCopies.ts'
import { currentStageOf, productionCourse, propertiesDue } from '../productionCourse.ts'
import { productionRights } from '../productionRights.ts'
import { productionViews } from '../productionViews.ts'
import type { ProductionRecord, PropertyRecord, Sent, StageRecord } from '../records.ts'
import { type Message, refuse, refuseAsMissing, refuseForm } from '../refusal.ts'
import { isAdmin, ownRecord, requireRight } from '../rights.ts'
import type { Service } from '../server.ts'

const busy: Message = { en: 'A production has been started on this line in the meantime.', it: 'Nel frattempo è stata avviata una produzione su questa linea.' }
const movedOn: Message = { en: 'The production has moved on in the meantime.', it: 'Nel frattempo la produzione è andata avanti.' }
const unfilled: Message = { en: 'Some required properties have no value yet.', it: 'Alcune proprietà obbligatorie non hanno ancora un valore.' }
const backwards: Message = { en: 'The end lies before the start.', it: 'La fine precede l’inizio.' }

/** What a dialog may fill of a property; everything else of it stays. */
function fill(properties: PropertyRecord[], sent: Fields[]) {
  for (const property of properties) {
    const form = sent.find(entry => entry.text('id') === String(property.id))
    if (!form) continue
    const values = form.records('values')
    property.values = property.values.map((entry, index) => values[index]?.has('value')
      ? { value: property.valueType === 'NUMERIC' ? values[index].number('value') : values[index].raw('value') as string | null }
      : entry)
    property.enumValueTemplateId = form.number('enumValueTemplateId')
    for (const limit of ['limitInferior', 'limitSuperior'] as const) if (form.has(limit)) property[limit] = form.number(limit)
  }
}

/** Corrected times; one that isn't set yet can't be. */
function readTimes(body: Fields, record: { startTime: number | null, endTime: number | null }) {
  const startTime = record.startTime && (body.number('startTime') ?? record.startTime)
  const endTime = record.endTime && (body.number('endTime') ?? record.endTime)
  if (startTime && endTime && endTime < startTime) refuseForm({ prd_end: [backwards] })
  return { startTime, endTime }
}

/** Productions on lines, from what a template proposes to the archive. */
export const production: Service = ({ at, records, tell, onPass, now, lives }) => {
  const { get, post, put, delete: remove } = at('vorkanta-production')
  const { items, productions, skus, templates } = records
  const course = productionCourse(records, now, tell)
  const copies = productionCopies(records)
  const rights = productionRights(records)
  const views = productionViews(records, now)
  onPass(course.count)
  if (lives) onPass(crewOf(records, course, now))

  get('productionInstances/newInstance', (call) => {
    const template = ownRecord(call.caller, templates, call.query.text('templateId'))
    const line = ownRecord(call.caller, items, call.query.text('lineId'))
    if (!rights.seenBy(call)(line)) refuseAsMissing()
    return { ...views.instance(copies.productionOf(template, line.id), call.caller.user), id: undefined, startTime: undefined, templateId: template.id, sensors: views.sensorsOf(line.id) }
  })

  /** What people settle of a stage, before it starts or later. */
  function readStage(body: Fields, stage: StageRecord) {
    fill(stage.properties, body.records('properties'))
    for (const entry of stage.ipcList) fill(entry.properties, body.records('ipcList').find(sent => sent.number('number') === entry.number)?.records('properties') ?? [])
    if (body.has('notes')) stage.notes = body.text('notes') || null
    if (body.has('description')) stage.description = body.text('description') || null
    if (body.has('items')) stage.itemIds = body.records('items').flatMap(sent => sent.number('id') ?? [])
    for (const field of ['expectedDuration', 'expectedPiecesNumber', 'acceptableProductionScrapsPercentage', 'targetSpeed', 'ipcOccurrences'] as const) {
      if (body.has(field)) stage[field] = body.number(field)
    }
  }

  post('productionInstances', (call) => {
    const { caller, body } = call
    const template = ownRecord(caller, templates, body.text('templateId'))
    const line = ownRecord(caller, items, body.record('line').text('id'))
    requireRight(isAdmin(caller) || rights.holds(caller, line.id, caller.group.productionRoles))
    if (productions.first(run => run.lineId === line.id && !run.endTime)) refuse(400, 126, busy)
    if (!body.number('conversionFactor')) refuseForm({ conversion_factor: [{ en: 'This must be above 0.', it: 'Deve essere maggiore di 0.' }] })

    const skuId = body.record('sku').text('id')
    const run = course.prepare(template, line.id, {
      skuId: skuId ? ownRecord(caller, skus, skuId).id : null,
      theoreticalSpeed: body.number('theoreticalSpeed'), conversionFactor: body.number('conversionFactor')!, notes: body.text('notes') || null,
      rawMaterialsWarehouseId: body.record('rawMaterialsWarehouse').number('id'),
      manufacturedProductsWarehouseId: body.record('manufacturedProductsWarehouse').number('id'),
      userIds: [caller.user.id], processOrder: body.text('processOrder').trim(),
    })
    fill(run.properties, body.records('properties'))
    run.stages.forEach((stage, index) => {
      const sent = body.records('stages').find(entry => entry.number('sequenceOrderNumber') === index + 1)
      if (sent) readStage(sent, stage)
    })
    for (const sent of body.records('sensors')) {
      const sensor = records.sensors.find(sent.text('id'))
      if (sensor?.itemId === line.id) sensor.currentSamplingSpeed = Math.max(sensor.minSamplingSpeed, sent.number('samplingSpeed') ?? 0)
    }
    course.start(run, caller.user)
    return views.instance(run, caller.user)
  })

  get('productionInstances', (call) => {
    const { query } = call
    const isSeen = rights.seenBy(call)
    const [since, until] = [query.number('since') ?? -Infinity, query.number('until') ?? Infinity]
    const shown = new Set(items.where(isSeen).map(({ id }) => id))
    const within = (lineId: number): number[] => {
      const parentId = items.get(lineId).parentId
      return parentId === null ? [lineId] : [lineId, ...within(parentId)]
    }
    const found = productions.where(({ endTime, lineId }) => endTime !== null && endTime >= since && endTime <= until && shown.has(lineId))
    return pageOf(found.sort((one, other) => other.endTime! - one.endTime!), query, {
      search: run => [run.name, run.processOrder, skus.find(run.skuId)?.code, items.get(run.lineId).name],
      filters: { itemId: run => within(run.lineId), templateId: run => run.templateId, skuId: run => run.skuId },
    }, views.listed)
  })

  get('productionInstances/:id', call => views.instance(rights.runAt(call), call.caller.user))

  put('productionInstances/:id', (call): Sent<ProductionInstance> => {
    const run = rights.runAt(call)
    rights.requireEditor(call, run)
    const { body } = call
    const times = readTimes(body, run)
    Object.assign(run, {
      ...times, startTime: times.startTime ?? run.startTime,
      ...body.has('theoreticalSpeed') && { theoreticalSpeed: body.number('theoreticalSpeed') },
      ...body.number('conversionFactor') && { conversionFactor: body.number('conversionFactor') },
      ...body.has('notes') && { notes: body.text('notes') || null },
    })
    fill(run.properties, body.records('properties'))
    return views.instance(run, call.caller.user)
  })

  put('productionInstances/:instanceId/stages/:id', (call) => {
    const run = rights.runAt(call, call.params.instanceId)
    const stage = rights.stageIn(run, call.params.id)
    rights.requireEditor(call, run, stage)
    const times = readTimes(call.body, stage)
    readStage(call.body, stage)
    Object.assign(stage, times)
    return views.stage(stage, run.stages.indexOf(stage) + 1)
  })

  remove('productionInstances/:id', (call) => {
    const run = rights.runAt(call)
    rights.requireLeader(call.caller, run.lineId)
    requireRight(!run.archived)
    productions.remove(run)
  })

  const steps = {
    pause: { from: 'ACTIVE', take: (_: ProductionRecord, stage: StageRecord) => course.pause(stage) },
    resume: { from: 'PAUSED', take: (_: ProductionRecord, stage: StageRecord) => course.resume(stage) },
    nextStage: { from: 'ACTIVE', take: course.advance },
  } as const
  for (const [name, { from, take }] of Object.entries(steps)) {
    post(`productionInstances/:id/${name}`, (call) => {
      const run = rights.runAt(call)
      const stage = currentStageOf(run)
      if (stage?.status !== from || String(stage.id) !== call.body.text('stageId')) return refuse(400, 92, movedOn)
      if (name === 'nextStage' && !isReqPropInserted(propertiesDue(run, stage))) refuse(400, 93, unfilled)
      if (!run.userIds.includes(call.caller.user.id)) run.userIds.push(call.caller.user.id)
      take(run, stage, call.caller.user)
    })
  }

  put('productionInstances/:id/line', (call) => {
    const run = rights.runAt(call)
    const line = ownRecord(call.caller, items, call.body.text('lineId'))
    for (const id of [run.lineId, line.id]) rights.requireLeader(call.caller, id)
    if (run.endTime) refuse(400, 92, movedOn)
    if (line.type !== 'LINE' || productions.first(other => other.lineId === line.id && !other.endTime)) refuse(400, 126, busy)
    course.move(run, line.id, call.caller.user)
    return views.instance(run, call.caller.user)
  })
}
