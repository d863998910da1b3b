import type { LineSeriesOption } from 'echarts/charts'
import type { Balloon, ChartSeries, Drawing } from '@/components/charts/chart'
import type { Span } from '@/components/charts/zoomWindow'
import type { Request } from '@/requests/records'
import type { Sampling } from '../../records'
import type { StageTimeline } from './stageTimeline'
import { axisTitle, textStyle, timeAxis, valueAxis, writeNumber } from '@/components/charts/chart'
import { vrkColors } from '@/core/constants'
import { writeDate } from '@/core/dates/dates'
import { iconMapFn } from '@/core/icons/registry'
import { t } from '@/core/texts/translationsService'
import { linesOf, type Measure, visibleMaximum } from './stageLines'

export interface StageChart {
  timeline: StageTimeline
  measure: Measure
  now: number
  color: string
  /** In-process controls: so many, evenly before so many pieces. */
  controls?: { count?: number | null; pieces?: number | null; color?: string }
  isMobile?: boolean
  /** The part that is shown, when it isn't the whole. */
  zoom?: Span
  pickSpan?: Drawing['pickSpan']
}

/** What every chart of a stage is told. */
export interface StageChartInputs {
  values: readonly Sampling[]
  now: number
  graphColor: string
  requests?: readonly Request[]
  /** Nothing but the lines, for a card. */
  full?: boolean
  isMobile?: boolean
}

/** The registry keeps the box of the drawing behind it. */
const requestIcon = () => `path://${iconMapFn('fa-comment')?.icon.split('|')[0]}`

const cut = (text: string) => (text.length > 60 ? `${text.slice(0, 60)}...` : text)

/** The count of each control, by its number less one. */
export const controlsAt = ({ count, pieces }: NonNullable<StageChart['controls']>) =>
  count && pieces ? Array.from({ length: count }, (_, index) => (pieces / (count + 1)) * (index + 1)) : []

/** What the cursor says of the requests around it, and of the count there. */
function balloonOf({ timeline, measure, color }: StageChart, at: number, reach: number): Balloon {
  const sampling = timeline.points.findLast(({ timestamp }) => timestamp === at)
  // An icon is as wide as many samplings of a long stage: all of them tell of its request.
  const marks = timeline.marks.filter(({ time }) => Math.abs(time - at) <= reach)
  const write = (value: number) => writeNumber(value) + measure.unit
  const counts = sampling
    ? ([
        [measure.valueName(sampling), measure.value(sampling), color],
        [measure.targetName, measure.target(sampling)],
      ] as const)
    : []
  return {
    at,
    title: writeDate(at, 'dd MMM HH:mm:ss'),
    lines: marks.map(({ request }) => cut(request.title)),
    values: [
      ...marks.map(({ request, isOpening }) => ({
        text: request.code,
        name: t(isOpening ? 'opening' : 'closure').toUpperCase(),
        color: vrkColors.info,
      })),
      ...counts.flatMap(([name, value, color]) => (typeof value === 'number' ? { text: write(value), name: t(name), color } : [])),
    ],
  }
}

/** What stands behind the lines: the present, the controls and the pauses. */
function guidesOf({ timeline, now, controls = {} }: StageChart): Pick<LineSeriesOption, 'markArea' | 'markLine'> {
  const guide = (text: string, color: string, end: 'Start' | 'End') =>
    ({
      lineStyle: { color, width: 2, type: 'solid' },
      label: { ...textStyle, formatter: text, fontSize: 10, position: `inside${end}Top` },
    }) as const
  return {
    markArea: {
      silent: true,
      itemStyle: { color: '#efefef' },
      data: timeline.pauses.map(([start, end]) => [{ xAxis: start }, { xAxis: end }]),
    },
    markLine: {
      symbol: 'none',
      silent: true,
      data: [
        { ...guide(t('now').toUpperCase(), vrkColors.info, 'End'), xAxis: now },
        ...controlsAt(controls).map((pieces, index) => ({
          ...guide(`${t('ipc').toUpperCase()} ${index + 1}`, controls.color || vrkColors.primary, 'Start'),
          yAxis: pieces,
        })),
      ],
    },
  }
}

/** Pieces or scraps of a stage over time, against what was planned. */
export function stageChart(given: StageChart): Drawing {
  const { timeline, measure, now, color, isMobile = false, zoom, pickSpan } = given
  const [from, until] = zoom ?? [timeline.points[0]?.timestamp ?? now, timeline.points.at(-1)?.timestamp ?? now]
  // No chart is wider than the window, and the lines are as thick as four columns of pixels.
  const { target, measured, forecast } = linesOf(timeline, measure, innerWidth / 4, zoom)

  const stops = [...new Set([...[...target, ...measured, ...forecast].map(([time]) => time), ...timeline.marks.map(({ time }) => time)])]
    .filter(time => time >= from && time <= until)
    .sort((one, other) => one - other)

  const line = { type: 'line', silent: true, showSymbol: false, color } as const
  const requestLine = { ...line, color: vrkColors.info } as const
  const unseen = { opacity: 0 }
  const series: ChartSeries[] = [
    // Where the cursor stops: the others leave out some times each.
    { ...line, ...guidesOf(given), data: stops.map(time => [time, 0]), lineStyle: unseen },
    { ...line, data: target, lineStyle: { width: 2, opacity: 0.5 }, areaStyle: { opacity: 0.15 } },
    { ...line, data: measured, lineStyle: { width: 5, cap: 'round', join: 'round' } },
    { ...line, data: forecast, lineStyle: { width: 5, type: [8, 8] } },
    {
      ...line,
      data: timeline.last ? [[timeline.last.timestamp, measure.value(timeline.last) ?? null]] : [],
      showSymbol: true,
      symbol: 'circle',
      symbolSize: 14,
    },
    {
      ...requestLine,
      data: timeline.helped.flatMap(([start, end]) => [
        [start, 0],
        [end, 0],
        [end, null],
      ]),
      lineStyle: { width: 10, cap: 'butt' },
    },
    {
      ...requestLine,
      data: timeline.marks.map(({ time }) => [time, 0]),
      lineStyle: unseen,
      showSymbol: true,
      symbol: requestIcon(),
      symbolSize: 20,
      symbolOffset: [0, '-60%'],
    },
  ]

  const values = valueAxis(isMobile ? '' : t(measure.title), writeNumber)
  const top = zoom && visibleMaximum(timeline, measure, zoom)

  return {
    isEmpty: false,
    isLong: true,
    pickSpan,
    option: {
      // Above is the room of a title.
      ...(isMobile && { grid: { left: 8, right: 12, top: 12, bottom: 8 } }),
      xAxis: {
        ...timeAxis,
        ...axisTitle(isMobile ? '' : t('time')),
        nameLocation: 'middle',
        min: from,
        max: until,
        axisPointer: { type: 'line', lineStyle: { color } },
      },
      yAxis: {
        ...values,
        ...(top && { min: 0, max: top + Math.trunc(top / 100), axisLabel: { ...values.axisLabel, showMaxLabel: false } }),
      },
      series,
    },
    balloon(index) {
      const at = stops[index]
      return at === undefined ? undefined : balloonOf(given, at, (until - from) / 100)
    },
  }
}
