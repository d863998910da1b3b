import type { RoleCode } from '@/core/constants'
import type { GroupId, GroupVrkId, ItemId } from '@/core/ids'
import type { ItemAssociation } from '@/core/organisation/UsersService'
import type { Role } from '@/core/records'
import type { Item, OwnerGroup } from '../records'
import type { Tick } from './TickMark.vue'
import type { TreeNode } from './useTree'
import { userTypes } from '@/core/constants'
import { sameGroup } from '@/core/organisation/GroupService'
import { branchOf, everyNode } from './useTree'

const { MNT_MAINTENANCE_ASSISTANCE, MNT_MANAGER, MNT_OPERATOR } = userTypes

/** `ownerGroup` can be missing with `shortInfo`; it is the same as that of the parent. */
const ownerOf = ({ item, parent }: TreeNode): OwnerGroup | undefined => item.ownerGroup ?? (parent ? ownerOf(parent) : undefined)

/** Roles of a user that can be assigned on items of a group. `userGroupId` is the user's group, if he belongs to a customer. */
export function rolesFor(owner: OwnerGroup | undefined, roles: readonly Role[], userGroupId?: GroupId | GroupVrkId | null): Role[] {
  if (!owner) return [...roles]
  if (owner.supplier) {
    return sameGroup(owner, userGroupId)
      ? [...roles]
      : roles.filter(({ code }) => code === MNT_MAINTENANCE_ASSISTANCE || code === MNT_MANAGER)
  }
  return owner.internalMaintenanceService
    ? [...roles]
    : roles.filter(({ code }) => code !== MNT_MAINTENANCE_ASSISTANCE && code !== MNT_OPERATOR)
}

export interface RoleTicksRules {
  roles: readonly Role[]
  lockedRoles?: readonly Role[] | null
  userGroupId?: GroupVrkId | null
}

/**
 * Manages the roles of a user on the items of a tree. `chosen` contains the roles assigned directly to items. They are
 * inherited by the items below, where they can't be removed.
 */
export function roleTicks({ roles, lockedRoles, userGroupId }: RoleTicksRules, chosen: readonly ItemAssociation[] = []) {
  const choices = new Map(chosen.map(({ item, roles }) => [item.id, new Set(roles.map(({ role }) => role.code))]))
  const lockedCodes = new Set(lockedRoles?.map(role => role.code))

  const offered = (node: TreeNode) => rolesFor(ownerOf(node), roles, userGroupId)
  const offeredCodes = (node: TreeNode) => offered(node).map(role => role.code)

  /** The user's existing roles, from the server. */
  const held = ({ item }: TreeNode) => (item.roleAssociations ?? []).map(role => role.code)

  const isSelected = (node: TreeNode): boolean => choices.has(node.item.id) || isImposed(node)
  const isImposed = ({ parent }: TreeNode) => parent !== null && isSelected(parent)

  const hasRole = (node: TreeNode, code: RoleCode): boolean => Boolean(choices.get(node.item.id)?.has(code)) || isRoleImposed(node, code)
  const isRoleImposed = ({ parent }: TreeNode, code: RoleCode) => parent !== null && hasRole(parent, code)

  const isRoleLocked = (node: TreeNode, code: RoleCode): boolean =>
    lockedCodes.has(code) && (held(node).includes(code) || (node.parent !== null && isRoleLocked(node.parent, code)))
  const lockedOn = (node: TreeNode) => offeredCodes(node).filter(code => isRoleLocked(node, code))
  const isLocked = (node: TreeNode) => lockedOn(node).length > 0

  /** Assigns roles to an item, without those that are already inherited. `isWanted` keeps it selected even without any. */
  function choose(node: TreeNode, codes: readonly RoleCode[], isWanted = codes.length > 0) {
    const own = codes.filter(code => !isRoleImposed(node, code))
    if (own.length || (isWanted && !isImposed(node))) choices.set(node.item.id, new Set(own))
    else choices.delete(node.item.id)
  }

  /** Removes the roles (or one role) from all items below, except locked ones. */
  function release(node: TreeNode, code?: RoleCode) {
    for (const child of node.children ?? []) {
      const others = code ? [...(choices.get(child.item.id) ?? [])].filter(role => role !== code) : []
      choose(child, [...others, ...lockedOn(child)])
      release(child, code)
    }
  }

  function toggle(node: TreeNode) {
    if (isImposed(node) || isLocked(node)) return
    const isOn = isSelected(node)
    choose(node, isOn ? [] : offeredCodes(node), !isOn)
    release(node)
  }

  function toggleRole(node: TreeNode, code: RoleCode) {
    if (isRoleImposed(node, code) || isRoleLocked(node, code)) return
    const own = new Set(choices.get(node.item.id))
    if (!own.delete(code)) own.add(code)
    choose(node, [...own], true)
    release(node, code)
  }

  function setAll(nodes: readonly TreeNode[], wanted: boolean) {
    for (const node of nodes) {
      if (isSelected(node) !== wanted) toggle(node)
      if (node.children) setAll(node.children, wanted)
    }
  }

  const tickOf = (isOn: boolean, isFromAbove: boolean, isFixed: boolean): Tick =>
    !isOn ? 'off' : isFixed ? 'locked' : isFromAbove ? 'imposed' : 'on'

  const associationOn = (id: ItemId, isChosen: (code: RoleCode) => boolean): ItemAssociation => ({
    item: { id },
    roles: roles.filter(({ code }) => isChosen(code)).map(role => ({ role })),
  })

  return {
    toggle,
    toggleRole,
    setAll,
    isSelected,
    offered,
    tick: (node: TreeNode) => tickOf(isSelected(node), isImposed(node), isLocked(node)),
    roleTick: (node: TreeNode, code: RoleCode) => tickOf(hasRole(node, code), isRoleImposed(node, code), isRoleLocked(node, code)),

    /** Initialises the roles with the existing ones of a hierarchy from the server. */
    take(nodes: Iterable<TreeNode>) {
      for (const node of nodes) {
        const codes = offeredCodes(node).filter(code => held(node).includes(code))
        choose(node, codes, held(node).length > 0)
      }
    },

    /** Roles assigned directly to items, sorted by id. */
    chosen: () =>
      [...choices].sort(([one], [other]) => (one < other ? -1 : 1)).map(([id, codes]) => associationOn(id, code => codes.has(code))),

    /** Converts the roles for saving: each item with all its roles, including inherited ones and those that aren't offered here. */
    associations: (nodes: Iterable<TreeNode>): ItemAssociation[] =>
      [...nodes].flatMap(node => {
        const shown = offeredCodes(node)
        const hidden = (node.item.roleAssociations ?? []).filter(({ code }) => !shown.includes(code))
        const { item, roles } = associationOn(node.item.id, code => shown.includes(code) && hasRole(node, code))
        return isSelected(node) || hidden.length ? { item, roles: [...roles, ...hidden.map(role => ({ role }))] } : []
      }),
  }
}

/** Converts `chosen` for saving: for all items of the latest hierarchy, and for others that were loaded in the tree. */
export function associationsOf(
  chosen: readonly ItemAssociation[],
  rules: RoleTicksRules,
  hierarchy: readonly Item[],
  loaded: readonly TreeNode[],
) {
  const stored = [...everyNode(hierarchy.map(item => branchOf(item)))]
  const known = new Set(stored.map(({ item }) => item.id))
  const others = [...everyNode(loaded)].filter(({ item }) => !known.has(item.id))
  return roleTicks(rules, chosen).associations([...stored, ...others])
}

/** Existing roles in a hierarchy, as `chosen` for `roleTicks`. */
export function rolesIn(hierarchy: readonly Item[], rules: RoleTicksRules) {
  const ticks = roleTicks(rules)
  ticks.take(everyNode(hierarchy.map(item => branchOf(item))))
  return ticks.chosen()
}
