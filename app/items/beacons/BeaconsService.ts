import type { GroupId } from '@/core/ids'
import type { Beacon, BeaconAssociation } from './records'
import { eachRow } from '@/core/server/normalise'
import { getResourcePath } from '@/core/server/restUtils'
import { getPage, type PageQuery, put, remove, saveFor } from '@/core/server/server'
import { holds } from '@/core/session/permissions'
import { normaliseBeacon } from './records'

export interface BeaconsFilter {
  description?: string | null
  code?: string | null
  /** The lowest and the highest. */
  batteryLevel?: [number, number]
  groupId?: GroupId
}

const path = (rest = '') => getResourcePath(`proximityBeacons${rest}`)

/** Whoever manages no beacons gets those of the items that he may see. */
export const getBeacons = (page?: PageQuery, filter?: BeaconsFilter) =>
  getPage<Beacon>(path(holds('SUPER') || holds('ADMIN') ? '' : '/accessibleStations'), page, filter).then(eachRow(normaliseBeacon))

/** Beacons are only to be had in lists, and anything but the id may have changed. */
export const getBeaconById = async (id: Beacon['id']) => (await getBeacons()).results.find(beacon => beacon.id === id)

export const saveBeacon = (beacon: Partial<Beacon>) => saveFor<Beacon>(path(), beacon).then(normaliseBeacon)
export const deleteBeaconById = (id: Beacon['id']) => remove(path('/:id'), { id })

/** Binds a beacon to an item; without one it is taken off. */
export const associateItem = (id: Beacon['id'], association: BeaconAssociation | { item: null }) =>
  put(path('/:id/associateItem'), association, { id })
