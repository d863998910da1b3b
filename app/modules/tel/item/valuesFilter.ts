/*
 * Remembers the values filter of each item in the session storage, under a key containing the
 * item's id. What is read back is checked field by field, and `initialFilter` replaces it if
 * anything doesn't fit.
 */
import type { ItemId } from '@/core/ids'
import { isRecord, readStored, writeStored } from '@/core/storage'
import { refreshSpeedList } from '../constants'
import { initialFilter, type TelValuesFilter } from '../SensorDataService'

const keyOf = (id: ItemId) => `tel-item-details-filter-${id}`

/**
 * One bad field rejects the whole filter: a `polling` of 7000 isn't among the offered intervals,
 * so even valid properties are dropped.
 */
const isFilter = (filter: unknown): filter is TelValuesFilter =>
  isRecord(filter)
  && Array.isArray(filter.propertyId)
  && filter.propertyId.every(id => ['string', 'number'].includes(typeof id))
  && (filter.reliable === null || typeof filter.reliable === 'boolean')
  && typeof filter.live === 'boolean'
  && (refreshSpeedList as readonly unknown[]).includes(filter.polling)
  && [filter.since, filter.until].every(end => end === undefined || end === null || end instanceof Date)

/** The last filter of this item in the current session. */
export const storedFilter = (id: ItemId) =>
  readStored(sessionStorage, keyOf(id), (entry): entry is { filterObj: TelValuesFilter } => isRecord(entry) && isFilter(entry.filterObj))
    ?.filterObj ?? initialFilter
export const keepFilter = (id: ItemId, filterObj: TelValuesFilter) => writeStored(sessionStorage, keyOf(id), { filterObj })
