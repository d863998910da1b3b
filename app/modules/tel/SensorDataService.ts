import type { ItemId } from '@/core/ids'
import type { PropertyChartData, PropertyId, SensorValue } from './records'
import { impExpFileType, modules } from '@/core/constants'
import { authorisedLink, fillAddress, getModuleResourcePath } from '@/core/server/restUtils'
import { getPage, getWrapped, type PageQuery } from '@/core/server/server'
import { type FileFormat, saveSheet } from '@/core/server/sheetFiles'
import { refreshSpeedList } from './constants'

/** Which values an item's page and its charts show. */
export interface TelValuesFilter {
  /** Empty for all. */
  propertyId: PropertyId[]
  /** Those that can be trusted, those that can't, or all. */
  reliable: boolean | null
  /** The values are asked for again and again, */
  live: boolean
  /** after so many milliseconds. */
  polling: number
  since?: Date | null
  until?: Date | null
}

export const initialFilter: TelValuesFilter = { propertyId: [], reliable: true, live: true, polling: refreshSpeedList[0] }

/** What the server takes of it. */
export type ValuesQuery = ReturnType<typeof queryOf>
export function queryOf({ propertyId, reliable, since, until }: TelValuesFilter) {
  const period = since && until ? { since: since.getTime(), until: until.getTime() } : {}
  return { propertyId, reliable, ...period }
}

const path = (rest: string) => getModuleResourcePath(modules.tel, `sensorData/${rest}`)

/** The newest first. */
export const getData = (id: ItemId, page: PageQuery, query: ValuesQuery) => getPage<SensorValue>(path(':id'), page, query, { id })
export const getChartData = (id: ItemId, query: ValuesQuery) =>
  getWrapped<{ data: PropertyChartData[] }>(path('chart/:id'), { data: [] }, { id, ...query })

export const dataExport = (id: ItemId, query: ValuesQuery, format: FileFormat = impExpFileType.xlsx) =>
  saveSheet(fillAddress(authorisedLink(fillAddress(path(':id/export'), { id, format })), query), 'sensor_data_log', format)
