import type { Value } from '../../app/modules/tel/records.ts'
import type { ValueSimulation, FedValueRecord, Records, SensorPropertyRecord } from '../records.ts'
import { estimateCount, type Span, type StoredTime, timesOf, valueAt } from './simulatedValues.ts'

export interface StoredValue extends StoredTime {
  property: SensorPropertyRecord
  /** Computed when it is read. */
  readonly value: Value
}

class MeasuredValue implements StoredValue {
  readonly #simulation: ValueSimulation
  readonly property: SensorPropertyRecord
  readonly time: number
  readonly reliable: boolean
  constructor(property: SensorPropertyRecord, simulation: ValueSimulation, { time, reliable }: StoredTime) {
    this.#simulation = simulation
    this.property = property
    this.time = time
    this.reliable = reliable
  }

  get value() {
    return valueAt(this.property, this.#simulation, this.time)
  }
}

function* measured(property: SensorPropertyRecord, span: Span, step?: number): Generator<StoredValue> {
  const { simulation } = property
  if (!simulation) return
  for (const stored of timesOf(property, simulation, span, step)) yield new MeasuredValue(property, simulation, stored)
}

const isIn =
  ({ since, until, reliable }: Span) =>
  (value: FedValueRecord) =>
    value.timestamp >= since && value.timestamp < until && (reliable === null || value.reliable === reliable)

/** Merges several sequences of values, each sorted with the newest first, into one. */
function* merged(rows: Generator<StoredValue>[]): Generator<StoredValue> {
  const open = rows.map(row => ({ row, head: row.next().value as StoredValue | undefined })).filter(({ head }) => head)
  while (open.length) {
    let newest = open[0]!
    for (const other of open) if (other.head!.time > newest.head!.time) newest = other
    yield newest.head!
    newest.head = newest.row.next().value as StoredValue | undefined
    if (!newest.head) open.splice(open.indexOf(newest), 1)
  }
}

/** The values of sensors: simulated ones up to now, and those posted to the sensor feed, which may even be in the future. */
export function storedValues({ fedValues }: { fedValues: Pick<Records['fedValues'], 'where'> }, now: () => number) {
  const measuredIn = ({ simulation }: SensorPropertyRecord, span: Span): Span => ({
    ...span,
    since: Math.max(span.since, simulation?.from ?? 0),
    until: Math.min(span.until, now()),
  })

  function* fed(property: SensorPropertyRecord, span: Span): Generator<StoredValue> {
    const rows = fedValues.where(({ propertyId }) => propertyId === property.id).filter(isIn(span))
    for (const { timestamp: time, value, reliable } of rows.sort((one, other) => other.timestamp - one.timestamp))
      yield { property, time, value, reliable }
  }

  return {
    measuredIn,
    /** All values in a span, the newest first; with `step` only one in so many of the simulated ones. */
    newestFirst: (properties: SensorPropertyRecord[], span: Span, step?: number) =>
      merged(properties.flatMap(property => [fed(property, span), measured(property, measuredIn(property, span), step)])),
    /** Estimates the number of simulated values in a span. */
    count: (property: SensorPropertyRecord, span: Span) =>
      property.simulation ? estimateCount(property, property.simulation, measuredIn(property, span)) : 0,
  }
}
export type StoredValues = ReturnType<typeof storedValues>

export function firstOf<Value>(count: number, values: Iterable<Value>) {
  const first: Value[] = []
  for (const value of values) if (first.push(value) === count) break
  return first
}
