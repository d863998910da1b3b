import type { PropertyChartData, PropertyType, Threshold, Value } from '../records'
import { t } from '@/core/texts/translationsService'
import { limitDecimal } from '@/core/utils'

/** Name of a type of value, or its abbreviation. */
export const telValuetype = (type: unknown, isShort = false) =>
  typeof type === 'string' && type ? t(isShort ? `TEL_${type}_SM` : `TEL_${type}`) : ''

/** Formats a value: numbers with at most 4 decimals, others unchanged. */
export const writeValue = (value?: Value | null) => (typeof value === 'number' ? limitDecimal(value, 4) : String(value ?? '-'))

/** Title of a property's chart, also used as file name. */
export function getChartTitle({ property: { type, name } }: Pick<PropertyChartData, 'property'>, isSpaced = false) {
  return telValuetype(type, true).toUpperCase() + (isSpaced ? ' - ' : '-') + name
}

const isBound = (bound?: number | null) => typeof bound === 'number'

/** Colour of a value's threshold; if there are several, the last one counts. */
export const colorOf = (value: Value | null | undefined, thresholds: readonly Threshold[]) =>
  typeof value === 'number'
    ? thresholds.findLast(({ min, max }) => (!isBound(min) || value >= min) && (!isBound(max) || value <= max))?.color
    : undefined

/** Types of charts with their icons; the first one is the default. */
const numberCharts = { tel_graph_line: 'fa-line-chart', tel_graph_col: 'fa-bar-chart' }
const countCharts = { tel_graph_pie: 'fa-pie-chart', tel_graph_funnel: 'fa-filter' }
export const chartIcons = { ...numberCharts, ...countCharts }
export type ChartKind = keyof typeof chartIcons
export const isSeriesKind = (kind: ChartKind) => kind in numberCharts
export const chartKindsOf = (type: PropertyType) =>
  Object.keys(type === 'NUMERIC' ? numberCharts : countCharts) as [ChartKind, ...ChartKind[]]

/** Sensors send values every few seconds, so an older value indicates a fault. */
const oldAge = 5 * 60_000
export const isOld = (timestamp: number, now: number) => now - timestamp > oldAge
