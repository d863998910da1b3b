import type { GroupVrkId, UserVrkId } from '../ids'
import type { Group, User } from './records'
import type { UserDraft, UsersFilter } from './UsersService'
import { getResourcePath } from '../server/restUtils'
import { get, getPage, type PageQuery, postFor, put, putFor } from '../server/server'

export interface GroupsFilter {
  active?: boolean | null
}

const path = (rest: string) => getResourcePath(`management/${rest}`)

export const getGroups = (page?: PageQuery, filter?: GroupsFilter) => getPage<Group>(path('groups'), page, filter)
export const getGroupById = (id: GroupVrkId) => get<Group>(path('groups/:id'), { id })
export const saveGroup = (group: Partial<Group>) =>
  group.vrkId ? putFor<Group>(path('groups/:id'), group, { id: group.vrkId }) : postFor<Group>(path('groups'), group)
export const enableGroup = ({ vrkId }: Group) => put(path('groups/:id/activation'), {}, { id: vrkId })
export const disableGroup = ({ vrkId }: Group) => put(path('groups/:id/deactivation'), {}, { id: vrkId })

const groupUser = (rest = '') => path(`groups/:groupId/users/:id${rest}`)

export const getUsersByGroup = (groupId: GroupVrkId, page?: PageQuery, filter?: UsersFilter) =>
  getPage<User>(path('groups/:groupId/users'), page, filter, { groupId })
export const saveUserByGroup = (user: UserDraft, groupId: GroupVrkId) =>
  user.vrkId ? putFor<User>(groupUser(), user, { groupId, id: user.vrkId }) : postFor<User>(path('groups/:groupId/users'), user, { groupId })
export const enableUserByGroup = ({ vrkId }: User, groupId: GroupVrkId) => put(groupUser('/activateAccount'), {}, { groupId, id: vrkId })
export const disableUserByGroup = ({ vrkId }: User, groupId: GroupVrkId) => put(groupUser('/deactivateAccount'), {}, { groupId, id: vrkId })

export const getUsers = (page?: PageQuery, filter?: UsersFilter) => getPage<User>(path('users'), page, filter)
export const getUserById = (id: UserVrkId) => get<User>(path('users/:id'), { id })
export const saveUser = (user: UserDraft) =>
  user.vrkId ? putFor<User>(path('users/:id'), user, { id: user.vrkId }) : postFor<User>(path('users'), user)
export const enableUser = ({ vrkId }: User) => put(path('users/:id/activateAccount'), {}, { id: vrkId })
export const disableUser = ({ vrkId }: User) => put(path('users/:id/deactivateAccount'), {}, { id: vrkId })
