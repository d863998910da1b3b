import type { sensorTypes } from '@/core/constants'
import type { GroupVrkId, Id } from '@/core/ids'
import type { Item } from '../records'
import { normaliser } from '@/core/server/normalise'

export type HubId = Id<'sensor hub'>

/** A sensor of a hub. All "speeds" are intervals between samples in minutes. */
export interface Sensor {
  id: Id<'sensor'>
  name: string
  type: (typeof sensorTypes)[keyof typeof sensorTypes]
  active: boolean
  version?: string | null
  intAddress?: number | null
  hexAddress?: string | null
  /** Shortest possible interval. */
  minSamplingSpeed: number
  /** Position in the hub. */
  sequenceOrderNumber: number
  /** The assigned item. */
  item: (Pick<Item, 'id' | 'name'> & { samplingSpeed?: number | null }) | null
  /** The current interval. */
  currentSamplingSpeed?: number | null
  /** The interval set on a production line. */
  samplingSpeed?: number | null
}
export const normaliseSensor = normaliser<Sensor>({ name: '', item: null })

/** A device that sends the values of its sensors to the platform. */
export interface SensorHub extends LogState {
  id: HubId
  serial: string
  version: string
  active: boolean
  /** The group that owns the hub; `id` is `vrkId` in other records. */
  group: { id: GroupVrkId; name: string } | null
  /** Sent back unchanged. */
  topics: unknown[]
  sensors: Sensor[]
}
export const normaliseHub = normaliser<SensorHub>(
  { serial: '', version: '', logLevel: '', group: null, topics: [], sensors: [] },
  { sensors: normaliseSensor },
)

export interface LogState {
  activeLog: boolean
  logLevel: string
}

export interface HubLogEntry {
  creationTime: number
  level: string
  text: string
}
