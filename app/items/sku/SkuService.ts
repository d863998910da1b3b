import type { ItemId, SkuId } from '@/core/ids'
import type { RoleCode } from '@/core/constants'
import type { Bom, NewSku, Sku, SkuFamily } from '../records'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getPage, type PageQuery, put, putFor, remove, saveFor } from '@/core/server/server'
import { normaliseSku } from '../records'

export interface SkuFilter {
  code?: string
  familyId?: SkuFamily['id'][]
  lineId?: ItemId | ItemId[]
  active?: boolean | null
  /** Role of the current production page. */
  roleCode?: RoleCode | null
}

const path = (rest = '') => getModuleResourcePath('sku', `sku${rest}`)

export const getSkuList = (page?: PageQuery, filter?: SkuFilter) => getPage<Sku>(path(), page, filter).then(eachRow(normaliseSku))
export const getSkuById = (id: SkuId) => get<Sku>(path('/:id'), { id }).then(normaliseSku)
export const saveSku = (sku: Sku | NewSku) => saveFor<Sku>(path(), sku).then(normaliseSku)
export const deleteSkuById = (id: SkuId) => remove(path('/:id'), { id })
export const enableSku = (id: SkuId) => put(path('/:id/activation'), {}, { id })
export const disableSku = (id: SkuId) => put(path('/:id/deactivation'), {}, { id })

/** Saves only the lines of the SKU. */
export const saveLineAssociations = (sku: Sku) => putFor<Sku>(path('/:id/lines'), sku, { id: sku.id }).then(normaliseSku)

export const saveBom = (id: SkuId, bom: Bom) => putFor<Sku>(path('/:id/bom'), bom, { id }).then(normaliseSku)
