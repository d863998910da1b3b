import type { Balloon, ChartSeries, Drawing } from '@/components/charts/chart'
import type { Span, StageCourse } from './stageCourse'
import { axisTitle, textStyle, timeAxis, valueAxis, writeNumber } from '@/components/charts/chart'
import { vrkColors } from '@/core/constants'
import { writeDate } from '@/core/dates/dates'
import { iconMapFn } from '@/core/icons/registry'
import { t } from '@/core/texts/translationsService'
import { linesOf, type Measure, visibleMaximum } from './stageLines'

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
const requestIcon = () => `path://${iconMapFn('fa-comment')?.icon.split('|')[0]}`

const cut = (text: string) => text.length > 60 ? `${text.slice(0, 60)}...` : text

/** The count of each control, by its number less one. */
export const controlsAt = ({ count, pieces }: NonNullable<StageChart['controls']>) =>
  count && pieces ? Array.from({ length: count }, (_, index) => pieces / (count + 1) * (index + 1)) : []

/** What the cursor says of the requests around it, and of the count there. */
function balloonOf({ course, measure, color }: StageChart, at: number, reach: number): Balloon {
  const sampling = course.points.findLast(({ timestamp }) => timestamp === at)
  // An icon is as wide as many samplings of a long stage: all of them tell of its request.
  const marks = course.marks.filter(({ time }) => Math.abs(time - at) <= reach)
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
  // No chart is wider than the window, and no line as thin as a pixel.
  const { target, measured, forecast } = linesOf(course, measure, innerWidth / 2, zoom)
  const top = zoom && visibleMaximum(course, measure, zoom)

  // Where the cursor stops.
  const stops = [...new Set([...[...target, ...measured, ...forecast].map(([time]) => time), ...course.marks.map(({ time }) => time)])]
    .filter(time => time >= from && time <= until).sort((one, other) => one - other)

  const line = { type: 'line', silent: true, showSymbol: false, color } as const
  const guide = { symbol: 'none', silent: true, animation: false } as const
  const series: ChartSeries[] = [
    { ...line, data: stops.map(time => [time, 0]), lineStyle: { opacity: 0 } },
    {
      ...line, data: target, lineStyle: { width: 2, opacity: 0.5 }, areaStyle: { opacity: 0.15 },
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
    { ...line, data: measured, lineStyle: { width: 5, cap: 'round', join: 'round' } },
    { ...line, data: forecast, lineStyle: { width: 5, type: [8, 8] } },
    { ...line, data: course.helped.flatMap(([start, end]) => [[start, 0], [end, 0], [end, null]]), color: vrkColors.info, lineStyle: { width: 10, cap: 'butt' } },
    { ...line, data: course.marks.map(({ time }) => [time, 0]), color: vrkColors.info, lineStyle: { opacity: 0 }, showSymbol: true, symbol: requestIcon(), symbolSize: 20, symbolOffset: [0, '-60%'] },
    { ...line, data: course.last ? [[course.last.timestamp, measure.value(course.last) ?? null]] : [], showSymbol: true, symbol: 'circle', symbolSize: 14 },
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
    balloon(index) {
      const at = stops[index]
      return at === undefined ? undefined : balloonOf(given, at, (until - from) / 100)
    },
  }
}
