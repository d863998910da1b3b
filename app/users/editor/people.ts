import type { GroupId, GroupVrkId, UserVrkId } from '@/core/ids'
import type { User } from '@/core/organisation/records'
import type { UserDraft, UsersFilter } from '@/core/organisation/UsersService'
import type { PageResult } from '@/core/records'
import type { PageQuery } from '@/core/server/server'
import { type RoleCode, userTypes } from '@/core/constants'
import * as ManagementService from '@/core/organisation/ManagementService'
import * as UsersService from '@/core/organisation/UsersService'
import { isSuperAdmin } from '@/core/session/authUserUtils'

/** Whose record is edited, and how the server takes it. */
export interface Editable {
  kind: 'self' | 'own' | 'customer' | 'group' | 'superAdmins' | 'salesAgents'
  /** Of the customer or of the group; the own group needs none. */
  groupId?: GroupVrkId
  /** What everybody among them is, unless told otherwise. */
  usualRole?: RoleCode
  getUser: (id: UserVrkId) => Promise<User>
  saveUser: (user: UserDraft) => Promise<User>
  /** Missing where nobody can be added. */
  getUsers?: (page: PageQuery, filter: UsersFilter) => Promise<PageResult<User>>
}

/** The people that a page shows. */
export interface People extends Editable {
  kind: Exclude<Editable['kind'], 'self'>
  /** The platform's own people, who work with no group's items and modules. */
  isStaff?: boolean
  getUsers: (page: PageQuery, filter: UsersFilter) => Promise<PageResult<User>>
  enableUser: (user: User) => Promise<unknown>
  disableUser: (user: User) => Promise<unknown>
}

export const ownProfile: Editable = {
  kind: 'self',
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

/** A user's own group goes by the identifier that pages and requests use. */
const withGroup = (user: UserDraft, groupId: GroupVrkId): UserDraft => ({ ...user, group: { id: groupId as unknown as GroupId } })

export const peopleOfCustomer = (groupId: GroupVrkId): People => ({
  ...ownPeople,
  kind: 'customer',
  groupId,
  usualRole: userTypes.MNT_OPERATOR,
  saveUser: user => UsersService.saveUser(withGroup(user, groupId)),
  getUsers: (page, filter) => UsersService.getEditableUsers(page, filter, groupId),
})

export const peopleOfGroup = (groupId: GroupVrkId): People => ({
  kind: 'group',
  groupId,
  getUser: ManagementService.getUserById,
  saveUser: user => ManagementService.saveUserByGroup(withGroup(user, groupId), groupId),
  getUsers: (page, filter) => ManagementService.getUsersByGroup(groupId, page, filter),
  enableUser: user => ManagementService.enableUserByGroup(user, groupId),
  disableUser: user => ManagementService.disableUserByGroup(user, groupId),
})

const staff = (kind: People['kind'], usualRole: RoleCode): People => ({
  kind,
  isStaff: true,
  usualRole,
  getUser: ManagementService.getUserById,
  saveUser: ManagementService.saveUser,
  getUsers: ManagementService.getUsers,
  enableUser: ManagementService.enableUser,
  disableUser: ManagementService.disableUser,
})

export const superAdmins = staff('superAdmins', userTypes.SUPER_ADMIN)
export const salesAgents = staff('salesAgents', userTypes.SALES_AGENT)
