import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import { itemTree } from '../items/itemTree.ts'
import type { Notice } from '../core/notices.ts'
import type { ItemRecord, Records, UserRecord } from '../records.ts'

interface Audience {
  /** Who hears of it: whoever holds one of these roles on the item or on something above it. */
  roles: readonly RoleCode[]
  /** The one who did it knows. */
  but?: UserRecord
  /** Whether the group's administrators hear of it too. */
  admins?: boolean
  /** Others whom it concerns, whatever they hold there, and in which role. */
  also?: { userIds: readonly number[], role: RoleCode }
}

/** Tells everybody who works on an item, or on one of several, of what happened there, each with the roles through which it concerns him. */
export const notifyWorkers = ({ items, users }: Pick<Records, 'items' | 'users'>, publish: (userVrkId: string, notice: Notice) => void) =>
  (item: ItemRecord | ItemRecord[], notice: Omit<Notice, 'roles'>, { roles, but, admins, also }: Audience) => {
    const { rolesOf } = itemTree(items)
    const places = [item].flat()
    for (const user of users) {
      if (user === but || user.accountDeactivated) continue
      const rolesOn = rolesOf(user.id)
      const held = roles.filter(role => places.some(place => rolesOn(place).includes(role)))
      if (also?.userIds.includes(user.id) && !held.includes(also.role)) held.push(also.role)
      const isTold = admins && user.groupId === places[0]!.groupId && user.roles.includes(userTypes.ADMIN)
      if (held.length || isTold) publish(user.vrkId, { ...notice, roles: isTold ? [userTypes.ADMIN] : held })
    }
  }
