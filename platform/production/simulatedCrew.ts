import { isMissing } from '../../app/modules/prd/shared/properties/requiredProperties.ts'
import { type ProductionLifeCycle, propertiesDue } from './productionLifeCycle.ts'
import { currentStageOf, workedBy } from './productionFigures.ts'
import type { ItemRecord, ProductionRecord, PropertyRecord, Records, StageRecord } from '../records.ts'
import { minute } from '../core/times.ts'

/** The pause between two productions, the working time between two breaks, the length of a break, and the time to check a finished stage. */
export const crewTimes = { idle: 12 * minute, shift: 95 * minute, rest: 10 * minute, look: 3 * minute }

/** The lines with simulated workers. On the others productions wait for the user, and one line has none running. */
const linesWithCrew = ['Milling line', 'Powder coating']

/** Fills required properties that have no value yet. */
export function fill(properties: PropertyRecord[], isNone: (value: string | number | null) => boolean = isMissing) {
  for (const { required, valueType, enumValues, values } of properties) {
    if (required)
      for (const entry of values) if (isNone(entry.value)) entry.value = valueType === 'NUMERIC' ? 25 : (enumValues[0]?.value ?? 'OK')
  }
}

/** Simulated workers for the lines of the demonstration: they take breaks, advance finished stages, and start the next production after the last. */
export function simulatedCrew({ items, productions, templates }: Records, lifeCycle: ProductionLifeCycle, now: () => number) {
  /** The productions that they work on: those that run at the start, and those that they start themselves, but none of the users'. */
  const own = new Set(productions.where(({ endTime }) => endTime === null))

  function startNext(line: ItemRecord, last?: ProductionRecord) {
    if (last?.endTime && now() - last.endTime < crewTimes.idle) return
    const usable = templates.where(({ itemId, visibilityStatus }) => itemId === line.id && visibilityStatus === 'INSTANTIABLE')
    const template = usable[(usable.findIndex(({ id }) => id === last?.templateId) + 1) % usable.length]
    if (!template) return
    const run = lifeCycle.create(template, line.id, { skuId: last?.skuId ?? null, userIds: last?.userIds ?? [] })
    own.add(run)
    lifeCycle.start(run)
  }

  const isDone = (stage: StageRecord) =>
    stage.type === 'TEMPORAL'
      ? workedBy(stage, now()) >= (stage.expectedDuration ?? 0)
      : stage.completionTimestamp !== null && now() - stage.completionTimestamp >= crewTimes.look

  function workOn(run: ProductionRecord, stage: StageRecord) {
    const pause = stage.breaks.at(-1)
    if (stage.status === 'PAUSED') return now() - pause!.startTime >= crewTimes.rest ? lifeCycle.resume(stage) : undefined
    if (isDone(stage)) {
      fill(propertiesDue(run, stage))
      return lifeCycle.advance(run, stage)
    }
    if (now() - (pause?.endTime ?? stage.startTime!) >= crewTimes.shift) lifeCycle.pause(stage)
  }

  return function work() {
    for (const line of items.where(({ type, name }) => type === 'LINE' && linesWithCrew.includes(name))) {
      const runs = productions.where(({ lineId }) => lineId === line.id)
      const run = runs.find(({ endTime }) => endTime === null)
      if (!run) startNext(line, runs.toSorted((one, other) => (one.endTime ?? 0) - (other.endTime ?? 0)).at(-1))
      else if (own.has(run)) workOn(run, currentStageOf(run)!)
    }
  }
}
