import type { GroupId } from '@/core/ids'
import type { Beacon } from './records'
import { getResourcePath } from '@/core/server/restUtils'
import { getPage, type PageQuery } from '@/core/server/server'
import { holds } from '@/core/session/permissions'

export interface BeaconsFilter {
  description?: string
  code?: string
  /** The lowest and the highest. */
  batteryLevel?: [number, number]
  groupId?: GroupId
}

/** Whoever manages no beacons gets those of the items that he may see. */
export const getBeacons = (page?: PageQuery, filter?: BeaconsFilter) =>
  getPage<Beacon>(getResourcePath(holds('SUPER') || holds('ADMIN') ? 'proximityBeacons' : 'proximityBeacons/accessibleStations'), page, filter)
