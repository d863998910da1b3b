import type { productionCopies } from '../production/productionCopies.ts'
import { samplingIdIn } from '../production/productionCopies.ts'
import { plannedFor } from '../production/productionFigures.ts'
import type { PropertyRecord, SamplingRecord, StageRecord } from '../records.ts'
import { hour, minute } from '../core/times.ts'
import type { randomNumbers } from './randomNumbers.ts'

/** The samplings of a piece counter from the start of a stage to a time, at constant speed. */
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

/** Makes the samplings of a stage a lazy property, since creating them all for half a year would slow down the start. */
function countWhenAsked(stage: StageRecord, until: number, total: number, scraps: number) {
  let counted: SamplingRecord[] | undefined
  Object.defineProperty(stage, 'samplings', {
    enumerable: true,
    get: () => counted ??= countsOf(stage, until, total, scraps),
    set: (samplings: SamplingRecord[]) => counted = samplings,
  })
}

/** Values of text properties, which vary from one to the next. */
const texts: Record<string, (turn: number) => string> = {
  'Batch of material': turn => `L-${24_000 + turn * 7 % 900}`,
  'Customer order': turn => `ORD ${45_000 + turn * 13 % 4000}`,
  'Delivery address': turn => ['Gate 2, ground floor', 'Waterworks, hall B', 'Goods entrance, 8 to 12'][turn % 3]!,
  'Drawing': turn => `MV-${1200 + turn * 11 % 700} rev. ${'ABC'[turn % 3]}`,
  'Inspector': turn => ['F. Novello', 'H. Oberleitner'][turn % 2]!,
  'Remarks': turn => ['None', 'Label in Italian', 'Left side repainted'][turn % 3]!,
  'Serial number': turn => `MV-P40-${String(turn % 1000).padStart(3, '0')}`,
}
const measures: Record<string, number> = { 'Test pressure': 16, 'Vibration': 1.8, 'Tightening torque': 48, 'Coating thickness': 82, 'Surface roughness': 0.8, 'Leak rate': 0.4 }

/** Creates the data of past stages: their times, property values and piece counts. */
export function pastWork({ below, copies }: Pick<ReturnType<typeof randomNumbers>, 'below'> & Pick<ReturnType<typeof productionCopies>, 'copies'>) {
  let turn = 0
  function valueOf({ name, valueType, enumValues }: PropertyRecord) {
    if (valueType === 'ENUM') return enumValues[0]!.value
    if (valueType !== 'NUMERIC') return texts[name]?.(++turn) ?? 'OK'
    const deviation = (below(60) - 30) / 1000
    return Number((measures[name] ? measures[name] * (1 + deviation) : 25 + deviation).toFixed(3))
  }
  function fill(properties: PropertyRecord[]) {
    for (const property of properties) property.values = property.values.map(() => ({ value: valueOf(property) }))
  }

  /** The in-process controls (IPC) that have been reached. */
  const controlsOf = ({ ipcPropertyIds }: StageRecord, reached: number) =>
    Array.from({ length: reached }, (_, index) => ({ number: index + 1, properties: copies(ipcPropertyIds) }))

  /** Completes a stage, a little earlier or later than planned. Returns the time of its end. */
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
