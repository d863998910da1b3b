/*
 * Manages groups and users under the `management` path: users can be reached directly or through
 * the group they belong to. Lists, single records and saved records are normalised before they are
 * returned. Enabling and disabling only send a request and leave the record passed in as it was,
 * so a caller that shows its state has to update it.
 */
import type { GroupVrkId, UserVrkId } from '../ids'
import type { Group, User } from './records'
import type { UserDraft, UsersFilter } from './UsersService'
import { eachRow } from '../server/normalise'
import { getResourcePath } from '../server/restUtils'
import { get, getPage, type PageQuery, put, saveFor } from '../server/server'
import { normaliseGroup, normaliseUser } from './records'

export interface GroupsFilter {
  active?: boolean | null
}

/**
 * `rest` has no leading slash, as it is added here: `users` becomes `management/users`.
 */
const path = (rest: string) => getResourcePath(`management/${rest}`)

export const getGroups = (page?: PageQuery, filter?: GroupsFilter) =>
  getPage<Group>(path('groups'), page, filter).then(eachRow(normaliseGroup))
export const getGroupById = (id: GroupVrkId) => get<Group>(path('groups/:id'), { id }).then(normaliseGroup)
export const saveGroup = (group: Partial<Group>) => saveFor<Group>(path('groups'), group).then(normaliseGroup)
/**
 * Takes the whole group and sends its `vrkId` as `:id`. A group also has an `id` of another type,
 * which must not be used here.
 */
export const enableGroup = ({ vrkId }: Group) => put(path('groups/:id/activation'), {}, { id: vrkId })
export const disableGroup = ({ vrkId }: Group) => put(path('groups/:id/deactivation'), {}, { id: vrkId })

/**
 * Here `rest` is empty or starts with a slash: `/activateAccount` gives
 * `groups/:groupId/users/:id/activateAccount`.
 */
const groupUser = (rest: string) => path(`groups/:groupId/users/:id${rest}`)

/**
 * The group's id is passed apart from the filter, because it fills `:groupId` in the path.
 */
export const getUsersByGroup = (groupId: GroupVrkId, page?: PageQuery, filter?: UsersFilter) =>
  getPage<User>(path('groups/:groupId/users'), page, filter, { groupId }).then(eachRow(normaliseUser))
export const saveUserByGroup = (user: UserDraft, groupId: GroupVrkId) =>
  saveFor<User>(path('groups/:groupId/users'), user, { groupId }).then(normaliseUser)
export const enableUserByGroup = ({ vrkId }: User, groupId: GroupVrkId) => put(groupUser('/activateAccount'), {}, { groupId, id: vrkId })
export const disableUserByGroup = ({ vrkId }: User, groupId: GroupVrkId) => put(groupUser('/deactivateAccount'), {}, { groupId, id: vrkId })

export const getUsers = (page?: PageQuery, filter?: UsersFilter) => getPage<User>(path('users'), page, filter).then(eachRow(normaliseUser))
export const getUserById = (id: UserVrkId) => get<User>(path('users/:id'), { id }).then(normaliseUser)
export const saveUser = (user: UserDraft) => saveFor<User>(path('users'), user).then(normaliseUser)
export const enableUser = ({ vrkId }: User) => put(path('users/:id/activateAccount'), {}, { id: vrkId })
export const disableUser = ({ vrkId }: User) => put(path('users/:id/deactivateAccount'), {}, { id: vrkId })
