import type { sensorTypes } from '@/core/constants'
import type { GroupVrkId, Id } from '@/core/ids'
import type { Item } from '../records'
import { normaliser } from '@/core/server/normalise'

export type HubId = Id<'sensor hub'>

/** What a hub measures with. All speeds are whole minutes from one sample to the next. */
export interface Sensor {
  id: Id<'sensor'>
  name: string
  type: (typeof sensorTypes)[keyof typeof sensorTypes]
  active: boolean
  version?: string | null
  intAddress?: number | null
  hexAddress?: string | null
  /** It can't be faster. */
  minSamplingSpeed: number
  /** Its place in the hub. */
  sequenceOrderNumber: number
  /** What it is bound to. */
  item: (Pick<Item, 'id' | 'name'> & { samplingSpeed?: number | null }) | null
  /** The speed in force. */
  currentSamplingSpeed?: number | null
  /** As a production line shows and edits it. */
  samplingSpeed?: number | null
}
export const normaliseSensor = normaliser<Sensor>({ name: '', item: null })

/** A device in the plant that sends on what its sensors measure. */
export interface SensorHub extends LogState {
  id: HubId
  serial: string
  version: string
  active: boolean
  /** The tenant; its `id` holds what other records call `vrkId`. */
  group: { id: GroupVrkId; name: string } | null
  /** Only handed on. */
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
