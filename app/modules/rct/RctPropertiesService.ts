/*
 * Requests one page of an item's properties for the rule forms. `Pick` narrows only the type, so
 * the response may hold more than the three fields named here.
 */
import type { ItemId } from '@/core/ids'
import type { TelemetryProperty } from '@/modules/tel/records'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getPage, type PageQuery } from '@/core/server/server'

export type WatchableProperty = Pick<TelemetryProperty, 'id' | 'name' | 'type'>

/** Properties of an item that rules can watch. */
export const getProperties = (objectId: ItemId, page?: PageQuery) =>
  getPage<WatchableProperty>(getModuleResourcePath(modules.rct, 'properties'), page, { moduleCode: 'TEL', objectId, objectType: 'ITEM' })
