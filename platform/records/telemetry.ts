import type { PropertyType, TelMap, Threshold, Value } from '../../app/modules/tel/records.ts'
import type { Sent } from '../records.ts'

/** How the values of a sensor come about; they are worked out when somebody looks at them. */
export interface ValueSimulation {
  /** Milliseconds between two values, on average. */
  period: number
  /** The first and the end of its values; it has none before and after. */
  from: number
  until?: number
  /** Neither fails nor falls silent. */
  isSteady?: boolean
  /** Draws near a level that it doesn't reach by itself, and in the end goes back again. */
  surge?: { level: number, from: number, until: number }
  /** How it behaves. */
  kind:
    /** Warms up with its machine from `rest` to `work`, wanders about by `noise`, and now and then goes too far. */
    | { name: 'level', rest: number, work: number, noise: number, digits: number }
    /** One of these for some minutes, the first of them mostly. */
    | { name: 'state', values: Value[], minutes: number }
}

export interface SensorPropertyRecord {
  id: number
  itemId: number
  name: string
  type: PropertyType
  thresholds: Threshold[]
  /** Without one it has only the values that are fed to it. */
  simulation: ValueSimulation | null
}

/** A value that didn't come about by itself. */
export interface FedValueRecord {
  id: number
  propertyId: number
  value: Value
  timestamp: number
  reliable: boolean
}

/** Of one user. */
export interface FavoritePropertyRecord {
  id: number
  userId: number
  propertyId: number
}

export interface TelMapRecord extends Omit<Sent<TelMap>, 'id' | 'json'> {
  id: number
  groupId: number
  /** Kept as it was sent. */
  json: unknown
}
