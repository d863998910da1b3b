import type { BarSeriesOption, CustomSeriesOption, LineSeriesOption } from 'echarts/charts'
import type { PropertyChartData, SeriesPoint } from '../../records'
import {
  axisTitle,
  categoryAxis,
  type Chart,
  type ChartSeries,
  columns,
  type Drawing,
  sideTitle,
  textStyle,
  timeAxis,
  valueAxis,
} from '@/components/charts/chart'
import { vrkColors } from '@/core/constants'
import { writeDate } from '@/core/dates/dates'
import { t } from '@/core/texts/translationsService'
import { colorOf, getChartTitle, writeValue } from '../values'
import { maxGap, linesToDraw } from './series'

export interface SeriesChart {
  data: PropertyChartData
  /** Sorted by time, without duplicates. */
  points: readonly SeriesPoint[]
  /** The visible part of the points. */
  shown: readonly SeriesPoint[]
  isColumn?: boolean
  pickSpan?: Drawing['pickSpan']
}

/** Maximum number of points that are marked with dots. */
const mostDots = 150

const shorten = (text: string) => (text.length > 8 ? `${text.slice(0, 7)}...` : text)

interface Guide {
  name: string
  color: string
  width: number
  from: number
  to: number
}

/** Horizontal lines for statistics, and areas for thresholds. */
const guidesOf = ({ statsValues, thresholds }: PropertyChartData): Guide[] => [
  ...Object.entries(statsValues ?? {}).map(([name, value]) => ({
    name,
    color: '#000000',
    width: name === 'μ' ? 3 : 1,
    from: value,
    to: value,
  })),
  ...(thresholds ?? []).flatMap(({ description, min, max, color }) => {
    const [from, to] = [min ?? max, max ?? min]
    return typeof from === 'number' && typeof to === 'number' ? { name: shorten(description), color, width: 4, from, to } : []
  }),
]

const marksOf = (guides: readonly Guide[]): Pick<LineSeriesOption & BarSeriesOption, 'markArea' | 'markLine'> => ({
  markArea: {
    silent: true,
    data: guides
      .filter(({ from, to }) => from < to)
      .map(({ color, from, to }) => [{ yAxis: from, itemStyle: { color, opacity: 0.1 } }, { yAxis: to }]),
  },
  markLine: {
    silent: true,
    symbol: 'none',
    label: { show: false },
    // By default, ECharts rounds positions to two decimals.
    precision: -1,
    data: guides.flatMap(({ color, width, from, to }) =>
      [...new Set([from, to])].map(value => ({ yAxis: value, lineStyle: { color, width, type: 'solid' as const } })),
    ),
  },
})

const nameHeight = 12

/** Labels of the lines at the right edge, moved apart where they would overlap. */
const guideLabels = (guides: readonly Guide[]): CustomSeriesOption => ({
  type: 'custom',
  silent: true,
  tooltip: { show: false },
  // Excluded from the range of the axes.
  encode: { x: -1, y: -1 },
  data: [0],
  renderItem({ coordSys }, api) {
    const { x, y: top, width, height } = coordSys as unknown as Record<'x' | 'y' | 'width' | 'height', number>
    const bottom = top + height
    const heightOf = (value: number) => api.coord([0, value])[1]!
    const names = guides
      .map(({ name, from, to }) => ({ name, high: heightOf(to), low: heightOf(from) }))
      .filter(({ high, low }) => low >= top && high <= bottom)
      // The middle of the visible part of an area.
      .map(({ name, high, low }) => ({ name, y: (Math.max(high, top) + Math.min(low, bottom)) / 2 }))
      .sort((one, other) => one.y - other.y)
    names.forEach((name, index) => (name.y = Math.max(name.y, (names[index - 1]?.y ?? -Infinity) + nameHeight)))
    names.reduceRight((below, name) => (name.y = Math.min(name.y, below - nameHeight)), bottom + nameHeight)
    return {
      type: 'group',
      children: names.map(({ name, y }) => ({
        type: 'text',
        x: x + width + 5,
        y,
        style: { text: name, fill: textStyle.color, font: `9px ${textStyle.fontFamily}`, verticalAlign: 'middle' },
      })),
    }
  },
})

/** Multicoloured line: one series per colour, with gaps where another colour continues. */
function coloredLines(rows: (readonly SeriesPoint[])[], colorAt: (point: SeriesPoint) => string, hasDots: boolean): LineSeriesOption[] {
  const lines = new Map<string, NonNullable<LineSeriesOption['data']>>()
  // A single value has no line, so its dot is larger.
  const dot = { symbol: 'circle', symbolSize: rows.length === 1 && rows[0]!.length === 1 ? 14 : 5 } as const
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
  // Above the lines for statistics and thresholds.
  return [...lines].map(([color, data]) => ({ type: 'line', silent: true, z: 6, symbol: 'none', color, lineStyle: { width: 1.5 }, data }))
}

/** Chart of a property's values over time, in the colours of their thresholds. */
export function seriesChart({ data, points, shown, isColumn = false, pickSpan }: SeriesChart): Chart {
  const [from, until] = [shown[0]?.timestamp ?? 0, shown.at(-1)?.timestamp ?? 0]
  const { thresholds } = data
  const colorAt = ({ value }: SeriesPoint) => (thresholds ? (colorOf(value, thresholds) ?? vrkColors.primary) : vrkColors.info)
  // Maximum number of points, based on the width of the window.
  const longest = maxGap(shown)
  const rows = linesToDraw(shown, longest, innerWidth / 4)
  const drawn = isColumn ? rows.flat() : linesToDraw(shown, longest, innerWidth / 8).flat()

  const isOneDay = new Date(from).toDateString() === new Date(until).toDateString()
  const title = getChartTitle(data)
  const values = valueAxis(sideTitle(t('quantity')), writeValue)

  const guides = guidesOf(data)
  const lines = (): ChartSeries[] => [
    // Invisible line for the tooltip.
    {
      type: 'line',
      silent: true,
      symbol: 'none',
      lineStyle: { opacity: 0 },
      data: drawn.map(({ timestamp, value }) => [timestamp, value]),
      ...marksOf(guides),
    },
    ...coloredLines(rows, colorAt, shown.length <= mostDots),
  ]
  const bars = (): ChartSeries[] => [
    {
      ...columns,
      barCategoryGap: '50%',
      data: drawn.map(point => ({ value: point.value, itemStyle: { color: colorAt(point) } })),
      ...marksOf(guides),
    },
  ]

  return {
    isEmpty: false,
    isLong: true,
    pickSpan:
      pickSpan
      && ((one, other) =>
        isColumn
          ? pickSpan(drawn[Math.max(0, Math.round(one))]?.timestamp ?? from, drawn[Math.round(other)]?.timestamp ?? until)
          : pickSpan(one, other)),
    option: {
      grid: { left: 8, right: 60, top: 36, bottom: 8 },
      xAxis: isColumn
        ? {
            ...categoryAxis(
              t('time'),
              drawn.map(({ timestamp }) => writeDate(timestamp, isOneDay ? 'HH:mm:ss' : 'dd MMM yyyy')),
            ),
            axisLabel: { ...textStyle, hideOverlap: true },
          }
        : { ...timeAxis, ...axisTitle(t('time')), nameLocation: 'middle', min: from, max: until },
      yAxis: { ...values, scale: !isColumn },
      series: [...(isColumn ? bars() : lines()), guideLabels(guides)],
    },
    balloon(index) {
      const point = drawn[index]
      return (
        point && {
          at: isColumn ? undefined : point.timestamp,
          title: writeDate(point.timestamp, 'dd MMM yyyy HH:mm:ss'),
          values: [{ text: writeValue(point.value), color: colorAt(point) }],
        }
      )
    },
    table: () => ({
      fileName: title.toLowerCase(),
      head: [t('value'), t('time')],
      rows: points.map(({ timestamp, value }) => [value, writeDate(timestamp, 'yyyy-MM-dd HH:mm:ss')]),
    }),
  }
}
