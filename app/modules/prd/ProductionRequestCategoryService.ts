import type { RequestCategory } from '@/requests/records'
import { modules } from '@/core/constants'
import { normaliseWord } from '@/core/records'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getPage, type PageQuery } from '@/core/server/server'

/** The server requires a search text, even an empty one. */
export const searchCategories = (page: PageQuery = {}) =>
  getPage<RequestCategory>(getModuleResourcePath(modules.prd, 'productionRequestCategories'), page, {}, { search: page.search ?? '' }).then(
    eachRow(normaliseWord),
  )
