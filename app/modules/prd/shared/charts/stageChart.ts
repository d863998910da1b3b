import type { Balloon, ChartSeries, Drawing } from '@/components/charts/chart'
import type { Sampling } from '../../records'
import type { RequestMark, Span, StageCourse } from './stageCourse'
import { axisTitle, textStyle, timeAxis, valueAxis, writeNumber } from '@/components/charts/chart'
import { vrkColors } from '@/core/constants'
import { writeDate } from '@/core/dates/dates'
import { iconMapFn } from '@/core/icons/registry'
import { t } from '@/core/texts/translationsService'
import { linesOf, type Measure, type Step, visibleMaximum } from './stageLines'

export interface StageChart {
  course: StageCourse
  measure: Measure
  now: number
  color: string
  /** In-process controls: so many, evenly before so many pieces. */
  controls?: { count?: number | null, pieces?: number | null, color?: string }
  isMobile?: boolean
  /** The part that is shown, when it isn't the whole. */
  zoom?: Span
  pickSpan?: Drawing['pickSpan']
}

/** The registry keeps the box of the drawing behind it. */
const requestIcon = `path://${iconMapFn('fa-comment')?.icon.split('|')[0]}`

const cut = (text: string) => text.length > 60 ? `${text.slice(0, 60)}...` : text

/** The count of each control, by its number less one. */
export const controlsAt = ({ count, pieces }: NonNullable<StageChart['controls']>) =>
  count && pieces ? Array.from({ length: count }, (_, index) => pieces / (count + 1) * (index + 1)) : []

/** What the cursor says of the requests around it, and of the count there. */
function balloonOf({ measure, color }: StageChart, at: number, sampling: Sampling | undefined, marks: RequestMark[]): Balloon {
  const write = (value: number) => writeNumber(value) + measure.unit
  const counts = sampling ? [[measure.valueName(sampling), measure.value(sampling), color], [measure.targetName, measure.target(sampling)]] as const : []
  return {
    at,
    title: writeDate(at, 'dd MMM HH:mm:ss'),
    lines: marks.map(({ request }) => cut(request.title)),
    values: [
      ...marks.map(({ request, isOpening }) => ({ text: request.code, name: t(isOpening ? 'opening' : 'closure').toUpperCase(), color: vrkColors.info })),
      ...counts.flatMap(([name, value, color]) => typeof value === 'number' ? { text: write(value), name: t(name), color } : []),
    ],
  }
}

/** Pieces or scraps of a stage over time, against what was planned. */
export function stageChart(given: StageChart): Drawing {
  const { course, measure, now, color, controls = {}, isMobile = false, zoom, pickSpan } = given
  const [first, last] = [course.points[0]?.timestamp ?? now, course.points.at(-1)?.timestamp ?? now]
  const [from, until] = zoom ?? [first, last]
  // No chart is wider than the window.
  const { target, measured, forecast } = linesOf(course, measure, innerWidth, zoom)
  const top = zoom && visibleMaximum(course, measure, zoom)

  // Where the cursor stops. An icon is as wide as many samplings of a long stage, so all of them tell of its request.
  const stops = new Map<number, Sampling | undefined>(course.marks.map(({ time }) => [time, undefined]))
  for (const { timestamp, sampling } of [...target, ...measured, ...forecast]) stops.set(timestamp, sampling)
  const times = [...stops.keys()].filter(time => time >= from && time <= until).sort((one, other) => one - other)
  const reach = (until - from) / 100

  const line = { type: 'line', silent: true, symbol: 'none', color } as const
  const pairs = (steps: readonly Step[]) => steps.map(({ timestamp, value }) => [timestamp, value])
  const guide = { symbol: 'none', silent: true, animation: false } as const
  const series: ChartSeries[] = [
    { ...line, data: times.map(time => [time, 0]), lineStyle: { opacity: 0 } },
    {
      ...line, data: pairs(target), lineStyle: { width: 2, opacity: 0.5 }, areaStyle: { opacity: 0.15 },
      markArea: { silent: true, itemStyle: { color: '#efefef' }, data: course.pauses.map(([start, end]) => [{ xAxis: start }, { xAxis: end }]) },
      markLine: {
        ...guide,
        data: [
          { xAxis: now, lineStyle: { color: vrkColors.info, width: 2, type: 'solid' }, label: { ...textStyle, formatter: t('now').toUpperCase(), position: 'insideEndTop', fontSize: 10 } },
          ...controlsAt(controls).map((value, index) => ({
            yAxis: value, lineStyle: { color: controls.color || vrkColors.primary, width: 2, type: 'solid' as const },
            label: { ...textStyle, formatter: `${t('ipc').toUpperCase()} ${index + 1}`, position: 'insideStartTop' as const, fontSize: 10 },
          })),
        ],
      },
    },
    { ...line, data: pairs(measured), lineStyle: { width: 5, cap: 'round', join: 'round' } },
    { ...line, data: pairs(forecast), lineStyle: { width: 5, type: [8, 8] } },
    { ...line, data: course.helped.flatMap(([start, end]) => [[start, 0], [end, 0], [end, null]]), color: vrkColors.info, lineStyle: { width: 10, cap: 'butt' } },
    { ...line, data: course.marks.map(({ time }) => [time, 0]), color: vrkColors.info, lineStyle: { opacity: 0 }, symbol: requestIcon, symbolSize: 20, symbolOffset: [0, '-60%'] },
    { ...line, data: course.last ? [[course.last.timestamp, measure.value(course.last) ?? null]] : [], symbol: 'circle', symbolSize: 14 },
  ]

  return {
    isEmpty: false,
    isLong: true,
    pickSpan,
    option: {
      // Above is the room of a title.
      ...isMobile && { grid: { left: 8, right: 12, top: 12, bottom: 8 } },
      xAxis: { ...timeAxis, ...axisTitle(isMobile ? '' : t('time')), nameLocation: 'middle', min: from, max: until, axisPointer: { type: 'line', lineStyle: { color } } },
      yAxis: { ...valueAxis(isMobile ? '' : t(measure.title), writeNumber), ...top && { min: 0, max: top + Math.trunc(top / 100) } },
      series,
    },
    balloon: index => times[index] === undefined
      ? undefined
      : balloonOf(given, times[index], stops.get(times[index]), course.marks.filter(({ time }) => Math.abs(time - times[index]!) <= reach)),
  }
}
