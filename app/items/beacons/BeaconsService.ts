import type { GroupId } from '@/core/ids'
import type { Beacon, BeaconAssociation } from './records'
import { allRows } from '@/core/server/allRows'
import { eachRow } from '@/core/server/normalise'
import { getResourcePath } from '@/core/server/restUtils'
import { getPage, type PageQuery, put, remove, saveFor } from '@/core/server/server'
import { holds } from '@/core/session/permissions'
import { normaliseBeacon } from './records'

export interface BeaconsFilter {
  description?: string | null
  code?: string | null
  /** Minimum and maximum. */
  batteryLevel?: [number, number]
  groupId?: GroupId
}

const path = (rest = '') => getResourcePath(`proximityBeacons${rest}`)

/** Users who don't manage beacons get only those of the items that they can see. */
export const getBeacons = (page?: PageQuery, filter?: BeaconsFilter) =>
  getPage<Beacon>(path(holds('SUPER') || holds('ADMIN') ? '' : '/accessibleStations'), page, filter).then(eachRow(normaliseBeacon))

/** The API has no endpoint for a single beacon, so the list is searched. */
export const getBeaconById = async (id: Beacon['id']) => (await allRows(getBeacons)).find(beacon => beacon.id === id)

export const saveBeacon = (beacon: Partial<Beacon>) => saveFor<Beacon>(path(), beacon).then(normaliseBeacon)
export const deleteBeaconById = (id: Beacon['id']) => remove(path('/:id'), { id })

/** Assigns a beacon to an item, or removes the assignment. */
export const associateItem = (id: Beacon['id'], association: BeaconAssociation | { item: null }) =>
  put(path('/:id/associateItem'), association, { id })
