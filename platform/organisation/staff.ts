import type { Collection } from '../core/collection.ts'
import { itemTree } from '../items/itemTree.ts'
import type { ItemRecord, UserRecord } from '../records.ts'

/** Users who can't sign in aren't assigned any work. */
export const canSignIn = ({ accountDeactivated, accountLocked }: UserRecord) => !accountDeactivated && !accountLocked

/** Finds the users who hold a role on an item, or on something above it. */
export function staffOf(users: Collection<UserRecord>, items: Collection<ItemRecord>) {
  const { rolesOf } = itemTree(items)
  return (item: ItemRecord, role: string) => users.where(user => canSignIn(user) && rolesOf(user.id)(item).some(held => held === role))
}
