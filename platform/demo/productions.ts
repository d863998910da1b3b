import { type Collection, collection } from '../collection.ts'
import { planOf, productionCopies, samplingIdIn } from '../productionCopies.ts'
import { plannedFor } from '../productionFigures.ts'
import type { ItemRecord, ProductionRecord, RequestRecord, SamplingRecord, SkuRecord, StageCategoryRecord, StageRecord, UserRecord } from '../records.ts'
import { startChances } from './chances.ts'
import { mainGroupId } from './groups.ts'
import type { Templates } from './templates.ts'
import { day, hour, minute } from '../times.ts'

interface Known extends Templates {
  items: Collection<ItemRecord>
  requests: Collection<RequestRecord>
  skus: Collection<SkuRecord>
  stageCategories: Collection<StageCategoryRecord>
  users: Collection<UserRecord>
}

/** What a sensor has counted between two moments, at an even pace. */
function countsOf(stage: StageRecord, until: number, total: number, scraps: number): SamplingRecord[] {
  const step = Math.max(5 * minute, (until - stage.startTime!) / 60)
  const counted: SamplingRecord[] = []
  const add = (kind: SamplingRecord['kind'], timestamp: number, value: number) =>
    counted.push({ id: samplingIdIn({ id: stage.id, samplings: counted.slice(-1) }), kind, timestamp, value, source: 'SENSOR', valid: true })
  for (let time = stage.startTime! + step; time <= until; time += step) {
    const share = (time - stage.startTime!) / (until - stage.startTime!)
    add('good', time, Math.round(total * share))
    add('scraps', time, Math.round(scraps * share))
  }
  return counted
}

/** Makes the counts of a stage when somebody looks at them: there are half a year of them. */
function countWhenAsked(stage: StageRecord, until: number, total: number, scraps: number) {
  let counted: SamplingRecord[] | undefined
  Object.defineProperty(stage, 'samplings', {
    enumerable: true,
    get: () => counted ??= countsOf(stage, until, total, scraps),
    set: (samplings: SamplingRecord[]) => counted = samplings,
  })
}

/** What runs on the lines now, and what has run on them since last summer. */
export function createProductions(known: Known) {
  const { items, requests, skus, templates, users } = known
  const { below, oneOf } = startChances()
  const { copies, stagesOf } = productionCopies(known)
  const now = Date.now()
  const lineNamed = (name: string) => items.first(item => item.groupId === mainGroupId && item.name === name)!
  const crewOf = ({ parentId }: ItemRecord) => users.where(user => items.get(parentId).associations.some(({ userId }) => userId === user.id)).map(({ id }) => id)

  const productions = collection<ProductionRecord>(72_001, id => ({
    groupId: mainGroupId, lineId: 0, templateId: null, name: '', description: null, processOrder: `PO-${id}`, skuId: null, theoreticalSpeed: null, conversionFactor: 1,
    notes: null, properties: [], rawMaterialsWarehouseId: null, manufacturedProductsWarehouseId: null, startTime: now, endTime: null, plannedEndTime: null,
    archived: false, manufactured: false, userIds: [], noteList: [], stages: [],
  }))

  /** A production as it stood when it started. */
  function begin(line: ItemRecord, templateName: string, startTime: number) {
    const template = templates.first(({ name }) => name === templateName)!
    const made = skus.where(({ active, lines }) => active && lines.some(({ lineId }) => lineId === line.id))
    const run = productions.add({
      ...planOf(template), startTime, lineId: line.id, properties: copies(template.propertyIds), skuId: made.length ? oneOf(made).id : null,
      userIds: crewOf(line).slice(0, 3), noteList: [],
    })
    run.stages = stagesOf(template, run)
    let planned = startTime
    for (const stage of run.stages) stage.plannedEndTime = planned += plannedFor(stage) ?? hour
    run.plannedEndTime = planned
    return run
  }

  function fill(stage: StageRecord) {
    for (const property of [...stage.properties, ...stage.ipcList.flatMap(entry => entry.properties)]) {
      property.values = property.values.map(() => ({
        value: property.valueType === 'NUMERIC' ? Number((25 + (below(60) - 30) / 1000).toFixed(3)) : property.valueType === 'ENUM' ? property.enumValues[0]!.value : 'OK',
      }))
    }
  }

  /** What was recorded at the checkpoints that were reached. */
  const controlsOf = ({ ipcPropertyIds }: StageRecord, reached: number) =>
    Array.from({ length: reached }, (_, index) => ({ number: index + 1, properties: copies(ipcPropertyIds) }))

  /** Takes a stage to its end, a little sooner or later than planned. */
  function conclude(stage: StageRecord, startTime: number) {
    const endTime = startTime + Math.round((plannedFor(stage) ?? hour) * (88 + below(26)) / 100 / minute) * minute
    Object.assign(stage, { status: 'CONCLUDED', startTime, endTime })
    stage.ipcList = controlsOf(stage, stage.ipcOccurrences ?? 0)
    fill(stage)
    const { expectedPiecesNumber: expected } = stage
    if (!expected) return endTime
    const pause = startTime + (endTime - startTime) / 2
    stage.breaks = [{ startTime: pause, endTime: pause + 10 * minute }]
    Object.assign(stage, { completionTimestamp: endTime - minute, expectedCompletionTimestamp: stage.plannedEndTime })
    countWhenAsked(stage, endTime, expected + below(5), Math.round(expected * below(5) / 100))
    return endTime
  }

  const lines: Record<string, string[]> = {
    'Turning line 1': ['Impeller 40 mm', 'Any turned part'], 'Turning line 2': ['Shaft 25 mm', 'Any turned part'], 'Milling line': ['Housing, milled'],
    'Pump assembly': ['Dosing pump'], 'Valve assembly': ['Steam valve'], 'Powder coating': ['Powder coating'],
  }
  for (let start = now - 182 * day; start < now - day; start += day) {
    if ([0, 6].includes(new Date(start).getDay())) continue
    for (const [name, recipes] of Object.entries(lines)) {
      if (!below(5)) continue
      const run = begin(lineNamed(name), oneOf(recipes), new Date(start).setHours(6, below(50)))
      let time = run.startTime
      for (const stage of run.stages) time = conclude(stage, time)
      fill({ ...run.stages[0]!, properties: run.properties, ipcList: [] })
      // The last days still wait for some of their movements.
      Object.assign(run, { endTime: time, archived: start < now - 30 * day, manufactured: start < now - 4 * day || below(3) > 0 })
    }
  }

  /** A production that runs now, in the given stage since some hours. */
  function runNow(name: string, templateName: string, current: number, hours: number, made = 0) {
    const run = begin(lineNamed(name), templateName, now - (hours + 1) * hour)
    let time = run.startTime
    for (const stage of run.stages.slice(0, current)) time = Math.min(conclude(stage, time), now - hours * hour)
    for (const stage of run.stages.slice(0, current)) stage.endTime = Math.min(stage.endTime!, time)
    const stage = run.stages[current]!
    Object.assign(stage, { status: 'ACTIVE', startTime: time })
    if (made) {
      stage.samplings = countsOf(stage, now, made, Math.round(made / 60))
      stage.ipcList = controlsOf(stage, Math.floor(made / stage.expectedPiecesNumber! * ((stage.ipcOccurrences ?? 0) + 1)))
    }
    return { run, stage }
  }
  runNow('Turning line 1', 'Impeller 40 mm', 1, 4, 640)
  const { stage: waiting } = runNow('Turning line 2', 'Shaft 25 mm', 1, 3, 190)
  Object.assign(waiting, { status: 'PAUSED', breaks: [{ startTime: now - 12 * minute, endTime: null }] })
  runNow('Milling line', 'Housing, milled', 1, 2, 104)
  runNow('Pump assembly', 'Process pump, complete', 2, 0.3)

  for (const request of requests.where(({ kind }) => kind === 'production')) {
    const run = productions.first(({ lineId, startTime, endTime }) => lineId === request.itemId && startTime <= request.openingTime && (endTime ?? now) >= request.openingTime)
    request.productionId = run?.id ?? null
  }
  return { productions }
}
