import type { Beacon } from '../../app/items/beacons/records.ts'
import { pageOf } from '../collection.ts'
import { itemTree } from '../itemTree.ts'
import { itemViews } from '../itemViews.ts'
import type { BeaconRecord, Sent } from '../records.ts'
import { isAdmin, isSuperAdmin, requireRight } from '../rights.ts'
import type { Service } from '../server.ts'
import type { Caller } from '../sessions.ts'
import { groupName } from '../views.ts'

/** Bluetooth beacons beside items of the plant. */
export const beacons: Service = ({ at, records }) => {
  const { get } = at('vorkanta-core')
  const { beacons, groups, items } = records

  const viewFor = ({ user }: Caller) => {
    const { short } = itemViews(records, itemTree(items), user)
    return ({ groupId, itemId, triggerDistance, ...beacon }: BeaconRecord): Sent<Beacon> => {
      const item = items.find(itemId)
      return { ...beacon, group: groupName(groups.get(groupId)), itemAssociation: item ? { item: short(item), triggerDistance } : null }
    }
  }

  get('proximityBeacons', ({ caller, query }) => {
    requireRight(isAdmin(caller) || isSuperAdmin(caller))
    return pageOf(beacons.where(({ groupId }) => isSuperAdmin(caller) || groupId === caller.group.id), query, {}, viewFor(caller))
  })

  /** Those beside the items on which the caller holds a role. */
  get('proximityBeacons/accessibleStations', ({ caller, query }) => {
    const rolesOn = itemTree(items).rolesOf(caller.user.id)
    const isAccessible = ({ itemId }: BeaconRecord) => {
      const item = items.find(itemId)
      return item !== undefined && rolesOn(item).length > 0
    }
    return pageOf(beacons.where(isAccessible), query, {}, viewFor(caller))
  })
}
