import type { Id } from '@/core/ids'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getPage, type PageQuery, postFor, putFor, remove } from '@/core/server/server'

export interface WarehouseType {
  id: Id<'warehouse type'>
  name: string
}

const path = (rest: string) => getModuleResourcePath(modules.wrh, rest)

/** Without a page all types of the group. */
export const searchTypes = (page?: PageQuery) => getPage<WarehouseType>(path('warehouseTypes'), page)
export const saveType = (type: Partial<WarehouseType>) => type.id
  ? putFor<WarehouseType>(path('warehouseTypes/:id'), type, { id: type.id })
  : postFor<WarehouseType>(path('warehouseTypes'), type)
export const deleteTypeById = (id: WarehouseType['id']) => remove(path('warehouseTypes/:id'), { id })
