/*
 * Creates the demonstration's beacons: some mounted on items of the main group, some of that group
 * without a place, and others that belong to another group or to none. Both lists hold partial
 * records, and the defaults made from the id supply the rest: id 90,003 gives "Beacon 3" with
 * minor 3.
 */
import { type Collection, collection } from '../core/collection.ts'
import type { BeaconRecord, ItemRecord } from '../records.ts'
import { mainGroupId } from './groups.ts'

/** The items where the beacons are mounted; those without a place aren't in use. */
const places: [place: string | null, batteryLevel: number, triggerDistance?: number][] = [
  ['Lathe TR-40', 96, 4], ['Lathe TR-42', 88, 4], ['Lathe TR-60', 61, 4], ['Machining centre MC-5', 43, 6], ['Press PR-12', 12, 3],
  ['Test bench A', 74, 3], ['Oven', 5, 10], ['Compressor 1', 38], ['Chiller', 100], [null, 100], [null, 0],
]

/** Beacons of another group, and new ones without a group. */
const others: Partial<BeaconRecord>[] = [
  ...[91, 66, 15, 3].map(batteryLevel => ({ groupId: 41, batteryLevel })),
  ...Array.from({ length: 6 }, () => ({ groupId: null })),
]

export function createBeacons({ items }: { items: Collection<ItemRecord> }) {
  // The items must exist first: a place whose name isn't found in the main group stops the
  // creation with an error.
  const idOf = (name: string) => items.first(item => item.groupId === mainGroupId && item.name === name)!.id
  // An entry without a trigger distance adds no such field and so keeps the default of 20, as for
  // 'Compressor 1'.
  return {
    beacons: collection<BeaconRecord>(
      90_001,
      id => ({
        groupId: mainGroupId, description: `Beacon ${id - 90_000}`, major: 1, minor: id - 90_000,
        code: '6a1f0c52-9d3e-4b77-8c40-2e5d7b90a1f3', batteryLevel: 100, itemId: null, triggerDistance: 20,
      }),
      [
        ...places.map(([place, batteryLevel, triggerDistance]) => ({
          batteryLevel, itemId: place === null ? null : idOf(place), ...triggerDistance && { triggerDistance },
        })),
        ...others,
      ],
    ),
  }
}
