import type { MaintenanceComponent, RequestCategory } from '@/requests/records'
import { modules } from '@/core/constants'
import { normaliseWord } from '@/core/records'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getPage, type PageQuery } from '@/core/server/server'

/** The server requires the search text, even if it is empty. */
const search =
  <Word extends { description: string }>(resource: string) =>
  (page: PageQuery = {}) =>
    getPage<Word>(getModuleResourcePath(modules.maintenance, resource), page, {}, { search: page.search ?? '' }).then(
      eachRow(normaliseWord),
    )

export const searchMalfunctionCategories = search<RequestCategory>('malfunctionCategories')
export const searchComponents = search<MaintenanceComponent>('components')
