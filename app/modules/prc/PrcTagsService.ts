import type { OrderTag } from './orders/records'
import { normaliseWord } from '@/core/records'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getPage } from '@/core/server/server'
import { searchQuery } from '../prd/PrdTemplatesService'

/** Tags of orders and their templates; `limit` returns only the first ones. */
export const searchTags = (search = '', limit?: number) =>
  getPage<OrderTag>(getModuleResourcePath('production-order-templating', 'productionOrderTags'), {}, {}, searchQuery(search, limit)).then(
    eachRow(normaliseWord),
  )
