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

/** What the cursor says where it stands. */
export interface Balloon {
  /** On the axis of categories or times, when it isn't the position in the data. */
  at?: number
  title: string
  lines?: string[]
  values: { text: string; name?: string; color?: string }[]
}

/** The data behind a chart, for a file of its own. */
export interface ChartTable {
  /** Without an ending. */
  fileName: string
  head: string[]
  rows: (string | number | null)[][]
}

/** What stands in the frame of a chart. */
export interface Drawing {
  isEmpty: boolean
  /** The categories stand below each other. */
  isRotated?: boolean
  /** It has no axes. */
  isRound?: boolean
  /** Draws on a canvas: faster, but without texts that can be selected and read aloud. */
  isLong?: boolean
  option: ChartOption
  /** By the position in the data of the first series. */
  balloon: (index: number) => Balloon | undefined
  /** Gets the part of the time axis across which the mouse was dragged. */
  pickSpan?: (from: number, until: number) => void
}

/** One that can be taken along, as a picture and as data. */
export interface Chart extends Drawing {
  table: () => ChartTable
  /** For a picture, which has no page around it. */
  legend?: readonly LegendEntry[]
}

/** The colours of the page; a picture has no style sheet to take them from. */
export const ink = '#17303a'
const softInk = '#526870'
const line = '#dde5e8'
export const font = `'Public Sans Variable', system-ui, sans-serif`
export const textStyle = { color: softInk, fontFamily: font, fontSize: 12 }

/** Whether there is no room for texts beside a chart. */
export const isNarrow = () => innerWidth < 481
/** The title of the value axis. */
export const sideTitle = (name: string) => (isNarrow() ? '' : name)

/** A chart has no room for more than two decimals. */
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

/** The time of day, and the date where a day begins. */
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

/** The balloon answers for the whole category, so a column itself needs no reaction. */
export const columns = { type: 'bar', barCategoryGap: '50%', barMaxWidth: 96, silent: true } as const

const faded = (color: string, alpha: number) =>
  color.replace(/^#(.)(.)(.)$/, '#$1$1$2$2$3$3')
  + Math.round(alpha * 255)
    .toString(16)
    .padStart(2, '0')

/** A column; that of the period in progress is pale, with a dashed edge. */
export const columnStyle = (color: string, { alpha, dashLength }: RowStyle) => ({
  color: alpha < 1 ? faded(color, alpha) : color,
  ...(dashLength && { borderColor: color, borderWidth: 1.5, borderType: [dashLength, dashLength / 2] }),
})

/** What a chart needs besides its own option. */
export const drawnOption = ({ option }: Drawing): ChartOption => ({
  animation: false,
  textStyle,
  grid: { left: 8, right: 12, top: 36, bottom: 8 },
  ...option,
})

/** What the cursor needs on top. */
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
