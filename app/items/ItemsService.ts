import type { ItemType, ModuleCode, RoleCode } from '@/core/constants'
import type { GroupVrkId, ItemId } from '@/core/ids'
import type { Item, NewItem } from './records'
import { eachRow } from '@/core/server/normalise'
import { getResourcePath } from '@/core/server/restUtils'
import { get, getIfAny, getList, getPage, given, type PageQuery, postFor, putFor, remove, saveFor } from '@/core/server/server'
import { normaliseItem } from './records'

export interface ItemsFilter {
  type?: ItemType[]
  /** Descriptions. */
  tag?: string[]
  name?: string
  code?: string
  inventoryNumber?: string
  serialNumber?: string
  producer?: string
  /** Only items on which the logged user holds the role. */
  roleCode?: RoleCode | null
  businessUnitId?: ItemId
}

export interface ItemsScope {
  /** The customer whose tree is asked for; without it the own one is. */
  groupId?: GroupVrkId | null
  /** Asks for the short form, enough for choosers. */
  shortInfo?: boolean
  /** `NONE` stands for all of them. */
  moduleCode?: ModuleCode | 'NONE'
}

const items = () => getResourcePath('items')
const item = () => getResourcePath('items/:id')

const scopeOf = ({ moduleCode, ...scope }: ItemsScope) => given({ ...scope, moduleCode: moduleCode === 'NONE' ? null : moduleCode })

export const getRootItems = (page?: PageQuery, scope: ItemsScope = {}, roleCode?: RoleCode | null) =>
  getPage<Item>(items(), page, {}, { rootOnly: true, ...scopeOf(scope), ...given({ roleCode }) }).then(eachRow(normaliseItem))

/** Finds items anywhere in the tree. */
export const getAllItems = (page?: PageQuery, filter?: ItemsFilter, scope: ItemsScope = {}) =>
  getPage<Item>(items(), page, filter, { rootOnly: false, ...scopeOf(scope) }).then(eachRow(normaliseItem))

/** Without a page all of them. */
export const getChildrenById = (parentId: ItemId, page?: PageQuery, shortInfo?: boolean) =>
  getPage<Item>(items(), page, {}, { parentId, ...given({ shortInfo }) }).then(eachRow(normaliseItem))

/** All that stand directly beneath a parent, or at the top of a group's tree. */
export const getItemsIn = (parentId?: ItemId | null, groupId?: GroupVrkId | null) =>
  parentId ? getChildrenById(parentId) : getRootItems({}, { groupId })

export const getItemById = (id: ItemId, descendantsInfo?: boolean) =>
  get<Item>(item(), { id, ...given({ descendantsInfo }) }).then(normaliseItem)
export const saveItem = (saved: Item | NewItem) => saveFor<Item>(items(), saved).then(normaliseItem)
export const deleteItemById = (id: ItemId) => remove(item(), { id })

/** Takes only the roles of people from the item. */
export const saveUsersAssociation = (saved: Item) =>
  putFor<Item>(getResourcePath('items/:id/users'), saved, { id: saved.id }).then(normaliseItem)

/** Copies an item with all that is beneath it; without a destination the copy becomes a top item. */
export const cloneItem = (id: ItemId, destination: ItemId | null) =>
  postFor<Item>(getResourcePath('items/:id/clone'), { destination }, { id }).then(normaliseItem)

export const getMaintenanceItems = (page?: PageQuery) =>
  getPage<Item>(getResourcePath('items/maintenanceAssistance'), page).then(eachRow(normaliseItem))

/** The branches that lead to a line, whole. */
export const getLinesHierarchy = () => getList<Item>(getResourcePath('items/linesHierarchy')).then(eachRow(normaliseItem))

/** Nothing but an empty record when the group has no business unit. */
export const getDefaultBuLine = () => getIfAny<Item>(getResourcePath('items/defaultBULine'))
