import type { HubLogEntry, LogState, Sensor } from '../../app/items/hubs/records.ts'
import type { ProductionSensorType } from '../../app/modules/prd/records.ts'
import type { Sent } from '../records.ts'

export interface HubRecord extends LogState {
  id: number
  groupId: number | null
  serial: string
  version: string
  active: boolean
  /** Whether the hub is connected; otherwise it writes no log. */
  online: boolean
  topics: string[]
  /** The latest line comes last. */
  log: HubLogEntry[]
  /** The number of sensor readings so far. */
  steps: number
}

export interface SensorRecord extends Required<Omit<Sent<Sensor>, 'id' | 'item' | 'samplingSpeed'>> {
  id: number
  hubId: number
  itemId: number | null
  /** What it counts on its production line. */
  productionSensorType: ProductionSensorType | null
}
