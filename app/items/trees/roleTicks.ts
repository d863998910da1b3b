import type { RoleCode } from '@/core/constants'
import type { GroupId, GroupVrkId } from '@/core/ids'
import type { ItemAssociation } from '@/core/organisation/UsersService'
import type { Role } from '@/core/records'
import type { OwnerGroup } from '../records'
import type { Tick } from './TickMark.vue'
import type { TreeNode } from './useTree'
import { userTypes } from '@/core/constants'
import { sameGroup } from '@/core/organisation/GroupService'

const { MNT_MAINTENANCE_ASSISTANCE, MNT_MANAGER, MNT_OPERATOR } = userTypes

/** An item in short form needn't tell, but it belongs to whom the one above it belongs. */
const ownerOf = ({ item, parent }: TreeNode): OwnerGroup | undefined => item.ownerGroup ?? (parent ? ownerOf(parent) : undefined)

/** Which of a user's roles can be given on an item of some group; `userGroupId` is the customer whose user it is. */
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

interface Choice {
  isSelected: boolean
  roles: Set<RoleCode>
}

export interface RoleTicksRules {
  roles: readonly Role[]
  lockedRoles?: readonly Role[] | null
  userGroupId?: GroupVrkId | null
}

/**
 * The roles that a user gets on the items of a tree. Only what was chosen on an item itself is kept; what it has from above
 * follows from that. Something selected above an item reaches it too, and can't be taken away there.
 */
export function roleTicks({ roles, lockedRoles, userGroupId }: RoleTicksRules) {
  const choices = new Map<TreeNode, Choice>()
  const lockedCodes = new Set(lockedRoles?.map(role => role.code))

  const offered = (node: TreeNode) => rolesFor(ownerOf(node), roles, userGroupId)

  /** The roles that the user holds by now. */
  const held = ({ item }: TreeNode) => (item.roleAssociations ?? []).map(role => role.code)

  const choiceOf = (node: TreeNode): Choice => {
    let choice = choices.get(node)
    if (!choice) choices.set(node, (choice = { isSelected: held(node).length > 0, roles: new Set(held(node)) }))
    return choice
  }

  const isSelected = (node: TreeNode): boolean => choiceOf(node).isSelected || isImposed(node)
  const isImposed = ({ parent }: TreeNode) => parent !== null && isSelected(parent)

  const hasRole = (node: TreeNode, code: RoleCode): boolean =>
    isSelected(node) && (choiceOf(node).roles.has(code) || isRoleImposed(node, code))
  const isRoleImposed = ({ parent }: TreeNode, code: RoleCode) => parent !== null && hasRole(parent, code)

  const isRoleLocked = (node: TreeNode, code: RoleCode): boolean =>
    lockedCodes.has(code) && (held(node).includes(code) || (node.parent !== null && isRoleLocked(node.parent, code)))
  const isLocked = (node: TreeNode) => offered(node).some(({ code }) => isRoleLocked(node, code))

  /** Everything beneath an item starts over, except for what is locked. */
  function release(node: TreeNode, code?: RoleCode) {
    for (const child of node.children ?? []) {
      const choice = choiceOf(child)
      for (const role of code ? [code] : choice.roles) if (!isRoleLocked(child, role)) choice.roles.delete(role)
      if (!code) choice.isSelected = isLocked(child)
      release(child, code)
    }
  }

  function toggle(node: TreeNode) {
    if (isImposed(node) || isLocked(node)) return
    const choice = choiceOf(node)
    choice.isSelected = !choice.isSelected
    if (choice.isSelected) choice.roles = new Set(offered(node).map(role => role.code))
    release(node)
  }

  function toggleRole(node: TreeNode, code: RoleCode) {
    if (isRoleImposed(node, code) || isRoleLocked(node, code)) return
    const choice = choiceOf(node)
    if (!choice.roles.delete(code)) choice.roles.add(code)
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

  return {
    toggle,
    toggleRole,
    setAll,
    isSelected,
    offered,
    tick: (node: TreeNode) => tickOf(isSelected(node), isImposed(node), isLocked(node)),
    roleTick: (node: TreeNode, code: RoleCode) => tickOf(hasRole(node, code), isRoleImposed(node, code), isRoleLocked(node, code)),

    /** As it is saved: each selected item with its roles, also those from above. A role that isn't offered here is not taken away either. */
    associations: (nodes: Iterable<TreeNode>): ItemAssociation[] =>
      [...nodes].flatMap(node => {
        const shown = offered(node)
        const hidden = (node.item.roleAssociations ?? []).filter(({ code }) => !shown.some(role => role.code === code))
        const chosen = isSelected(node) ? shown.filter(({ code }) => hasRole(node, code)) : []
        return isSelected(node) || hidden.length
          ? { item: { id: node.item.id }, roles: [...chosen, ...hidden].map(role => ({ role })) }
          : []
      }),
  }
}
