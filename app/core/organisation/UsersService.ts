import type { CategoryId, GroupVrkId, ItemId, RoleId, UserId, UserVrkId } from '../ids'
import type { User } from './records'
import { userTypes } from '../constants'
import { normaliseWord, type Role, type UserCategory } from '../records'
import { eachRow } from '../server/normalise'
import { getAuthResourcePath, getResourcePath } from '../server/restUtils'
import { get, getList, getPage, given, type PageQuery, put, putFor, saveFor } from '../server/server'
import { normaliseUser } from './records'

export interface UsersFilter {
  roleId?: RoleId[]
  roleCode?: string | string[]
  categoryId?: CategoryId[]
  activeAccount?: boolean | null
  /** False finds only locked accounts. */
  unlockedAccount?: boolean | null
}

/** A user being edited, or created, with an initial password. */
export type UserDraft = Partial<User> & { password?: string; passwordConfirmation?: string }

export interface ItemAssociation {
  item: { id: ItemId }
  roles: { role: Role }[]
}

const users = () => getResourcePath('users')

export const getUserById = (id: UserVrkId) => get<User>(getResourcePath('users/:id'), { id }).then(normaliseUser)

export const getUsers = (page?: PageQuery, filter?: UsersFilter, groupId?: GroupVrkId, supplierUsers?: boolean) =>
  getPage<User>(users(), page, filter, given({ groupId, supplierUsers })).then(eachRow(normaliseUser))

export const getEditableUsers = (page?: PageQuery, filter?: UsersFilter, groupId?: GroupVrkId, supplierUsers?: boolean) =>
  getPage<User>(users(), page, filter, { ...given({ groupId, supplierUsers }), editableOnly: true }).then(eachRow(normaliseUser))

export const getMaintenanceAssistants = (page?: PageQuery, itemId?: ItemId) =>
  getPage<User>(users(), page, { roleCode: userTypes.MNT_MAINTENANCE_ASSISTANCE }, given({ itemId })).then(eachRow(normaliseUser))

export const getPrdUsers = (page?: PageQuery, itemId?: ItemId) =>
  getPage<User>(users(), page, { roleCode: [userTypes.PRD_SUPERVISOR, userTypes.PRD_OPERATOR] }, given({ itemId })).then(
    eachRow(normaliseUser),
  )

export const getPrdOperators = (page?: PageQuery, itemId?: ItemId | ItemId[], categoryId?: CategoryId) =>
  getPage<User>(users(), page, { roleCode: userTypes.PRD_OPERATOR }, given({ itemId, categoryId })).then(eachRow(normaliseUser))

export const saveUser = (draft: UserDraft) => saveFor<User>(users(), draft).then(normaliseUser)

export const enableUser = (id: UserVrkId) => put(getResourcePath('users/:id/activateAccount'), {}, { id })
export const disableUser = (id: UserVrkId) => put(getResourcePath('users/:id/deactivateAccount'), {}, { id })

export const changePassword = (id: UserId, form: object = {}) => put(getAuthResourcePath('users/:id/passwordChange'), form, { id })
export const unlockUser = (id: UserId) => put(getAuthResourcePath('users/:id/unlockAccount'), {}, { id })

export const getAssociatedItems = <Item>(id: UserVrkId, page: PageQuery = {}, rootOnly = false) =>
  getList<Item>(getResourcePath('users/:id/items'), { id, ...given({ rootOnly, ...page }) })

export const getChildrenAssociatedItems = <Item>(parentId: ItemId, id: UserVrkId, page: PageQuery = {}) =>
  getList<Item>(getResourcePath('users/:id/items'), { id, ...given({ parentId, ...page }) })

export const getItemsHierarchy = <Item>(id: UserVrkId, page: PageQuery = {}, groupId?: GroupVrkId, managed = false) =>
  getList<Item>(getResourcePath('users/:id/itemsHierarchy'), { id, ...given({ ...page, groupId }), managed })

export const associateItems = (id: UserVrkId, itemAssociations: ItemAssociation[]) =>
  putFor<User>(getResourcePath('users/:id/items'), { itemAssociations }, { id }).then(normaliseUser)

export const getOwnProfile = () => get<User>(getResourcePath('users/ownProfile')).then(normaliseUser)
export const updateProfile = (profile: UserDraft) => putFor<User>(getResourcePath('users/ownProfile'), profile).then(normaliseUser)
/** The same, for a change that is repeated until there is a response. */
export const autosaveProfile = (profile: UserDraft) => put(getResourcePath('users/ownProfile'), profile, undefined, { mayGiveUp: true })

export const searchCategories = (page?: PageQuery, moduleCode?: string, editable?: boolean) =>
  getPage<UserCategory>(getResourcePath('userCategories'), page, {}, given({ moduleCode, editable })).then(eachRow(normaliseWord))

/** How many business units the logged user manages. */
export const getBuManagement = () => get<{ total: number }>(getResourcePath('users/businessUnitsManagement'))

export const updatePrice = (id: UserVrkId, hourlyPrice: number | null) =>
  putFor<User>(getResourcePath('users/:id/price'), { hourlyPrice }, { id }).then(normaliseUser)
