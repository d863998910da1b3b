/*
 * Requests for telemetry items: listing and loading them, switching their telemetry on or off, and
 * managing favourite properties. Items pass through `normaliseTelemetryItem` before callers get
 * them, whether they come singly or in a page, while properties are returned as the server sends
 * them.
 */
import type { RoleCode } from '@/core/constants'
import type { ItemId } from '@/core/ids'
import type { PropertyId, TelemetryItem, TelemetryProperty } from './records'
import { modules } from '@/core/constants'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getList, getPage, type PageQuery, post, remove } from '@/core/server/server'
import { normaliseTelemetryItem } from './records'

const items = (rest = '') => getModuleResourcePath(modules.tel, `telemetrizedItems${rest}`)

/** With `roleCode`: only items on which the user has this role. */
export const getItems = (page?: PageQuery, filter?: { roleCode?: RoleCode | null }) =>
  getPage<TelemetryItem>(items(), page, filter).then(eachRow(normaliseTelemetryItem))
export const getItemById = (id: ItemId, maxPropertiesNum?: number) =>
  get<TelemetryItem>(items('/:id'), { id, maxPropertiesNum }).then(normaliseTelemetryItem)

/**
 * The body is empty because the id in the address says everything; the third argument fills `:id`.
 */
export const activate = (id: ItemId) => post(items('/:id/activation'), {}, { id })
export const deactivate = (id: ItemId) => post(items('/:id/deactivation'), {}, { id })

export const getProperties = (id: ItemId) => getList<TelemetryProperty>(items('/:id/properties'), { id })
export const getFavoriteProp = (id: ItemId) => getList<TelemetryProperty>(items('/:id/favoriteProperties'), { id })
/**
 * Adding sends the property in the body, whereas `removeFavoriteProp` names it in the address.
 */
export const setFavoriteProp = (id: ItemId, propertyId: PropertyId) => post(items('/:id/favoriteProperties'), { propertyId }, { id })
export const removeFavoriteProp = (id: ItemId, propId: PropertyId) => remove(items('/:id/favoriteProperties/:propId'), { id, propId })
