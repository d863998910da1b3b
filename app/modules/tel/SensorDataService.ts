/*
 * Reads an item's stored sensor values as pages, chart series or an exported sheet. The filter
 * chosen on screen first goes through `queryOf`, which drops the reload settings, and the
 * resulting query is then passed to one of the three requests.
 */
import type { ItemId } from '@/core/ids'
import type { PropertyChartData, PropertyId, SensorValue } from './records'
import { impExpFileType, modules } from '@/core/constants'
import { authorisedLink, fillAddress, getModuleResourcePath } from '@/core/server/restUtils'
import { getPage, getWrapped, type PageQuery } from '@/core/server/server'
import { type FileFormat, saveSheet } from '@/core/server/sheetFiles'
import { refreshSpeedList } from './constants'

/** Filter for an item's values and charts. */
export interface TelValuesFilter {
  /** Empty: all properties. */
  propertyId: PropertyId[]
  /** Null: both reliable and unreliable values. */
  reliable: boolean | null
  /** Reloads the values regularly. */
  live: boolean
  /** Interval in milliseconds. */
  polling: number
  since?: Date | null
  until?: Date | null
}

/**
 * `storedFilter` hands out this same object when nothing valid is stored, so changing it in place
 * would alter the default for other items.
 */
export const initialFilter: TelValuesFilter = { propertyId: [], reliable: true, live: true, polling: refreshSpeedList[0] }

export type ValuesQuery = ReturnType<typeof queryOf>
export function queryOf({ propertyId, reliable, since, until }: TelValuesFilter) {
  // The period is sent in milliseconds and only if both ends are set; with `since` alone, the
  // query has neither end.
  const period = since && until ? { since: since.getTime(), until: until.getTime() } : {}
  return { propertyId, reliable, ...period }
}

const path = (rest: string) => getModuleResourcePath(modules.tel, `sensorData/${rest}`)

/** Sorted from newest to oldest. */
export const getData = (id: ItemId, page: PageQuery, query: ValuesQuery) => getPage<SensorValue>(path(':id'), page, query, { id })
export const getChartData = (id: ItemId, query: ValuesQuery) =>
  getWrapped<{ data: PropertyChartData[] }>(path('chart/:id'), { data: [] }, { id, ...query })

/**
 * The id and format are filled in before the link is authorised, the query afterwards.
 */
export const dataExport = (id: ItemId, query: ValuesQuery, format: FileFormat = impExpFileType.xlsx) =>
  saveSheet(fillAddress(authorisedLink(fillAddress(path(':id/export'), { id, format })), query), 'sensor_data_log', format)
