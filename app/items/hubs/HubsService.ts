import type { ItemId } from '@/core/ids'
import type { Group } from '@/core/organisation/records'
import type { HubId, HubLogEntry, LogState, Sensor, SensorHub } from './records'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getList, getPage, getWrapped, type PageQuery, postForWrapped, putFor, putForAny, remove, saveFor } from '@/core/server/server'
import { normaliseHub, normaliseSensor } from './records'

export interface HubsFilter {
  group?: Pick<Group, 'vrkId' | 'name'> | null
}

/** An edited hub; new sensors have no id and position yet. */
export type HubDraft = Partial<Omit<SensorHub, 'sensors'>> & { sensors: Partial<Sensor>[] }

export interface LogsFilter {
  level: string
  since?: string
  until?: string
  since_timestamp?: number
  until_timestamp?: number
}

const path = (rest: string) => getModuleResourcePath('hub', rest)

export const getHubs = (page?: PageQuery, { group }: HubsFilter = {}) =>
  group?.vrkId
    ? getPage<SensorHub>(path('hubs/groups/:id'), page, {}, { id: group.vrkId }).then(eachRow(normaliseHub))
    : getPage<SensorHub>(path('hubs'), page).then(eachRow(normaliseHub))
export const getHubById = (id: HubId) => get<SensorHub>(path('hubs/:id'), { id }).then(normaliseHub)
export const saveHub = (hub: HubDraft) => saveFor<SensorHub>(path('hubs'), hub).then(normaliseHub)
export const deleteHubById = (id: HubId) => remove(path('hubs/:id'), { id })

/** Saves the items assigned to sensors; returns all sensors of the hub. */
export const saveSensors = (id: HubId, sensors: Sensor[]) =>
  postForWrapped<{ results: Sensor[] }>(path('hubs/:id/sensors'), sensors, { results: [] }, { id }).then(eachRow(normaliseSensor))
/** Sensors assigned to an item. */
export const getAvailableSensors = (itemId: ItemId) => getList<Sensor>(path('sensors'), { itemId }).then(eachRow(normaliseSensor))
export const editSamplingSpeed = ({ id, samplingSpeed: minutes }: Pick<Sensor, 'id' | 'samplingSpeed'>) =>
  putForAny<Sensor>(path('sensors/:id/samplingSpeed'), { sensorId: id, minutes }, { id })

export const getLogs = (id: HubId, page: PageQuery, filter: LogsFilter) => getPage<HubLogEntry>(path('hubs/:id/logs'), page, filter, { id })
export const setLog = (id: HubId, state: LogState) => putFor<LogState>(path('hubs/:id/log'), { id, ...state }, { id })
/** Log levels in their order. */
export const getLogLevel = () => getWrapped<{ levels: string[] }>(path('hubs/log/levels'), { levels: [] })
