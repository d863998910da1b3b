/*
 * Equips the machines with sensors, gives the users of the main group some favourites and draws
 * the telemetry maps. The order matters: the sensors are added first, since favourites and markers
 * both look up their ids by item and name. `machines` decides which items get which sensors, and
 * `maps` where they stand and what is shown. Besides filling its own collections, the code changes
 * its input: it marks items as telemetrized and adds the plans to `images`.
 */
import type { Marker, MarkerStyle } from '../../app/modules/tel/records.ts'
import { type Collection, collection } from '../core/collection.ts'
import type { FavoritePropertyRecord, FedValueRecord, FileRecord, ItemRecord, SensorPropertyRecord, Sent, TelMapRecord } from '../records.ts'
import { formerSensor, type MachineKind, sensorsOf } from '../telemetry/sensors.ts'
import { day, hour } from '../core/times.ts'
import { brandedGroupId, mainGroupId } from './groups.ts'
import type { Organisation } from './organisation.ts'
import { floorPlan, type Place } from './floorPlan.ts'

/** The items with telemetry, by the id of the group and the name of the item. */
const machines: Record<number, Record<string, MachineKind>> = {
  [mainGroupId]: {
    'Lathe TR-40': 'Lathe', 'Lathe TR-42': 'Lathe', 'Lathe TR-60': 'Lathe', 'Machining centre MC-5': 'Machining centre', 'Press PR-12': 'Press', 'Oven': 'Oven',
    'Compressor 1': 'Compressor', 'Compressor 2': 'Compressor', 'Chiller': 'Chiller', 'Transformer room': 'Transformer', 'Washing tunnel': 'Machine',
    'Turning line 1': 'Line', 'Turning line 2': 'Line', 'Milling line': 'Line',
  },
  [brandedGroupId]: { 'Filler F-24': 'Press', 'Mixer M-3': 'Machine', 'Steam boiler': 'Oven', 'Bottling line 1': 'Line' },
}

/**
 * The same object serves as the style of each marker and as the default of both maps, so treat it
 * as read-only.
 */
const style: MarkerStyle = {
  markerName: false, itemName: true, propName: true, propValue: true, propDate: false, thresholdColor: false, backgroundColor: '#00546a', textColor: '#ffffff',
}

/** The telemetry maps, with the machines on them. */
const maps: { name: string, description: string, places: Place[] }[] = [
  {
    name: 'Machining hall',
    description: 'Lathes, machining centre and washing',
    places: [
      { name: 'Lathe TR-40', x: 260, y: 300, shows: ['Spindle temperature', 'State'] }, { name: 'Lathe TR-42', x: 620, y: 300, shows: ['Spindle temperature'] },
      { name: 'Lathe TR-60', x: 980, y: 300, shows: ['Spindle temperature', 'Door closed'] }, { name: 'Machining centre MC-5', x: 400, y: 760, shows: ['Vibration', 'Tool'] },
      { name: 'Washing tunnel', x: 1300, y: 760, shows: ['Temperature'] }, { name: 'Press PR-12', x: 900, y: 760, shows: ['Force'] },
    ],
  },
  {
    name: 'Services',
    description: 'Compressed air, cooling and power',
    places: [
      { name: 'Compressor 1', x: 300, y: 320, shows: ['Pressure', 'Oil temperature'] }, { name: 'Compressor 2', x: 800, y: 320, shows: ['Pressure'] },
      { name: 'Chiller', x: 1290, y: 320, shows: ['Supply temperature'] }, { name: 'Transformer room', x: 800, y: 760, shows: ['Voltage', 'Oil temperature'] },
    ],
  },
]

/** Creates the sensors of the plant, whose simulated values begin 30 days ago, and the telemetry maps. */
export function createTelemetry({ users, items, images }: Organisation & { items: Collection<ItemRecord>, images: Collection<FileRecord> }) {
  // Read once, so that the sensors created below count from the same moment.
  const start = Date.now()
  const sensorProperties = collection<SensorPropertyRecord>(210_001, () => ({ itemId: 0, name: '', type: 'NUMERIC', thresholds: [], simulation: null }))
  const favoriteProperties = collection<FavoritePropertyRecord>(220_001, () => ({ userId: 0, propertyId: 0 }))

  // Names recur between groups, so the group is part of the search. The `!` assumes that the item
  // exists; a misspelled name in `machines` or `maps` fails at the first use of the result.
  const itemNamed = (groupId: number, name: string) => items.first(item => item.groupId === groupId && item.name === name)!
  // `Object.entries` turns the numeric ids of the groups into strings, hence the `Number` further
  // down.
  for (const [group, kinds] of Object.entries(machines)) {
    for (const [name, kind] of Object.entries(kinds)) {
      const item = itemNamed(Number(group), name)
      // Changes the item found, which works as long as `first` hands out the stored record and not
      // a copy.
      item.telemetrized = true
      sensorsOf(kind, start - 30 * day).forEach(sensor => sensorProperties.add({ ...sensor, itemId: item.id }))
    }
  }
  // Added apart from the loop because it comes on top of the sensors that a press has by its kind.
  sensorProperties.add({ ...formerSensor(15_000, start - 2 * hour), itemId: itemNamed(mainGroupId, 'Press PR-12').id })

  // Both the item and the name are needed, as machines of the same kind have sensors with equal
  // names.
  const propertyOf = (item: ItemRecord, name: string) => sensorProperties.first(property => property.itemId === item.id && property.name === name)!
  // Each user of the main group gets 2 * 2 = 4 favourites. Both machines must therefore have a
  // sensor with each of the two names.
  for (const user of users.where(({ groupId }) => groupId === mainGroupId)) {
    for (const name of ['Lathe TR-40', 'Machining centre MC-5']) {
      for (const shown of ['Spindle temperature', 'State']) favoriteProperties.add({ userId: user.id, propertyId: propertyOf(itemNamed(mainGroupId, name), shown).id })
    }
  }

  // Makes one marker for each name in `shows`, stacked below the place of the machine. "Lathe
  // TR-40" stands at y = 300, so its markers are placed at 300 + 40 = 340 and 340 + 130 = 470.
  const markersAt = ({ name, x, y, shows }: Place) => shows.map((shown, index): Sent<Marker> => {
    const item = itemNamed(mainGroupId, name)
    const { id, type } = propertyOf(item, shown)
    // The id is the text of both ids in a row, not their sum. It differs for each pair of item and
    // property, and the map uses it as the key of the marker.
    return {
      id: `${item.id}${id}`, item: { id: item.id, name }, property: { id, name: shown, type },
      viewMode: style, thresholdColor: type === 'NUMERIC', width: null, ...floorPlan.positionOf(x, y + 40 + index * 130),
    }
  })
  // The image is added while the record is built, because the map needs its id. `markers` is an
  // object keyed by marker id and not a list, so two markers with the same id would collapse into
  // one.
  const telMaps = collection<TelMapRecord>(230_001, () => ({ groupId: mainGroupId, name: '', description: null, imageId: null, json: { markers: {} } }), maps.map(({ name, description, places }) => ({
    name, description,
    imageId: images.add({ name: `${name}.svg`, type: 'image/svg+xml', data: floorPlan.draw(places) }).id,
    json: { markers: Object.fromEntries(places.flatMap(markersAt).map(marker => [marker.id, marker])), markerMapDefault: style },
  })))

  // No fed values exist at the start; the collection only supplies the defaults for later ones.
  return { sensorProperties, favoriteProperties, telMaps, fedValues: collection<FedValueRecord>(240_001, () => ({ propertyId: 0, value: 0, timestamp: 0, reliable: true })) }
}
