import type { PropertyChartData, PropertyType, Threshold, Value } from '../records'
import { t } from '@/core/texts/translationsService'
import { limitDecimal } from '@/core/utils'

/** What a kind of value is called, or in short. */
export const telValuetype = (type: unknown, isShort = false) =>
  typeof type === 'string' && type ? t(isShort ? `TEL_${type}_SM` : `TEL_${type}`) : ''

/** A number with at most 4 decimals, everything else as it is, even where a number was announced. */
export const writeValue = (value?: Value | null) => (typeof value === 'number' ? limitDecimal(value, 4) : String(value ?? '-'))

/** The title of a property's chart, or the name of a file of it. */
export function getChartTitle({ property: { type, name } }: Pick<PropertyChartData, 'property'>, isSpaced = false) {
  return telValuetype(type, true).toUpperCase() + (isSpaced ? ' - ' : '-') + name
}

const isBound = (bound?: number | null) => typeof bound === 'number'

/** The colour of the threshold that a value is in: of several the last one counts. */
export const colorOf = (value: Value | null | undefined, thresholds: readonly Threshold[]) =>
  typeof value === 'number'
    ? thresholds.findLast(({ min, max }) => (!isBound(min) || value >= min) && (!isBound(max) || value <= max))?.color
    : undefined

/** The kinds of charts that a property can be shown by, the usual one first. */
const numberCharts = { tel_graph_line: 'fa-line-chart', tel_graph_col: 'fa-bar-chart' }
const countCharts = { tel_graph_pie: 'fa-pie-chart', tel_graph_funnel: 'fa-filter' }
export const chartIcons = { ...numberCharts, ...countCharts }
export type ChartKind = keyof typeof chartIcons
export const isSeriesKind = (kind: ChartKind) => kind in numberCharts
export const chartKindsOf = (type: PropertyType) =>
  Object.keys(type === 'NUMERIC' ? numberCharts : countCharts) as [ChartKind, ...ChartKind[]]

/** Machines report every few seconds: after so long something is wrong with them, or with the way to here. */
const oldAge = 5 * 60_000
export const isOld = (timestamp: number, now: number) => now - timestamp > oldAge
