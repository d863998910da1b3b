import type { Collection } from '../core/collection.ts'
import { itemTree } from '../items/itemTree.ts'
import type { ItemRecord, UserRecord } from '../records.ts'

/** Whoever can't sign in gets no work. */
export const canSignIn = ({ accountDeactivated, accountLocked }: UserRecord) => !accountDeactivated && !accountLocked

/** Finds those who hold a role on an item, there or above it. */
export function staffOf(users: Collection<UserRecord>, items: Collection<ItemRecord>) {
  const { rolesOf } = itemTree(items)
  return (item: ItemRecord, role: string) => users.where(user => canSignIn(user) && rolesOf(user.id)(item).some(held => held === role))
}
