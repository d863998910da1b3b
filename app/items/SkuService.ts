/*
 * Loads a single SKU by its id through the path of the `sku` module.
 */
import type { SkuId } from '@/core/ids'
import type { Sku } from './records'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get } from '@/core/server/server'

export const getSkuById = (id: SkuId) => get<Sku>(getModuleResourcePath('sku', 'sku/:id'), { id })
