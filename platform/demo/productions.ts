import { type Collection, collection } from '../core/collection.ts'
import { planOf, productionCopies } from '../production/productionCopies.ts'
import { plannedFor } from '../production/productionFigures.ts'
import type { ItemRecord, ProductionRecord, RequestRecord, SkuRecord, StageCategoryRecord, UserRecord } from '../records.ts'
import { randomNumbers } from './randomNumbers.ts'
import { mainGroupId } from './groups.ts'
import { countsOf, pastWork } from './pastWork.ts'
import type { Templates } from './templates.ts'
import { day, hour, minute } from '../core/times.ts'

interface Known extends Templates {
  items: Collection<ItemRecord>
  requests: Collection<RequestRecord>
  skus: Collection<SkuRecord>
  stageCategories: Collection<StageCategoryRecord>
  users: Collection<UserRecord>
}

/** The SKUs that a template produces, if any. Templates that aren't listed produce any SKU of their line. */
const resultsOf: Record<string, string[]> = {
  'Impeller 40 mm': ['IMP-040'], 'Shaft 25 mm': ['SH-01', 'SH-02'], 'Steam valve': ['V12-STEAM', 'V25-STEAM'], 'Powder coating': ['PAINT-RAL5001'], 'Housing, milled': [], 'Dosing pump': [],
}

/** Creates productions on the lines: half a year of ended ones, and those that are running. */
export function createProductions(known: Known) {
  const { items, requests, skus, templates, users } = known
  const { below, oneOf, restart } = randomNumbers()
  const { copies, stagesOf } = productionCopies(known)
  const { fill, controlsOf, conclude } = pastWork({ below, copies })
  const now = Date.now()
  const lineNamed = (name: string) => items.first(item => item.groupId === mainGroupId && item.name === name)!
  const workersOn = ({ parentId }: ItemRecord) => users.where(user => items.get(parentId).associations.some(({ userId }) => userId === user.id)).map(({ id }) => id)

  const productions = collection<ProductionRecord>(72_001, id => ({
    groupId: mainGroupId, lineId: null, orderId: null, templateId: null, name: '', description: null, processOrder: `PO-${id}`, skuId: null, theoreticalSpeed: null, conversionFactor: 1,
    notes: null, properties: [], rawMaterialsWarehouseId: null, manufacturedProductsWarehouseId: null, instantiated: true, startTime: null, endTime: null, plannedEndTime: null,
    archived: false, manufactured: false, userIds: [], noteList: [], stages: [],
  }))

  /** Creates a production that has just started. */
  function begin(line: ItemRecord, templateName: string, startTime: number) {
    const template = templates.first(({ name }) => name === templateName)!
    const made = skus.where(({ active, code, lines }) => active && lines.some(({ lineId }) => lineId === line.id) && (resultsOf[templateName]?.includes(code) ?? true))
    const run = productions.add({
      ...planOf(template), startTime, lineId: line.id, properties: copies(template.propertyIds), skuId: made.length ? oneOf(made).id : null,
      userIds: workersOn(line).slice(0, 3), noteList: [],
    })
    run.stages = stagesOf(template, run)
    let planned = startTime
    for (const stage of run.stages) stage.plannedEndTime = planned += plannedFor(stage) ?? hour
    run.plannedEndTime = planned
    return run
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
      let time = run.startTime!
      for (const stage of run.stages) time = conclude(stage, time)
      fill(run.properties)
      // Some productions of the last days still have no warehouse movements.
      Object.assign(run, { endTime: time, archived: start < now - 30 * day, manufactured: start < now - 4 * day || below(3) > 0 })
    }
  }

  /** Creates a running production, in the stage `current` for some hours. */
  function runNow(name: string, templateName: string, current: number, hours: number, made = 0) {
    const run = begin(lineNamed(name), templateName, now - (hours + 1) * hour)
    const since = now - hours * hour
    const done = run.stages.slice(0, current)
    let time = run.startTime!
    for (const stage of done) stage.endTime = time = Math.min(conclude(stage, time), since)
    done.at(-1)!.endTime = since
    const stage = run.stages[current]!
    Object.assign(stage, { status: 'ACTIVE', startTime: since })
    if (made) {
      stage.samplings = countsOf(stage, now, made, Math.round(made / 60))
      stage.ipcList = controlsOf(stage, Math.floor(made / stage.expectedPiecesNumber! * ((stage.ipcOccurrences ?? 0) + 1)))
    }
    return { run, stage }
  }
  // Restarts the random numbers, so that the running productions don't depend on the number of past working days.
  restart()
  runNow('Turning line 1', 'Impeller 40 mm', 1, 4, 640)
  const { stage: waiting } = runNow('Turning line 2', 'Shaft 25 mm', 1, 3, 190)
  Object.assign(waiting, { status: 'PAUSED', breaks: [{ startTime: now - 12 * minute, endTime: null }] })
  runNow('Milling line', 'Housing, milled', 1, 2, 104)
  runNow('Pump assembly', 'Process pump, complete', 2, 0.3)

  for (const request of requests.where(({ kind }) => kind === 'production')) {
    const run = productions.first(({ lineId, startTime, endTime }) => lineId === request.itemId && startTime! <= request.openingTime && (endTime ?? now) >= request.openingTime)
    request.productionId = run?.id ?? null
  }
  return { productions }
}
