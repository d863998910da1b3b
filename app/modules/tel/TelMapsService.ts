/*
 * Loads, saves and deletes telemetry maps. Whatever returns a map applies `normaliseMap` first,
 * including the answer to a save, so callers should go on with the returned map rather than the
 * one they passed in.
 */
import type { MapId, TelMap } from './records'
import { modules } from '@/core/constants'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getPage, type PageQuery, remove, saveFor } from '@/core/server/server'
import { normaliseMap } from './records'

const maps = (rest = '') => getModuleResourcePath(modules.tel, `telemetryMaps${rest}`)

export const getMaps = (page?: PageQuery) => getPage<TelMap>(maps(), page).then(eachRow(normaliseMap))
export const getMapById = (id: MapId) => get<TelMap>(maps('/:id'), { id }).then(normaliseMap)
export const saveMap = (map: Partial<TelMap>) => saveFor<TelMap>(maps(), map).then(normaliseMap)
export const deleteMapById = (id: MapId) => remove(maps('/:id'), { id })
