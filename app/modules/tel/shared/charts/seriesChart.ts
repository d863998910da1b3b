import type { BarSeriesOption, LineSeriesOption } from 'echarts/charts'
import type { PropertyChartData, SeriesPoint } from '../../records'
import { axisTitle, categoryAxis, type Chart, type ChartSeries, columns, type Drawing, sideTitle, textStyle, timeAxis, valueAxis } from '@/components/charts/chart'
import { vrkColors } from '@/core/constants'
import { writeDate } from '@/core/dates/dates'
import { t } from '@/core/texts/translationsService'
import { colorOf, getChartTitle, writeValue } from '../values'
import { longestStep, rowsToDraw } from './series'

export interface SeriesChart {
  data: PropertyChartData
  /** In order, each time once. */
  points: readonly SeriesPoint[]
  /** The part of them that is seen. */
  shown: readonly SeriesPoint[]
  isColumn?: boolean
  pickSpan?: Drawing['pickSpan']
}

/** So many points still have room for a dot each. */
const mostDots = 150

const shorten = (text: string) => text.length > 8 ? `${text.slice(0, 7)}...` : text

/** Statistics as lines and thresholds as bands across the chart, each named at its right end. */
function guidesOf({ statsValues, thresholds }: PropertyChartData): Pick<LineSeriesOption & BarSeriesOption, 'markArea' | 'markLine'> {
  const label = { ...textStyle, fontSize: 9 }
  const guide = (name: string, value: number, color: string, width: number) => ({
    name, yAxis: value, lineStyle: { color, width, type: 'solid' as const }, label: { ...label, position: 'end' as const, formatter: () => name },
  })
  const bands = (thresholds ?? []).flatMap(({ description, min, max, color }) => {
    const [from, to] = [min ?? max, max ?? min]
    return typeof from === 'number' && typeof to === 'number' ? { name: shorten(description), color, from, to } : []
  })
  return {
    markArea: { silent: true, data: bands.map(({ name, color, from, to }) => [{ yAxis: from, itemStyle: { color, opacity: 0.1 }, label: { ...label, show: from < to, position: 'right', formatter: () => name } }, { yAxis: to }]) },
    markLine: {
      silent: true,
      symbol: 'none',
      data: [
        ...Object.entries(statsValues ?? {}).map(([name, value]) => guide(name, value, '#000000', name === 'μ' ? 3 : 1)),
        // A band is named at its middle, where none of its neighbours is.
        ...bands.flatMap(({ name, color, from, to }) => from < to ? [guide('', from, color, 4), guide('', to, color, 4)] : [guide(name, to, color, 4)]),
      ],
    },
  }
}

/** A line in the colours of its points: each colour has a line of its own, with gaps where another one goes on. */
function coloredLines(rows: (readonly SeriesPoint[])[], colorAt: (point: SeriesPoint) => string, hasDots: boolean): LineSeriesOption[] {
  const lines = new Map<string, NonNullable<LineSeriesOption['data']>>()
  const dot = { symbol: 'circle', symbolSize: 5 } as const
  for (const row of rows) {
    let data: NonNullable<LineSeriesOption['data']> | undefined
    for (const point of row) {
      const color = colorAt(point)
      const value = [point.timestamp, point.value]
      const own = lines.get(color) ?? []
      lines.set(color, own)
      if (data !== own) {
        data?.push({ value }, [point.timestamp, null])
        data = own
      }
      own.push(hasDots || row.length === 1 ? { value, ...dot } : value)
    }
    data?.push([row.at(-1)!.timestamp, null])
  }
  return [...lines].map(([color, data]) => ({ type: 'line', silent: true, symbol: 'none', color, lineStyle: { width: 1.5 }, data }))
}

/** The values of a property over time, each in the colour of its threshold. */
export function seriesChart({ data, points, shown, isColumn = false, pickSpan }: SeriesChart): Chart {
  const [from, until] = [shown[0]?.timestamp ?? 0, shown.at(-1)?.timestamp ?? 0]
  const { thresholds } = data
  const colorAt = ({ value }: SeriesPoint) => thresholds ? colorOf(value, thresholds) ?? vrkColors.primary : vrkColors.info
  // No chart is wider than the window, and neither a line nor the hand that points at it is as fine as a pixel.
  const longest = longestStep(shown)
  const rows = rowsToDraw(shown, longest, innerWidth / 4)
  const drawn = isColumn ? rows.flat() : rowsToDraw(shown, longest, innerWidth / 8).flat()

  const isOneDay = new Date(from).toDateString() === new Date(until).toDateString()
  const title = getChartTitle(data)
  const values = valueAxis(sideTitle(t('quantity')), writeValue)

  const lines = (): ChartSeries[] => [
    // Where the cursor stops.
    { type: 'line', silent: true, symbol: 'none', lineStyle: { opacity: 0 }, data: drawn.map(({ timestamp, value }) => [timestamp, value]), ...guidesOf(data) },
    ...coloredLines(rows, colorAt, shown.length <= mostDots),
  ]
  const bars = (): ChartSeries[] => [{
    ...columns, barCategoryGap: '50%', data: drawn.map(point => ({ value: point.value, itemStyle: { color: colorAt(point) } })), ...guidesOf(data),
  }]

  return {
    isEmpty: false,
    isLong: true,
    pickSpan: pickSpan && ((one, other) => isColumn ? pickSpan(drawn[Math.max(0, Math.round(one))]?.timestamp ?? from, drawn[Math.round(other)]?.timestamp ?? until) : pickSpan(one, other)),
    option: {
      grid: { left: 8, right: 60, top: 36, bottom: 8 },
      xAxis: isColumn
        ? { ...categoryAxis(t('time'), drawn.map(({ timestamp }) => writeDate(timestamp, isOneDay ? 'HH:mm:ss' : 'dd MMM yyyy'))), axisLabel: { ...textStyle, hideOverlap: true } }
        : { ...timeAxis, ...axisTitle(t('time')), nameLocation: 'middle', min: from, max: until },
      yAxis: { ...values, scale: !isColumn },
      series: isColumn ? bars() : lines(),
    },
    balloon(index) {
      const point = drawn[index]
      return point && { at: isColumn ? undefined : point.timestamp, title: writeDate(point.timestamp, 'dd MMM yyyy HH:mm:ss'), values: [{ text: writeValue(point.value), color: colorAt(point) }] }
    },
    table: () => ({
      fileName: title.toLowerCase(),
      head: [t('value'), t('time')],
      rows: points.map(({ timestamp, value }) => [value, writeDate(timestamp, 'yyyy-MM-dd HH:mm:ss')]),
    }),
  }
}
