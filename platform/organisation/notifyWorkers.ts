import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import { itemTree } from '../items/itemTree.ts'
import type { Notice } from '../core/notices.ts'
import type { ItemRecord, Records, UserRecord } from '../records.ts'

interface Audience {
  /** Notifies the users who hold one of these roles on the item or on something above it. */
  roles: readonly RoleCode[]
  /** Not notified: the user who caused the notice. */
  but?: UserRecord
  /** Whether the group's administrators are notified too. */
  admins?: boolean
  /** Further users to notify, whatever their roles on the item, and the role in which the notice concerns them. */
  also?: { userIds: readonly number[]; role: RoleCode }
}

/** Sends a notice to everybody who works on an item, or on one of several. Each receives it with the roles in which it concerns him. */
export const notifyWorkers =
  ({ items, users }: Pick<Records, 'items' | 'users'>, publish: (userVrkId: string, notice: Notice) => void) =>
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
