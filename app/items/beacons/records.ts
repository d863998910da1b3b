import type { Id } from '@/core/ids'
import type { Group } from '@/core/organisation/records'
import type { Item } from '../records'
import { type Normalise, normaliser } from '@/core/server/normalise'

/** Assignment of a beacon to an item. */
export interface BeaconAssociation {
  /** Null if the assignment was removed. */
  item: Pick<Item, 'id' | 'name'> | null
  /** Distance in metres within which the item is reported. */
  triggerDistance: number
}

/** Default values of a new assignment. */
export const noAssociation: BeaconAssociation = { item: null, triggerDistance: 20 }

/** A Bluetooth beacon beside an item. */
export interface Beacon {
  id: Id<'beacon'>
  description: string
  group: Pick<Group, 'id' | 'vrkId' | 'name'> | null
  major: number
  minor: number
  /** The proximity UUID. */
  code: string
  /** In percent. */
  batteryLevel: number
  itemAssociation: BeaconAssociation | null
}
const completeBeacon = normaliser<Beacon>(
  { description: '', code: '', group: null, itemAssociation: null },
  { itemAssociation: normaliser<BeaconAssociation>({ item: null }) },
)
/** Removes assignments without an item. */
export const normaliseBeacon: Normalise<Beacon> = beacon => {
  if (!completeBeacon(beacon).itemAssociation?.item) beacon.itemAssociation = null
  return beacon
}
