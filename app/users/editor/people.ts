/*
 * Describes the kinds of users that can be edited, each as an object holding the API calls for
 * them. Forms and lists call these functions without knowing which service answers or which group
 * is involved. The customer's variant is spread from `ownPeople` and both staff variants come from
 * `staff`, so a change there reaches them too.
 */
import type { GroupId, GroupVrkId, UserVrkId } from '@/core/ids'
import type { User } from '@/core/organisation/records'
import type { UserDraft, UsersFilter } from '@/core/organisation/UsersService'
import type { PageResult } from '@/core/records'
import type { PageQuery } from '@/core/server/server'
import { type RoleCode, userTypes } from '@/core/constants'
import * as ManagementService from '@/core/organisation/ManagementService'
import * as UsersService from '@/core/organisation/UsersService'
import { isSuperAdmin } from '@/core/session/authUserUtils'

/** Kind of users that are edited, with their API methods. */
export interface Editable {
  kind: 'self' | 'own' | 'customer' | 'group' | 'superAdmins' | 'salesAgents'
  /** Id of the customer or group; not needed for the user's own group. */
  groupId?: GroupVrkId
  /** Default role of new users. */
  defaultRole?: RoleCode
  getUser: (id: UserVrkId) => Promise<User>
  saveUser: (user: UserDraft) => Promise<User>
  /** Missing if users can't be added. */
  getUsers?: (page: PageQuery, filter: UsersFilter) => Promise<PageResult<User>>
}

/** The users on a page. */
export interface People extends Editable {
  /**
   * The own profile is left out, since it is a single form and not a page of users.
   */
  kind: Exclude<Editable['kind'], 'self'>
  /** Staff of the platform, who have no items and modules. */
  isStaff?: boolean
  /**
   * Required here, though optional in `Editable`, because a page has to list its users.
   */
  getUsers: (page: PageQuery, filter: UsersFilter) => Promise<PageResult<User>>
  enableUser: (user: User) => Promise<unknown>
  disableUser: (user: User) => Promise<unknown>
}

/**
 * Has no `getUsers`, so nobody can be added here.
 */
export const ownProfile: Editable = {
  kind: 'self',
  // The role is asked at each call and not when the module loads, as the session may not be known
  // by then.
  getUser: id => (isSuperAdmin() ? ManagementService.getUserById(id) : UsersService.getUserById(id)),
  saveUser: UsersService.updateProfile,
}

export const ownPeople: People = {
  kind: 'own',
  getUser: UsersService.getUserById,
  saveUser: UsersService.saveUser,
  getUsers: UsersService.getEditableUsers,
  enableUser: ({ vrkId }) => UsersService.enableUser(vrkId),
  disableUser: ({ vrkId }) => UsersService.disableUser(vrkId),
}

/** The server expects the group's `vrkId` as `id` here. */
const withGroup = (user: UserDraft, groupId: GroupVrkId): UserDraft => ({ ...user, group: { id: groupId as unknown as GroupId } })

/**
 * The spread comes first so that the entries below replace those of `ownPeople`. Loading, enabling
 * and disabling stay as they are for own users, while saving and listing carry the customer's id.
 */
export const peopleOfCustomer = (groupId: GroupVrkId): People => ({
  ...ownPeople,
  kind: 'customer',
  groupId,
  defaultRole: userTypes.MNT_OPERATOR,
  saveUser: user => UsersService.saveUser(withGroup(user, groupId)),
  getUsers: (page, filter) => UsersService.getEditableUsers(page, filter, groupId),
})

export const peopleOfGroup = (groupId: GroupVrkId): People => ({
  kind: 'group',
  groupId,
  getUser: ManagementService.getUserById,
  // The group goes along twice, in the user's data and as an argument of its own.
  saveUser: user => ManagementService.saveUserByGroup(withGroup(user, groupId), groupId),
  getUsers: (page, filter) => ManagementService.getUsersByGroup(groupId, page, filter),
  enableUser: user => ManagementService.enableUserByGroup(user, groupId),
  disableUser: user => ManagementService.disableUserByGroup(user, groupId),
})

/**
 * The two kinds of staff differ only in `kind` and default role; `isStaff` marks them as having no
 * items and modules.
 */
const staff = (kind: People['kind'], defaultRole: RoleCode): People => ({
  kind,
  isStaff: true,
  defaultRole,
  getUser: ManagementService.getUserById,
  saveUser: ManagementService.saveUser,
  getUsers: ManagementService.getUsers,
  enableUser: ManagementService.enableUser,
  disableUser: ManagementService.disableUser,
})

export const superAdmins = staff('superAdmins', userTypes.SUPER_ADMIN)
export const salesAgents = staff('salesAgents', userTypes.SALES_AGENT)
