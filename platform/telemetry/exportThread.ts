import { parentPort, workerData } from 'node:worker_threads'
import { momentCells, type SheetFormat, spreadsheet } from '../printouts/spreadsheet.ts'
import type { FedValueRecord, SensorPropertyRecord } from '../records.ts'
import type { Span } from './simulatedValues.ts'
import { firstOf, storedValues } from './storedValues.ts'

/** The values of some properties, to be written to a file. */
export interface ValuesExport {
  properties: SensorPropertyRecord[]
  fedValues: FedValueRecord[]
  span: Span
  /** Up to when the machines have reported. */
  reached: number
  /** No more than the newest so many. */
  most: number
  format: SheetFormat
  timeZone: string
}

/** Runs in a thread of its own: the values of a day take seconds to write, and nobody else should wait for that. */
const { properties, fedValues, span, reached, most, format, timeZone } = workerData as ValuesExport
const momentCell = momentCells(timeZone)
const stored = storedValues({ fedValues: { where: test => fedValues.filter(test) } }, () => reached)
parentPort!.postMessage(spreadsheet('sensor_data_log', format, [
  ['Time', 'Property', 'Type', 'Value', 'Valid'],
  ...firstOf(most, stored.newestFirst(properties, span)).map(({ property, time, value, reliable }) =>
    [momentCell(time), property.name, property.type, typeof value === 'boolean' ? String(value) : value, reliable ? 'yes' : 'no']),
]))
