import { parentPort, workerData } from 'node:worker_threads'
import { momentCells, type SheetFormat, spreadsheet } from '../printouts/spreadsheet.ts'
import type { FedValueRecord, SensorPropertyRecord } from '../records.ts'
import type { Span } from './simulatedValues.ts'
import { firstOf, storedValues } from './storedValues.ts'

/** Input of the thread: which values to export, and how. */
export interface ValuesExport {
  properties: SensorPropertyRecord[]
  fedValues: FedValueRecord[]
  span: Span
  /** The time up to which there are values, by the plant's clock. */
  reached: number
  /** The maximum number of values; the newest are exported. */
  most: number
  format: SheetFormat
  timeZone: string
}

/** A worker thread that writes sensor values to a spreadsheet, since a day of values takes seconds and would block the server. */
const { properties, fedValues, span, reached, most, format, timeZone } = workerData as ValuesExport
const momentCell = momentCells(timeZone)
const stored = storedValues({ fedValues: { where: test => fedValues.filter(test) } }, () => reached)
parentPort!.postMessage(
  spreadsheet('sensor_data_log', format, [
    ['Time', 'Property', 'Type', 'Value', 'Valid'],
    ...firstOf(most, stored.newestFirst(properties, span)).map(({ property, time, value, reliable }) => [
      momentCell(time),
      property.name,
      property.type,
      typeof value === 'boolean' ? String(value) : value,
      reliable ? 'yes' : 'no',
    ]),
  ]),
)
