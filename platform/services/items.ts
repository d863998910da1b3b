/*
 * Serves the routes for items and tags. Item handlers build a tree from the item records for each
 * request, use it to find ancestors, children and descendants, and pass the chosen records to the
 * views that shape the response. Requests that name a single item look it up through one function
 * that also checks the caller's right on the owning group, while lists are narrowed by group or
 * parent and, on some routes, by the roles held on each item. Changes go through one saving
 * object, and the answer after a save is viewed over a tree built once the change is made.
 */
import { itemTypes, userTypes } from '../../app/core/constants.ts'
import { type ListRules, pageOf } from '../core/collection.ts'
import type { Fields } from '../core/fields.ts'
import { itemTree, type ItemTree, rootsOf } from '../items/itemTree.ts'
import { itemViews } from '../items/itemViews.ts'
import type { ItemRecord } from '../records.ts'
import { refuse } from '../core/refusal.ts'
import { groupAsked, isServedBy, mayRead, mayWrite, requireRight } from '../core/rights.ts'
import { moduleOf } from '../organisation/roles.ts'
import type { Service } from '../server.ts'
import type { Caller } from '../core/sessions.ts'
import { usedItems } from '../items/usedItems.ts'
import { itemSaving } from './itemSaving.ts'

export const items: Service = ({ at, records }) => {
  const { get, post, put, delete: remove } = at('vorkanta-core')
  const { items, groups, tags } = records
  const saving = itemSaving(records)

  // The tree is a parameter because the business unit filter needs the ancestors of an item: it
  // offers the ids of all entries above the item, so asking for a unit also finds items several
  // levels below it.
  const rules = (tree: ItemTree): ListRules<ItemRecord> => ({
    search: item => [item.name, item.code],
    sort: item => item.name,
    parts: {
      name: item => [item.name],
      code: item => [item.code],
      inventoryNumber: item => [item.inventoryNumber],
      serialNumber: item => [item.serialNumber],
      producer: item => [item.producer],
    },
    filters: {
      type: item => item.type,
      tag: item => item.tagIds.map(id => tags.get(id).description),
      businessUnitId: item => tree.above(item).map(entry => entry.id),
    },
  })

  /** Administrators see all items, others only those on which they have a role. `roleCode` and `moduleCode` in the query limit the roles. */
  function visibleTo({ user, role }: Caller, query: Fields, tree: ItemTree) {
    const code = query.text('roleCode')
    const module = query.text('moduleCode')
    // A caller whose role is not USER skips the check per item only when no role, or ADMIN itself,
    // is asked for. With any other `roleCode` even an administrator falls through and is matched
    // by the roles held on each item.
    const actsAsAdmin = role !== userTypes.USER && (!code || code === userTypes.ADMIN)
    if (actsAsAdmin) return () => true
    const rolesOn = tree.rolesOf(user.id)
    // Both limits must be met by the same held role, not by two different ones. An item on which
    // the user has no role gives an empty list and stays hidden.
    return (item: ItemRecord) => rolesOn(item).some(held => (!code || held === code) && (!module || moduleOf(held) === module))
  }

  get('items', ({ caller, query }) => {
    const tree = itemTree(items)
    const visible = visibleTo(caller, query, tree)
    const views = itemViews(records, tree, caller.user)
    const parentId = query.text('parentId')

    const asked = groupAsked(records, caller, query.text('groupId'))
    // With a role of maintenance the list includes the items of customers, unless a group is given.
    const isMaintaining = moduleOf(query.text('roleCode')) === 'MNT' && !query.text('groupId')
    // The group asked for is included in any case. The groups it serves are added only for a
    // maintenance role without a `groupId`, or when `managed` is true.
    const owners = groups
      .where(group => group === asked || ((isMaintaining || query.flag('managed') === true) && isServedBy(group, asked)))
      .map(group => group.id)
    // A parent replaces the selection by group: its children are listed once `itemAt` has
    // confirmed that the caller may read it. The filter by role still follows in both cases.
    const found = parentId ? tree.childrenOf(itemAt(caller, parentId)) : items.where(item => owners.includes(item.groupId))
    const shown = found.filter(visible)
    // Roots are picked after the filter by role, so `rootsOf` sees only the items that this caller
    // may see.
    return pageOf(query.flag('rootOnly') ? rootsOf(shown) : shown, query, rules(tree), query.flag('shortInfo') ? views.short : views.listed)
  })

  // The right is tested against the group that owns the item, which may differ from the caller's
  // group. Handlers that change the item pass `mayWrite` in place of the default.
  function itemAt(caller: Caller, id: string, right = mayRead) {
    const item = items.get(id)
    requireRight(right(caller, groups.get(item.groupId)))
    return item
  }
  // The tree is built here, after the save has run as an argument of the call, so the view
  // includes the change.
  const answer = ({ user }: Caller, item: ItemRecord) => itemViews(records, itemTree(items), user).single(item)

  /** The tree of items down to the lines, without branches that have none. */
  get('items/linesHierarchy', ({ caller }) => {
    const tree = itemTree(items)
    const { short } = itemViews(records, tree, caller.user)
    // A line counts by itself and ends the search; an item with no children and another type gives
    // false. A department that holds only machines therefore disappears, together with a parent
    // that has nothing else.
    const leadsToLine = (item: ItemRecord): boolean => item.type === itemTypes.line || tree.childrenOf(item).some(leadsToLine)
    // Lines close a branch with an empty list, even if the tree has items below them. The filter
    // on children keeps each nested entry on a path to a line.
    const branch = (item: ItemRecord): object => ({
      ...short(item),
      children: item.type === itemTypes.line ? [] : tree.childrenOf(item).filter(leadsToLine).map(branch),
    })
    return {
      results: items
        .where(item => item.groupId === caller.group.id && item.parentId === null)
        .filter(leadsToLine)
        .map(branch),
    }
  })

  /** The items that the caller's group maintains. */
  get('items/maintenanceAssistance', ({ caller, query }) => {
    const tree = itemTree(items)
    // The caller's own group counts only when it runs an internal maintenance service; customers
    // count without that flag.
    const owners = groups.where(group => isServedBy(group, caller.group) || (group === caller.group && group.internalMaintenanceService))
    const found = items.where(item => owners.some(group => group.id === item.groupId))
    return pageOf(found, query, rules(tree), itemViews(records, tree, caller.user).short)
  })

  get('items/defaultBULine', ({ caller, query }) => {
    const tree = itemTree(items)
    // Takes the first business unit of the group that the caller may see under the limits in the
    // query. With none the result is undefined.
    const unit = items
      .where(item => item.groupId === caller.group.id && item.type === itemTypes.businessUnit)
      .find(visibleTo(caller, query, tree))
    return unit && itemViews(records, tree, caller.user).short(unit)
  })

  get('items/:id', ({ caller, params, query }) =>
    itemViews(records, itemTree(items), caller.user).single(itemAt(caller, params.id), query.flag('descendantsInfo') ?? false),
  )

  post('items', ({ caller, body }) => {
    const parent = body.isRecord('parent') ? items.get(body.record('parent').text('id')) : undefined
    // A parent decides the group of the new item, and `ownerGroup` is read only without one. The
    // right to write is then checked on that group before anything is saved.
    const group = parent ? groups.get(parent.groupId) : groupAsked(records, caller, body.record('ownerGroup').text('id'))
    requireRight(mayWrite(caller, group))
    return answer(caller, saving.save(body, group))
  })

  put('items/:id', ({ caller, params, body }) => {
    const item = itemAt(caller, params.id, mayWrite)
    // The group comes from the stored item, not from the body.
    return answer(caller, saving.save(body, groups.get(item.groupId), item))
  })

  put('items/:id/users', ({ caller, params, body }) => {
    const item = itemAt(caller, params.id, mayWrite)
    saving.associate(item, groups.get(item.groupId), body)
    return answer(caller, item)
  })

  post('items/:id/clone', ({ caller, params, body }) => {
    // Reading rights are enough for the source, since cloning leaves it as it is. The copy is
    // saved for the caller's group, which is why the write check below concerns that group.
    const item = itemAt(caller, params.id)
    const destination = body.text('destination') ? itemAt(caller, body.text('destination')) : undefined
    // A customer's item may be cloned, but only into the caller's own tree.
    requireRight(mayWrite(caller, caller.group) && (destination === undefined || destination.groupId === caller.group.id))
    return answer(caller, saving.clone(item, destination, caller.group))
  })

  remove('items/:id', ({ caller, params }) => {
    const item = itemAt(caller, params.id, mayWrite)
    // The tree must be built before anything is removed, because it supplies the descendants that
    // are deleted with the item.
    const tree = itemTree(items)
    // Tested before the first removal, so a refusal leaves the whole branch in place.
    if (usedItems(records, tree).has(item.id)) {
      refuse(400, 60, { en: 'You can not remove the item because it is in use', it: 'Non è possibile eliminare l’item perché è in uso' })
    }
    ;[item, ...tree.below(item)].forEach(items.remove)
  })

  get('tags', ({ caller, query }) =>
    pageOf(
      tags.where(tag => tag.groupId === caller.group.id),
      query,
      {
        search: tag => [tag.description],
        sort: tag => tag.description,
      },
      ({ id, description }) => ({ id, description }),
    ),
  )
}
