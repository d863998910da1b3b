import { itemTypes, type RoleCode, userTypes } from '../../app/core/constants.ts'
import type { Collection } from '../core/collection.ts'
import { isAdmin } from '../core/rights.ts'
import type { Caller } from '../core/sessions.ts'
import type { ItemRecord } from '../records.ts'

/** The tree of items. It caches children and roles, so make a new one for each request. */
export function itemTree(items: Collection<ItemRecord>) {
  const children = new Map<number | null, ItemRecord[]>()
  for (const item of items) {
    const siblings = children.get(item.parentId)
    if (siblings) siblings.push(item)
    else children.set(item.parentId, [item])
  }

  const childrenOf = (item: ItemRecord) => children.get(item.id) ?? []
  const parentOf = (item: ItemRecord) => items.find(item.parentId)

  /** The ancestors of an item, from its parent to the root. */
  const above = (item: ItemRecord): ItemRecord[] => {
    const parent = parentOf(item)
    return parent ? [parent, ...above(parent)] : []
  }
  const below = (item: ItemRecord): ItemRecord[] => childrenOf(item).flatMap(child => [child, ...below(child)])

  /** The roles of a user on an item, including those inherited from its ancestors. */
  const rolesOf = (userId: number) => {
    const known = new Map<number, RoleCode[]>()
    return function on(item: ItemRecord): RoleCode[] {
      let roles = known.get(item.id)
      if (!roles) {
        const parent = parentOf(item)
        const inherited = parent ? on(parent) : []
        const own = item.associations.filter(entry => entry.userId === userId && !inherited.includes(entry.role)).map(entry => entry.role)
        roles = own.length ? [...inherited, ...own] : inherited
        known.set(item.id, roles)
      }
      return roles
    }
  }

  return { childrenOf, parentOf, above, below, rolesOf }
}
export type ItemTree = ReturnType<typeof itemTree>

/** Top items of a selection: those whose parent isn't part of it. */
export const rootsOf = (selection: ItemRecord[]) => {
  const ids = new Set(selection.map(item => item.id))
  return selection.filter(item => item.parentId === null || !ids.has(item.parentId))
}

/** The business units whose production the caller manages. With one at least he acts for the whole group in statistics. */
export function managedUnitsOf(items: Collection<ItemRecord>, caller: Caller) {
  const rolesOn = itemTree(items).rolesOf(caller.user.id)
  const units = items.where(item => item.type === itemTypes.businessUnit && item.groupId === caller.group.id)
  return units.filter(unit => isAdmin(caller) || rolesOn(unit).includes(userTypes.PRD_MANAGER))
}

export const countItemsOf = (items: Collection<ItemRecord>, userId: number) => {
  if (!items.where(item => item.associations.some(entry => entry.userId === userId)).length) return 0
  const rolesOn = itemTree(items).rolesOf(userId)
  return items.where(item => rolesOn(item).length > 0).length
}
