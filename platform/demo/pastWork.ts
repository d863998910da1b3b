import type { productionCopies } from '../productionCopies.ts'
import { samplingIdIn } from '../productionCopies.ts'
import { plannedFor } from '../productionFigures.ts'
import type { PropertyRecord, SamplingRecord, StageRecord } from '../records.ts'
import { hour, minute } from '../times.ts'
import type { startChances } from './chances.ts'

/** What a sensor has counted between two moments, at an even pace. */
export function countsOf(stage: StageRecord, until: number, total: number, scraps: number): SamplingRecord[] {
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

/** Makes up what was done on stages: their times, values and pieces. */
export function pastWork({ below, copies }: Pick<ReturnType<typeof startChances>, 'below'> & Pick<ReturnType<typeof productionCopies>, 'copies'>) {
  function fill(properties: PropertyRecord[]) {
    for (const property of properties) {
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
    fill([...stage.properties, ...stage.ipcList.flatMap(entry => entry.properties)])
    const { expectedPiecesNumber: expected } = stage
    if (!expected) return endTime
    const pause = startTime + (endTime - startTime) / 2
    stage.breaks = [{ startTime: pause, endTime: pause + 10 * minute }]
    Object.assign(stage, { completionTimestamp: endTime - minute, expectedCompletionTimestamp: stage.plannedEndTime })
    countWhenAsked(stage, endTime, expected + below(5), Math.round(expected * below(5) / 100))
    return endTime
  }

  return { fill, controlsOf, conclude }
}
