import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import { pageOf } from '../core/collection.ts'
import { itemTree, managedUnitsOf, rootsOf } from '../items/itemTree.ts'
import { itemViews } from '../items/itemViews.ts'
import type { ItemRecord } from '../records.ts'
import { refuse } from '../core/refusal.ts'
import { groupAsked, isServedBy, mayWrite, requireRight, userAsked } from '../core/rights.ts'
import { openWorkOf } from '../organisation/openWork.ts'
import { isRoleCode } from '../organisation/roles.ts'
import type { Service } from '../server.ts'
import { viewsOf } from '../organisation/views.ts'

const byName = { sort: (item: ItemRecord) => item.name }

/** The items on which a user holds roles. */
export const userItems: Service = ({ at, records }) => {
  const { get, put } = at('vorkanta-core')
  const { groups, items } = records
  const views = viewsOf(records)
  const openWork = openWorkOf(records)

  get('users/businessUnitsManagement', ({ caller }) => ({ total: managedUnitsOf(items, caller).length }))

  get('users/:id/items', ({ caller, params, query }) => {
    const user = userAsked(records, caller, params.id)
    const tree = itemTree(items)
    const rolesOn = tree.rolesOf(user.id)
    const parent = items.find(query.text('parentId'))
    const held = (parent ? tree.childrenOf(parent) : [...items]).filter(item => rolesOn(item).length > 0)
    return pageOf(query.flag('rootOnly') ? rootsOf(held) : held, query, byName, itemViews(records, tree, user).full)
  })

  /** The tree of items, expanded wherever the user has a role, since the program saves all his roles at once. */
  get('users/:id/itemsHierarchy', ({ caller, params, query }) => {
    const user = userAsked(records, caller, params.id)
    const tree = itemTree(items)
    const { short } = itemViews(records, tree, user)
    const open = new Set(items.where(item => item.associations.some(entry => entry.userId === user.id)).flatMap(tree.above))
    const branch = (item: ItemRecord): object => ({
      ...short(item),
      ...(open.has(item) && { children: tree.childrenOf(item).map(branch) }),
    })

    const asked = groupAsked(records, caller, query.text('groupId'))
    const shownGroups = groups.where(group => group === asked || (query.flag('managed') === true && isServedBy(group, asked)))
    const roots = items.where(item => item.parentId === null && shownGroups.some(group => group.id === item.groupId))
    return pageOf(roots, query, byName, branch)
  })

  put('users/:id/items', ({ caller, params, body }) => {
    const user = userAsked(records, caller, params.id, mayWrite)
    const chosen = new Map(
      body.records('itemAssociations').map(sent => [
        items.get(sent.record('item').text('id')),
        sent
          .records('roles')
          .map(entry => entry.record('role').text('code'))
          .filter(isRoleCode)
          .filter(role => user.roles.includes(role)),
      ]),
    )
    requireRight([...chosen.keys()].every(item => mayWrite(caller, groups.get(item.groupId))))

    /** Whether the program's tree shows this item and offers this role on it. Other roles stay unchanged. */
    function isOffered({ groupId }: ItemRecord, role: RoleCode) {
      const owner = groups.get(groupId)
      const isOfSupplier = role === userTypes.MNT_MAINTENANCE_ASSISTANCE || role === userTypes.MNT_MANAGER
      if (groupId !== user.groupId) return isOfSupplier
      if (owner.supplierId) return isOfSupplier || caller.group !== owner
      return owner.internalMaintenanceService || (role !== userTypes.MNT_MAINTENANCE_ASSISTANCE && role !== userTypes.MNT_OPERATOR)
    }
    const tree = itemTree(items)
    const isImposed = (item: ItemRecord, role: string) => tree.above(item).some(entry => chosen.get(entry)?.some(code => code === role))
    /** Whether a role on an item, or on something above it, is taken from the user. */
    function loses({ role, itemId }: { role: RoleCode; itemId: number }) {
      const place = items.find(itemId)
      if (!place || !tree.rolesOf(user.id)(place).includes(role)) return false
      const isKept = (item: ItemRecord) =>
        isOffered(item, role)
          ? chosen.get(item)?.includes(role)
          : item.associations.some(held => held.userId === user.id && held.role === role)
      return ![place, ...tree.above(place)].some(isKept)
    }
    if (openWork(user).some(loses)) {
      refuse(400, 61, {
        en: 'The user still has open work in a role on an item that you want to remove.',
        it: 'L’utente ha ancora attività aperte in un ruolo su un item che vuoi rimuovere.',
      })
    }

    for (const item of items) {
      item.associations = [
        ...item.associations.filter(({ userId, role }) => userId !== user.id || !isOffered(item, role)),
        ...(chosen.get(item) ?? [])
          .filter(role => isOffered(item, role) && !isImposed(item, role))
          .map(role => ({ userId: user.id, role })),
      ]
    }
    return views.user(user)
  })
}
