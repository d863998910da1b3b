import type { ItemType, ModuleCode, RoleCode } from '@/core/constants'
import type { GroupVrkId, ItemId } from '@/core/ids'
import type { Item, NewItem } from './records'
import { allRows } from '@/core/server/allRows'
import { eachRow } from '@/core/server/normalise'
import { getResourcePath } from '@/core/server/restUtils'
import { get, getIfAny, getList, getPage, given, type PageQuery, postFor, putFor, remove, saveFor } from '@/core/server/server'
import { normaliseItem } from './records'

export interface ItemsFilter {
  type?: ItemType[]
  /** Descriptions of tags. */
  tag?: string[]
  name?: string
  code?: string
  inventoryNumber?: string
  serialNumber?: string
  producer?: string
  /** Only items on which the user has this role. */
  roleCode?: RoleCode | null
  businessUnitId?: ItemId
}

export interface ItemsScope {
  /** Items of a customer; default: the user's own group. */
  groupId?: GroupVrkId | null
  /** Returns only the most important properties, for select fields. */
  shortInfo?: boolean
  /** `NONE`: all modules. */
  moduleCode?: ModuleCode | 'NONE'
}

const items = () => getResourcePath('items')
const item = () => getResourcePath('items/:id')

const scopeOf = ({ moduleCode, ...scope }: ItemsScope) => given({ ...scope, moduleCode: moduleCode === 'NONE' ? null : moduleCode })

export const getRootItems = (page?: PageQuery, scope: ItemsScope = {}, roleCode?: RoleCode | null) =>
  getPage<Item>(items(), page, {}, { rootOnly: true, ...scopeOf(scope), ...given({ roleCode }) }).then(eachRow(normaliseItem))

/** Searches the whole tree. */
export const getAllItems = (page?: PageQuery, filter?: ItemsFilter, scope: ItemsScope = {}) =>
  getPage<Item>(items(), page, filter, { rootOnly: false, ...scopeOf(scope) }).then(eachRow(normaliseItem))

/** Children of an item; all of them unless a page is given. */
export const getChildrenById = (parentId: ItemId, page?: PageQuery, shortInfo?: boolean) =>
  getPage<Item>(items(), page, {}, { parentId, ...given({ shortInfo }) }).then(eachRow(normaliseItem))

/** All children of a parent, or the root items of a group. */
export const getItemsIn = (parentId?: ItemId | null, groupId?: GroupVrkId | null) =>
  allRows(page => (parentId ? getChildrenById(parentId, page) : getRootItems(page, { groupId })))

export const getItemById = (id: ItemId, descendantsInfo?: boolean) =>
  get<Item>(item(), { id, ...given({ descendantsInfo }) }).then(normaliseItem)
export const saveItem = (saved: Item | NewItem) => saveFor<Item>(items(), saved).then(normaliseItem)
export const deleteItemById = (id: ItemId) => remove(item(), { id })

/** Saves only the users' roles on the item. */
export const saveUsersAssociation = (saved: Item) =>
  putFor<Item>(getResourcePath('items/:id/users'), saved, { id: saved.id }).then(normaliseItem)

/** Copies an item with its descendants; without a destination, the copy becomes a root item. */
export const cloneItem = (id: ItemId, destination: ItemId | null) =>
  postFor<Item>(getResourcePath('items/:id/clone'), { destination }, { id }).then(normaliseItem)

export const getMaintenanceItems = (page?: PageQuery) =>
  getPage<Item>(getResourcePath('items/maintenanceAssistance'), page).then(eachRow(normaliseItem))

/** Complete hierarchy of all branches that contain lines. */
export const getLinesHierarchy = () => getList<Item>(getResourcePath('items/linesHierarchy')).then(eachRow(normaliseItem))

/** Empty if the group has no business unit. */
export const getDefaultBuLine = () => getIfAny<Item>(getResourcePath('items/defaultBULine'))
