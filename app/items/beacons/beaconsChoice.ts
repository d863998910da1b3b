import type { Group } from '@/core/organisation/records'
import type { BeaconsFilter } from './BeaconsService'

/** Filter with the whole group, to show its name; converted to its id for the server. */
export interface BeaconsChoice extends Omit<BeaconsFilter, 'groupId'> {
  batteryLevel: [number, number]
  group?: Group | null
}

export const noChoice: BeaconsChoice = { batteryLevel: [0, 100] }

export const filterOf = ({ group, ...choice }: BeaconsChoice): BeaconsFilter => ({ ...choice, ...(group && { groupId: group.id }) })
