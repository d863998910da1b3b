import type { Id } from '@/core/ids'
import type { Group } from '@/core/organisation/records'
import type { Item } from '../records'
import { type Normalise, normaliser } from '@/core/server/normalise'

/** The item that a beacon marks. */
export interface BeaconAssociation {
  /** Null in a binding that has been taken off. */
  item: Pick<Item, 'id' | 'name'> | null
  /** In metres; from nearer than this the item counts as near. */
  triggerDistance: number
}

/** What a new binding starts from. */
export const unbound: BeaconAssociation = { item: null, triggerDistance: 20 }

/** A small radio transmitter beside an item of the plant. */
export interface Beacon {
  id: Id<'beacon'>
  description: string
  group: Pick<Group, 'id' | 'vrkId' | 'name'> | null
  major: number
  minor: number
  /** The proximity UUID. */
  code: string
  /** Per cent. */
  batteryLevel: number
  itemAssociation: BeaconAssociation | null
}
const completeBeacon = normaliser<Beacon>(
  { description: '', code: '', group: null, itemAssociation: null },
  { itemAssociation: normaliser<BeaconAssociation>({ item: null }) },
)
/** A binding without an item is none. */
export const normaliseBeacon: Normalise<Beacon> = beacon => {
  if (!completeBeacon(beacon).itemAssociation?.item) beacon.itemAssociation = null
  return beacon
}
