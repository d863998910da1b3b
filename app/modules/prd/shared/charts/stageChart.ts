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
  /** In-process controls, evenly distributed over the pieces. */
  controls?: { count?: number | null; pieces?: number | null; color?: string }
  isMobile?: boolean
  /** The visible time range; missing for all. */
  zoom?: Span
  pickSpan?: Drawing['pickSpan']
}

/** Props shared by all charts of a stage. */
export interface StageChartInputs {
  values: readonly Sampling[]
  now: number
  graphColor: string
  requests?: readonly Request[]
  /** Shows only the lines, for cards. */
  full?: boolean
  isMobile?: boolean
}

/** The icon registry stores `path|viewBox`. */
const requestIcon = () => `path://${iconMapFn('fa-comment')?.icon.split('|')[0]}`

const truncate = (text: string) => (text.length > 60 ? `${text.slice(0, 60)}...` : text)

/** The number of pieces at which each control is due. */
export const controlsAt = ({ count, pieces }: NonNullable<StageChart['controls']>) =>
  count && pieces ? Array.from({ length: count }, (_, index) => (pieces / (count + 1)) * (index + 1)) : []

/** The tooltip: the count at this time, and the requests near it. */
function balloonOf({ timeline, measure, color }: StageChart, at: number, reach: number): Balloon {
  const sampling = timeline.points.findLast(({ timestamp }) => timestamp === at)
  // A request icon covers many samplings of a long stage; all of them show its request.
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
    lines: marks.map(({ request }) => truncate(request.title)),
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

/** Markers for the current time, the controls and the pauses. */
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

/** Chart of pieces or scraps over time, compared with the plan. */
export function stageChart(given: StageChart): Drawing {
  const { timeline, measure, now, color, isMobile = false, zoom, pickSpan } = given
  const [from, until] = zoom ?? [timeline.points[0]?.timestamp ?? now, timeline.points.at(-1)?.timestamp ?? now]
  // One column for every four pixels is enough, as the lines are that thick.
  const { target, measured, forecast } = linesOf(timeline, measure, innerWidth / 4, zoom)

  const stops = [...new Set([...[...target, ...measured, ...forecast].map(([time]) => time), ...timeline.marks.map(({ time }) => time)])]
    .filter(time => time >= from && time <= until)
    .sort((one, other) => one - other)

  const line = { type: 'line', silent: true, showSymbol: false, color } as const
  const requestLine = { ...line, color: vrkColors.info } as const
  const unseen = { opacity: 0 }
  const series: ChartSeries[] = [
    // An invisible line with all times, for the tooltip: each of the others leaves some out.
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
      data: timeline.requestSpans.flatMap(([start, end]) => [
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
      // Without a title less room is needed at the top.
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
