import type { MapId, TelMap } from './records'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getPage, type PageQuery, remove, saveFor } from '@/core/server/server'

const maps = (rest = '') => getModuleResourcePath(modules.tel, `telemetryMaps${rest}`)

export const getMaps = (page?: PageQuery) => getPage<TelMap>(maps(), page)
export const getMapById = (id: MapId) => get<TelMap>(maps('/:id'), { id })
export const saveMap = (map: Partial<TelMap>) => saveFor<TelMap>(maps(), map)
export const deleteMapById = (id: MapId) => remove(maps('/:id'), { id })
