/*
 * Creates the hubs with their sensors and gives each hub a log of two days. A hub is added first
 * because its sensors need its id, and the history comes last because each of its steps takes the
 * hub and its sensors.
 */
import { sensorTypes } from '../../app/core/constants.ts'
import { type Collection, collection } from '../core/collection.ts'
import { logNextStep, writeLog } from '../items/hubLog.ts'
import type { HubRecord, ItemRecord, SensorRecord } from '../records.ts'
import { mainGroupId } from './groups.ts'
import { minute } from '../core/times.ts'

interface Hub extends Partial<HubRecord> {
  /** The sensors, each with the item that it is assigned to, if any. */
  sensors?: [name: string, place?: string, changes?: Partial<SensorRecord>][]
}

const good = { productionSensorType: 'GOOD_PIECES_COUNTER', currentSamplingSpeed: 1 } as const
const scraps = { productionSensorType: 'SCRAPS_COUNTER', currentSamplingSpeed: 1 } as const

/**
 * Hubs with `groupId: null` belong to no group. The last entry adds eight of them, numbered
 * HB-2402-0001 to HB-2402-0008. Where a preset is spread, later values replace it: the sensor at
 * Pump assembly samples at 15, not at 1.
 */
const hubData: Hub[] = [
  { serial: 'HB-2204-0117', sensors: [['Infeed', 'Turning line 1'], ['Outfeed', 'Turning line 1', good], ['Rejects', 'Turning line 1', { ...scraps, active: false }]] },
  { serial: 'HB-2204-0118', sensors: [['Infeed', 'Turning line 2', { currentSamplingSpeed: 10 }], ['Outfeed', 'Turning line 2', good], ['Spare']] },
  { serial: 'HB-2204-0121', logLevel: 'INFO', sensors: [['Pallets in', 'Milling line', good], ['Pallets out'], ['Chute', 'Milling line', scraps]] },
  { serial: 'HB-2301-0009', version: '2.1', online: false, sensors: [['Pumps done', 'Pump assembly', { ...good, minSamplingSpeed: 5, currentSamplingSpeed: 15 }]] },
  { serial: 'HB-2301-0010', version: '2.1', activeLog: false, sensors: [['Valves done', 'Valve assembly', good]] },
  { serial: 'HB-1907-0003', version: '1.0', active: false, logLevel: 'WARN', sensors: [['Hooks in', undefined, { active: false }], ['Hooks out']] },
  { serial: 'HB-2301-0011', version: '2.1' },
  { serial: 'HB-2204-0130', groupId: 41, sensors: [['Moulds'], ['Castings']] },
  { serial: 'HB-2204-0131', groupId: 42, sensors: [['Boxes']] },
  { serial: 'HB-2301-0020', groupId: null, version: '2.1', sensors: [['Port 1'], ['Port 2'], ['Port 3'], ['Port 4']] },
  ...Array.from({ length: 8 }, (_, index) => ({ serial: `HB-2402-${String(index + 1).padStart(4, '0')}`, version: '2.2', groupId: null, active: false, activeLog: false })),
]

/** Writes the log of the last two days, up to now or to the time when the connection was lost. */
function writeHistory(hub: HubRecord, sensors: SensorRecord[]) {
  // For a hub that is offline the whole period moves back by 200 minutes, so it too gets 288 steps
  // (2880 / 10), and the error at `end` comes after the last of them.
  const end = Date.now() - (hub.online ? 0 : 200 * minute)
  for (let time = end - 2880 * minute; time < end; time += 10 * minute) logNextStep(hub, sensors, time)
  if (!hub.online) writeLog(hub, end, 'ERROR', 'Connection to the platform lost')
}

export function createHubs({ items }: { items: Collection<ItemRecord> }) {
  // Finds items of the main group only. A name that matches none gives null, so a misspelt place
  // leaves the sensor unassigned without any error.
  const idOf = (name?: string) => items.first(item => item.groupId === mainGroupId && item.name === name)?.id ?? null
  const hubs = collection<HubRecord>(110_001, () => ({
    groupId: mainGroupId, serial: '', version: '1.4', active: true, online: true, topics: [], activeLog: true, logLevel: 'TRACE', log: [], steps: 0,
  }))
  // The addresses follow from the id: 111001 gives 11 and 0xB, 111006 gives 16 and 0x10.
  const sensors = collection<SensorRecord>(111_001, id => ({
    hubId: 0, name: '', type: sensorTypes.photocell, active: true, version: '1.0', intAddress: id - 110_990, hexAddress: `0x${(id - 110_990).toString(16).toUpperCase()}`,
    minSamplingSpeed: 1, currentSamplingSpeed: 5, sequenceOrderNumber: 1, itemId: null, productionSensorType: null,
  }))
  // Takes the sensors out of the entry so that they don't end up in the hub's record.
  for (const { sensors: data = [], ...changes } of hubData) {
    const hub = hubs.add({ ...changes, log: [] })
    const own = data.map(([name, place, rest], index) => sensors.add({ hubId: hub.id, name, itemId: idOf(place), sequenceOrderNumber: index + 1, ...rest }))
    writeHistory(hub, own)
  }
  return { hubs, sensors }
}
