/*
 * Turns stored productions into the JSON for the client, computing it from the records on each
 * call without changing them. A line's view holds its running production, which holds its stages,
 * and each stage brings its counts and its samplings, once for the chart and once for editing. Ids
 * are resolved to names, people, warehouses and categories on the way. Whatever depends on the
 * time, such as planned pieces and expected ends, is measured against the `now` function passed
 * in.
 */
import type {
  LineSensor,
  ListedProduction,
  Note,
  ProductionInstance,
  ProductionLine,
  Sampling,
  StageInstance,
} from '../../app/modules/prd/records.ts'
import type { StageCategory, TemplateProperty } from '../../app/modules/prd/templates/records.ts'
import { capabilityOf, completionPlannedFor, countOf, currentStageOf, expectedEndOf, oeeOf, plannedBy } from './productionFigures.ts'
import type {
  ItemRecord,
  NoteRecord,
  ProductionRecord,
  PropertyRecord,
  Records,
  RequestRecord,
  SamplingRecord,
  SensorRecord,
  Sent,
  StageCategoryRecord,
  StageRecord,
  TemplatePropertyRecord,
  UserRecord,
} from '../records.ts'
import { skuViews } from '../items/skuViews.ts'
import { propertyOwnerIn } from './templateProperties.ts'
import { minute } from '../core/times.ts'
import { warehouseViews } from '../warehouse/warehouseViews.ts'

export const categoryView = ({ id, description, color }: StageCategoryRecord): Sent<StageCategory> => ({ id, description, color })
const itemName = ({ id, name }: ItemRecord) => ({ id, name })

/** Converts productions to the JSON that the program reads. */
export function productionViews(records: Records, now: () => number) {
  const { items, productions, requests, sensors, skus, stageCategories, templateProperties, users } = records
  const { warehouse } = warehouseViews(records)
  // Gives null both for a missing id and for a warehouse that is no longer among the items.
  const warehouseAt = (id: number | null) => (id && items.find(id) ? warehouse(items.get(id)) : null)

  const ownerOf = propertyOwnerIn(records)
  const property = (record: TemplatePropertyRecord): Sent<TemplateProperty> => {
    const { id, name, valueType, required, array, arrayDimension, processCapabilityCalculationEnabled, enumValues } = record
    const owner = ownerOf(record)
    return {
      id,
      name,
      valueType,
      required,
      array,
      arrayDimension,
      processCapabilityCalculationEnabled,
      enumValues,
      ownerTemplate: owner ? { id: owner.id, name: owner.name } : null,
    }
  }
  // Ids without a record are dropped and the rest keep their order: 4, 9, 5 gives the properties 4
  // and 5 if 9 is gone.
  const propertiesBy = (ids: readonly number[]) => ids.flatMap(id => templateProperties.find(id) ?? []).map(property)
  // The capability is laid over a copy, so the stored property stays as it is.
  const filled = (properties: readonly PropertyRecord[]) => properties.map(record => ({ ...record, ...capabilityOf(record) }))

  // Picks these four fields so that the rest of the user record doesn't reach the client.
  const person = (id: number) => {
    const { vrkId, firstName, surname, imageId } = users.get(id)
    return { vrkId, firstName, surname, imageId }
  }
  const note = ({ userId, ...record }: NoteRecord): Sent<Note> => ({ ...record, user: person(userId) })

  // The assertion on `productionSensorType` relies on `sensorsOf`, which filters out sensors where
  // it is null. Keep that filter if this is called from elsewhere.
  const lineSensor = ({
    id,
    name,
    active,
    minSamplingSpeed,
    currentSamplingSpeed,
    productionSensorType,
  }: SensorRecord): Sent<LineSensor> => ({
    id,
    name,
    active,
    minSamplingSpeed,
    currentSamplingSpeed,
    samplingSpeed: currentSamplingSpeed,
    productionSensorType: productionSensorType!,
  })
  const sensorsOf = (lineId: number) =>
    sensors.where(({ itemId, productionSensorType }) => itemId === lineId && productionSensorType !== null).map(lineSensor)

  // Good pieces also carry the number planned for the time of the sampling. For scraps the spread
  // of `false` adds no field.
  const sampling = (stage: StageRecord, { id, kind, timestamp, value, source, valid }: SamplingRecord): Sent<Sampling> => ({
    id,
    stageId: stage.id,
    timestamp,
    source,
    valid,
    lastModifiedValue: value,
    ...(kind === 'good' && { expectedValue: plannedBy(stage, timestamp) }),
  })

  const round = (value: number) => Number(value.toFixed(1))

  /** The samplings of one kind. `drawn` is for the chart, and also has points for breaks and for the forecast. */
  function series(
    stage: StageRecord,
    kind: SamplingRecord['kind'],
    end: number | null,
  ): { counted: Sent<Sampling>[]; drawn: Sent<Sampling>[] } {
    // Sampling values are running totals, so a valid one replaces the count instead of adding to
    // it. Invalid ones leave the counts alone but still appear in the series of their own kind.
    const counts = { good: 0, scraps: 0 }
    const measured: Sent<Sampling>[] = []
    for (const record of stage.samplings) {
      if (record.valid) counts[record.kind] = record.value
      const scrapsPercentage = counts.scraps ? round((100 * counts.scraps) / (counts.good + counts.scraps)) : 0
      if (record.kind === kind) measured.push({ ...sampling(stage, record), ...(kind === 'scraps' && { scrapsPercentage }) })
      // The percentage of scraps changes with every good piece too.
      else if (kind === 'scraps' && record.valid && measured.length) {
        // After 5 scraps and 95 good pieces the share is 5%. When the good pieces reach 195, this
        // adds a point that still has 5 scraps but a share of 2.5%. The null id marks it as a
        // point without a stored sampling. No such points are added before the first sampling of
        // scraps.
        measured.push({ ...sampling(stage, { ...record, kind, value: counts.scraps }), id: null, scrapsPercentage })
      }
    }
    // Points made up for the chart have no id and can't be edited, so they are left out here.
    const counted = measured.filter(({ id }) => id !== null)
    if (!counted.length) return { counted, drawn: counted }

    // Takes the last match, so it relies on the samplings being stored in order of time.
    const valueAt = (time: number) => measured.findLast(({ timestamp, valid }) => valid && timestamp <= time)
    // An extra point repeats the last valid value up to its time, or 0 before the first one.
    // `rest` comes last so that the forecast can replace that value.
    const mark = (timestamp: number, rest: Partial<Sent<Sampling>>): Sent<Sampling> => ({
      ...(valueAt(timestamp) ?? { lastModifiedValue: 0 }),
      id: null,
      stageId: stage.id,
      timestamp,
      source: 'OTHER',
      valid: true,
      ...(kind === 'good' && { expectedValue: plannedBy(stage, timestamp) }),
      ...rest,
    })
    // Each break gives a point at its start and one at its end. A break that is still open is
    // drawn up to the present.
    const pauses = stage.breaks.flatMap(({ startTime, endTime }) => [mark(startTime, { pauseStart: true }), mark(endTime ?? now(), {})])
    // The points are collected by origin, so they must be sorted by time for the chart. The sort
    // is stable: at equal times a measured point stays before a break, and a break before the
    // forecast.
    return { counted, drawn: [...measured, ...pauses, ...foreseen()].sort((one, other) => one.timestamp - other.timestamp) }

    /** The forecast: one point where all pieces will be made at the current speed, and one where the plan has them. */
    function foreseen() {
      const { expectedPiecesNumber: expected, targetSpeed } = stage
      // There is no forecast without a future end and an expected number. Good pieces are needed
      // as well, since the scraps below are divided by them.
      if (!end || end <= now() || !expected || !counts.good) return []
      // Assumes that scraps keep their present ratio to good pieces: 10 scraps at 200 good pieces,
      // with 1000 expected, gives 50.
      if (kind === 'scraps')
        return [mark(end, { projection: true, lastModifiedValue: Math.round((counts.scraps * expected) / counts.good) })]
      // The stage's own `expectedDuration` is blanked in a copy, so it has no part in this planned
      // end.
      const plannedEnd = completionPlannedFor({ ...stage, expectedDuration: null }, now())
      // Counts back from the planned end: with 1000 pieces at 10 a minute, 20 minutes before it
      // the plan has 800. After the planned end the result would exceed the expected number, hence
      // the cap.
      const plannedAt = (time: number) =>
        plannedEnd && Math.min(expected, Math.round(expected - ((plannedEnd - time) / minute) * targetSpeed!))
      const countEnd = mark(end, { projection: true, lastModifiedValue: expected, expectedValue: plannedAt(end) })
      // A planned end that has passed gets no point of its own. One still to come has a null
      // value, because only the plan is known there.
      if (!plannedEnd || plannedEnd <= now()) return [countEnd]
      return [countEnd, mark(plannedEnd, { projection: true, lastModifiedValue: null, expectedValue: expected })]
    }
  }

  // The fields taken out of `rest` are replaced below or withheld. `operators` is still in `rest`,
  // and setting it to undefined keeps it out of the JSON.
  function stage(record: StageRecord, order: number): Sent<StageInstance> {
    const { categoryId, ipcPropertyIds, samplings, itemIds, properties, ipcList, noteList, ...rest } = record
    // A stage whose category is gone is shown with the first one, so at least one category must
    // exist.
    const category = stageCategories.find(categoryId) ?? [...stageCategories][0]!
    const end = expectedEndOf(record, now())
    const [good, scraps] = [series(record, 'good', end), series(record, 'scraps', end)]
    // A timed stage without samplings shows null instead of 0 pieces, as does a stage that hasn't
    // started.
    const isCounted = record.type !== 'TEMPORAL' || samplings.length > 0
    return {
      ...rest,
      sequenceOrderNumber: order,
      operators: undefined,
      category: categoryView(category),
      categoryDescription: category.description,
      color: category.color,
      expectedEndTime: end,
      currentPiecesNumber: isCounted && record.startTime ? countOf(record, 'good') : null,
      currentScrapsNumber: isCounted && record.startTime ? countOf(record, 'scraps') : null,
      expectedCurrentPiecesNumber: record.startTime ? plannedBy(record, now()) : null,
      properties: filled(properties),
      ipcProperties: propertiesBy(ipcPropertyIds),
      ipcList: ipcList.map(entry => ({ ...entry, properties: filled(entry.properties) })),
      goodPiecesSamplings: good.drawn,
      scrapsSamplings: scraps.drawn,
      editableGoodPiecesSamplings: good.counted,
      editableScrapsSamplings: scraps.counted,
      noteList: noteList.map(note),
      items: itemIds.flatMap(id => items.find(id) ?? []).map(({ id, name, type }) => ({ id, name, type })),
    }
  }

  /** The expected end of a production: that of the current stage, plus the planned time of the stages after it. */
  function expectedEnd(run: ProductionRecord): number | null {
    const current = currentStageOf(run)
    const end = current && expectedEndOf(current, now())
    if (!current || !end) return null
    const [last, planned] = [run.stages.at(-1)!.plannedEndTime, current.plannedEndTime]
    // Moves the planned end of the last stage by the delay of the current one: planned for 13:30
    // but expected at 14:00, with the last stage planned until 16:00, gives 16:30. Without planned
    // times the end is known only if the current stage is the last.
    return last && planned ? end + last - planned : current === run.stages.at(-1) ? end : null
  }

  /** Whether the warehouse movements are booked; null while the production runs, or when there are none to book. */
  const movementsCompleted = ({ endTime, manufactured, skuId, rawMaterialsWarehouseId }: ProductionRecord) =>
    manufactured ? true : endTime && rawMaterialsWarehouseId && skus.find(skuId)?.materials?.length ? false : null

  /** The fields that productions on lines and parts of orders have in common. */
  function facts(run: ProductionRecord) {
    const { id, name, description, processOrder, theoreticalSpeed, conversionFactor, notes, endTime, plannedEndTime, archived } = run
    return {
      id,
      name,
      description,
      processOrder,
      theoreticalSpeed,
      conversionFactor,
      notes,
      endTime,
      plannedEndTime,
      archived,
      properties: filled(run.properties),
      rawMaterialsWarehouse: warehouseAt(run.rawMaterialsWarehouseId),
      manufacturedProductsWarehouse: warehouseAt(run.manufacturedProductsWarehouseId),
      expectedEndTime: endTime ? null : expectedEnd(run),
      now: now(),
      oee: oeeOf(run, now()),
      users: run.userIds.map(person),
      noteList: run.noteList.map(note),
    }
  }

  /** The ids of the requests about a stage or a production. */
  const requestIds = (own: RequestRecord[]) => ({
    requestIds: own.map(({ id }) => id),
    currentRequestId: own.findLast(({ currentStatus }) => currentStatus !== 'CLOSED')?.id ?? null,
  })

  /** A production on a line. */
  function instance(run: ProductionRecord, viewer: UserRecord, isShort = false): Sent<ProductionInstance> {
    const sku = skus.find(run.skuId)
    const current = currentStageOf(run)
    // The short form holds just the current stage, or none if there is no current one.
    const shown = isShort ? run.stages.filter(entry => entry === current) : run.stages
    // Numbers come from the full list, so the third stage keeps number 3 in the short form too.
    const stages = shown.map(entry => stage(entry, run.stages.indexOf(entry) + 1))
    return {
      ...facts(run),
      ...requestIds(requests.where(({ productionId }) => productionId === run.id)),
      startTime: run.startTime!,
      line: itemName(items.get(run.lineId)),
      stages,
      currentStage: stages.find(entry => entry.id === current?.id) ?? null,
      sku: sku ? skuViews(records, viewer)(sku) : null,
      productMovementsCompleted: movementsCompleted(run),
    }
  }

  // A light row for lists, without stages or samplings. The assertion on `startTime` expects
  // productions that have begun.
  const listed = (run: ProductionRecord): Sent<ListedProduction> => {
    const { id, name, startTime, endTime, plannedEndTime, processOrder, archived } = run
    return {
      id,
      name,
      startTime: startTime!,
      endTime,
      plannedEndTime,
      processOrder,
      archived,
      line: itemName(items.get(run.lineId)),
      skuCode: skus.find(run.skuId)?.code ?? null,
      currentStatus: endTime ? 'CONCLUDED' : 'ACTIVE',
      productMovementsCompleted: movementsCompleted(run),
    }
  }

  function line({ id, name }: ItemRecord, viewer: UserRecord, isShort = false): Sent<ProductionLine> {
    const own = productions.where(run => run.lineId === id)
    const running = own.find(run => !run.endTime)
    // Productions that ran here before being moved to another line no longer have this `lineId`,
    // but the line was busy until they left.
    const movedAway = productions
      .where(run => Boolean(run.earlierLines))
      .flatMap(({ earlierLines = [] }) => earlierLines)
      .filter(({ lineId }) => lineId === id)
    // `noWorkStartTime` is the latest end or departure: an end at 1000 and a departure at 1500
    // give 1500. The 0 in `Math.max` covers a line without any history, where the result becomes
    // null; without it the maximum would be -Infinity, which `|| null` lets through.
    return {
      id,
      name,
      now: now(),
      sensors: sensorsOf(id),
      currentProductionInstance: running ? instance(running, viewer, isShort) : null,
      noWorkStartTime: running
        ? null
        : Math.max(0, ...own.map(({ endTime }) => endTime ?? 0), ...movedAway.map(({ until }) => until)) || null,
    }
  }

  return {
    property,
    propertiesBy,
    warehouseAt,
    sensorsOf,
    filled,
    person,
    sampling,
    note,
    stage,
    facts,
    requestIds,
    instance,
    listed,
    line,
  }
}
