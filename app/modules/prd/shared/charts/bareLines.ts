import type { StageCourse } from './stageCourse'
import { linesOf, type Measure } from './stageLines'

/** Of the drawing, which is stretched over its box; a card is hardly wider than that in pixels. */
const [width, height] = [400, 200]

type Point = readonly [time: number, value: number]

/** The lines of a stage as paths, as high as the greatest value allows. */
export function bareLines(course: StageCourse, measure: Measure) {
  const { target, measured, forecast } = linesOf(course, measure, width)
  const [first, last] = [course.points[0]?.timestamp ?? 0, course.points.at(-1)?.timestamp ?? 0]
  // Room for half the thickness of a line, and never nothing to divide by.
  const top = [...target, ...measured, ...forecast].reduce((greatest, { value }) => Math.max(greatest, value), 0) * 1.05 || 1
  const x = (time: number) => Math.round((time - first) / (last - first || 1) * width * 10) / 10
  const y = (value: number) => Math.round((1 - value / top) * height * 10) / 10
  const path = (points: readonly Point[]) => points.length ? `M${points.map(([time, value]) => `${x(time)} ${y(value)}`).join('L')}` : ''
  const pathOf = (steps: typeof target) => path(steps.map(({ timestamp, value }) => [timestamp, value]))

  const end = course.last && measure.value(course.last)
  const targetLine = pathOf(target)
  return {
    width,
    height,
    target: targetLine,
    targetArea: targetLine && `${targetLine}V${height}H${x(target[0]!.timestamp)}Z`,
    measured: pathOf(measured),
    forecast: pathOf(forecast),
    last: course.last && typeof end === 'number' ? `${path([[course.last.timestamp, end]])}h0` : '',
    pauses: course.pauses.map(([from, until]) => `M${x(from)} 0H${x(until)}V${height}H${x(from)}Z`).join(''),
    helped: course.helped.map(span => path(span.map(time => [time, 0]))).join(''),
    marks: course.marks.map(({ time }) => `${x(time) / width * 100}%`),
  }
}
