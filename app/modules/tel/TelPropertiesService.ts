import type { PropertyId, PropertyState, Threshold } from './records'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getWrapped, type PageQuery, putForAny, searchList } from '@/core/server/server'

const path = (rest: string) => getModuleResourcePath(modules.tel, `properties/${rest}`)

/** Latest values of properties; of all of them at once unless a page is given. */
export const getPropertiesByList = (ids: PropertyId[], { pag = undefined, lim = undefined }: PageQuery = {}) =>
  searchList<PropertyState>(path('search'), { ids, pag: pag ?? null, lim: lim ?? null })

export const getThresholds = (id: PropertyId) => getWrapped<{ thresholds: Threshold[] }>(path(':id/thresholds'), { thresholds: [] }, { id })
/** Replaces all thresholds of a property. */
export const postThresholds = (id: PropertyId, thresholds: Threshold[]) => putForAny(path(':id/thresholds'), { thresholds }, { id })
