import type { BarSeriesOption, CustomSeriesOption, FunnelSeriesOption, LineSeriesOption, PieSeriesOption } from 'echarts/charts'
import type { GridComponentOption, MarkAreaComponentOption, MarkLineComponentOption, TooltipComponentOption } from 'echarts/components'
import type { ComposeOption } from 'echarts/core'
import type { RowStyle } from '@/core/dates/statsUtils'
import type { LegendEntry } from '@/core/dialogs/graphLegendModal'
import { writeDate } from '@/core/dates/dates'
import { writeNumber as write } from '@/core/texts/numbers'
import { balloonBox } from './balloonBox'

export type ChartSeries = BarSeriesOption | LineSeriesOption
export type ChartOption = ComposeOption<
  | ChartSeries
  | CustomSeriesOption
  | FunnelSeriesOption
  | PieSeriesOption
  | GridComponentOption
  | MarkAreaComponentOption
  | MarkLineComponentOption
  | TooltipComponentOption
>

/** Content of a tooltip. */
export interface Balloon {
  /** Position on the axis, if it isn't the index. */
  at?: number
  title: string
  lines?: string[]
  values: { text: string; name?: string; color?: string }[]
}

/** Data of a chart for a CSV or Excel file. */
export interface ChartTable {
  /** Without extension. */
  fileName: string
  head: string[]
  rows: (string | number | null)[][]
}

/** A chart without export. */
export interface Drawing {
  isEmpty: boolean
  /** Horizontal bars. */
  isRotated?: boolean
  /** Pie or funnel chart without axes. */
  isRound?: boolean
  /** For many values: renders on a canvas instead of SVG, which is faster, but has no selectable text. */
  isLong?: boolean
  option: ChartOption
  /** Tooltip for an index in the data of the first series. */
  balloon: (index: number) => Balloon | undefined
  /** Called when the user selects a part of the time axis with the mouse. */
  pickSpan?: (from: number, until: number) => void
}

/** A chart that can be exported as an image and as data. */
export interface Chart extends Drawing {
  table: () => ChartTable
  /** Legend in exported images. */
  legend?: readonly LegendEntry[]
}

/** Same colours as in the style sheet, which exported images can't use. */
export const ink = '#17303a'
const softInk = '#526870'
const line = '#dde5e8'
export const font = `'Public Sans Variable', system-ui, sans-serif`
export const textStyle = { color: softInk, fontFamily: font, fontSize: 12 }

/** Whether there is no room for labels beside a chart. */
export const isNarrow = () => innerWidth < 481
/** Title of the value axis; hidden on narrow screens. */
export const sideTitle = (name: string) => (isNarrow() ? '' : name)

/** Formats a number with at most two decimals. */
export const writeNumber = (value: number) => write(value, 2)

export const axisTitle = (name: string) => ({ name, nameTextStyle: { ...textStyle, fontWeight: 600, align: 'left' } }) as const
const quietAxis = { axisLine: { lineStyle: { color: line } }, axisTick: { show: false }, axisLabel: textStyle } as const

export const categoryAxis = (name: string, labels: string[]) =>
  ({
    type: 'category',
    data: labels,
    ...quietAxis,
    ...axisTitle(name),
    nameLocation: 'middle',
    axisLabel: { ...textStyle, rotate: 45, lineHeight: 16, hideOverlap: true, showMinLabel: true },
  }) as const

/** Label of the time axis: the time, or the date at midnight. */
function writeTime(time: number) {
  const date = new Date(time)
  return writeDate(date, date.getSeconds() ? 'HH:mm:ss' : date.getHours() || date.getMinutes() ? 'HH:mm' : 'd MMM')
}
export const timeAxis = { type: 'time', ...quietAxis, axisLabel: { ...textStyle, hideOverlap: true, formatter: writeTime } } as const

export const valueAxis = (name: string, write: (value: number) => string) =>
  ({
    type: 'value',
    ...quietAxis,
    ...axisTitle(name),
    axisLine: { show: false },
    axisLabel: { ...textStyle, formatter: (value: number) => write(value) },
    splitLine: { lineStyle: { color: line } },
  }) as const

/** Columns are silent, since the tooltip belongs to the whole category. */
export const columns = { type: 'bar', barCategoryGap: '50%', barMaxWidth: 96, silent: true } as const

const faded = (color: string, alpha: number) =>
  color.replace(/^#(.)(.)(.)$/, '#$1$1$2$2$3$3')
  + Math.round(alpha * 255)
    .toString(16)
    .padStart(2, '0')

/** Style of a column; the current period is paler, with a dashed border. */
export const columnStyle = (color: string, { alpha, dashLength }: RowStyle) => ({
  color: alpha < 1 ? faded(color, alpha) : color,
  ...(dashLength && { borderColor: color, borderWidth: 1.5, borderType: [dashLength, dashLength / 2] }),
})

/** Adds the common options to those of a chart. */
export const drawnOption = ({ option }: Drawing): ChartOption => ({
  animation: false,
  textStyle,
  grid: { left: 8, right: 12, top: 36, bottom: 8 },
  ...option,
})

/** Options for the tooltip. */
export const balloonOption = ({ balloon, isRound }: Drawing): ChartOption => ({
  tooltip: {
    show: !isRound,
    trigger: 'axis',
    axisPointer: { type: 'shadow', shadowStyle: { color: '#444', opacity: 0.1 } },
    confine: true,
    className: 'chart-balloon',
    formatter(points) {
      const shown = balloon([points].flat()[0]?.dataIndex ?? -1)
      return shown ? balloonBox(shown) : ''
    },
  },
})
