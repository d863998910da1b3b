import type { PropertyType, TelMap, Threshold, Value } from '../../app/modules/tel/records.ts'
import type { Sent } from '../records.ts'

/** The parameters from which the values of a sensor are simulated. Values aren't stored, but computed when they are read. */
export interface ValueSimulation {
  /** Milliseconds between two values, on average. */
  period: number
  /** The time of the first value, and the end of the values, if there is one. */
  from: number
  until?: number
  /** Without gaps and unreliable values. */
  isSteady?: boolean
  /** A fault: the values rise to this level, and fall back at the end. */
  surge?: { level: number; from: number; until: number }
  kind:
    /** A number that goes from `rest` to `work` as the machine warms up, varies by `noise`, and is sometimes too high. */
    | { name: 'level'; rest: number; work: number; noise: number; digits: number }
    /** One of the values, chosen at random every few minutes, mostly the first. */
    | { name: 'state'; values: Value[]; minutes: number }
}

export interface SensorPropertyRecord {
  id: number
  itemId: number
  name: string
  type: PropertyType
  thresholds: Threshold[]
  /** Null for a sensor that has only values from the sensor feed. */
  simulation: ValueSimulation | null
}

/** A value that was posted to the sensor feed (`services/sensorFeed.ts`). */
export interface FedValueRecord {
  id: number
  propertyId: number
  value: Value
  timestamp: number
  reliable: boolean
}

/** A user's favourite property. */
export interface FavoritePropertyRecord {
  id: number
  userId: number
  propertyId: number
}

export interface TelMapRecord extends Omit<Sent<TelMap>, 'id' | 'json'> {
  id: number
  groupId: number
  /** The program's data, stored as it was sent. */
  json: unknown
}
