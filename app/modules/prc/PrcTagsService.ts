import type { OrderTag } from './orders/records'
import { normaliseWord } from '@/core/records'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getPage } from '@/core/server/server'
import { searched } from '../prd/PrdTemplatesService'

/** The words for orders and their templates; a limit asks for the first so many. */
export const searchTags = (search = '', limit?: number) =>
  getPage<OrderTag>(getModuleResourcePath('production-order-templating', 'productionOrderTags'), {}, {}, searched(search, limit)).then(
    eachRow(normaliseWord),
  )
