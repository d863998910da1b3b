import type { SkuId } from '@/core/ids'
import type { Sku } from './records'
import { getModuleResourcePath } from '@/core/restUtils'
import { get } from '@/core/server'

export const getSkuById = (id: SkuId) => get<Sku>(getModuleResourcePath('sku', 'sku/:id'), { id })
