import type { Group } from '@/core/organisation/records'
import type { BeaconsFilter } from './BeaconsService'

/** What the user filters beacons by; the server wants the id of the group. */
export interface BeaconsChoice extends Omit<BeaconsFilter, 'groupId'> {
  batteryLevel: [number, number]
  group?: Group | null
}

export const noChoice: BeaconsChoice = { batteryLevel: [0, 100] }

export const filterOf = ({ group, ...choice }: BeaconsChoice): BeaconsFilter => ({ ...choice, ...(group && { groupId: group.id }) })
