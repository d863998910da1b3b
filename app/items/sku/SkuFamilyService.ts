import type { SkuFamily } from '../records'
import { normaliseWord } from '@/core/records'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getPage } from '@/core/server/server'

/** Returns all matching families unless a limit is given. */
export const getSkuFamily = (search = '', lim?: number) =>
  getPage<SkuFamily>(getModuleResourcePath('sku', 'skuFamilies'), {}, {}, { search, ...(lim && { lim, pag: 1 }) }).then(
    eachRow(normaliseWord),
  )
