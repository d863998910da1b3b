import type { RoleCode } from '../app/core/constants.ts'
import { itemTree } from './itemTree.ts'
import type { Notice } from './notices.ts'
import type { ItemRecord, Records, UserRecord } from './records.ts'

interface Audience {
  /** Who hears of it: whoever holds one of these roles on the item or on something above it. */
  roles: readonly RoleCode[]
  /** The one who did it knows. */
  but?: UserRecord
}

/** Tells everybody who works on an item of what happened there, each with the roles through which it concerns him. */
export const tellWorkers = ({ items, users }: Pick<Records, 'items' | 'users'>, publish: (userVrkId: string, notice: Notice) => void) =>
  (item: ItemRecord, notice: Omit<Notice, 'roles'>, { roles, but }: Audience) => {
    const { rolesOf } = itemTree(items)
    for (const user of users) {
      if (user === but) continue
      const held = rolesOf(user.id)(item).filter(role => roles.includes(role))
      if (held.length) publish(user.vrkId, { ...notice, roles: held })
    }
  }
