import type { StageTimeline } from './stageTimeline'
import { linesOf, type Measure } from './stageLines'

/** Size of the view box, which is stretched to the element. Integers are precise enough and keep the paths short. */
const [width, height] = [1000, 500]
/** Columns for `thinLine`: more wouldn't be visible, as the line on a card is thicker. */
const columns = 120

type Point = readonly [time: number, value: number]

/** The lines of a stage as SVG paths. */
export function sparklinePaths(timeline: StageTimeline, measure: Measure) {
  const { target, measured, forecast } = linesOf(timeline, measure, columns)
  const [first, last] = [timeline.points[0]?.timestamp ?? 0, timeline.points.at(-1)?.timestamp ?? 0]
  let top = 0
  for (const line of [target, measured, forecast]) for (const [, value] of line) top = Math.max(top, value)

  const perTime = width / (last - first || 1)
  // Leaves room for half the stroke width.
  const perValue = height / (top * 1.05 || 1)
  const x = (time: number) => Math.round((time - first) * perTime)
  const y = (value: number) => Math.round(height - value * perValue)
  function path(points: readonly Point[]) {
    let drawn = ''
    for (const [time, value] of points) drawn += `${drawn ? 'L' : 'M'}${x(time)} ${y(value)}`
    return drawn
  }

  const end = timeline.last && measure.value(timeline.last)
  const targetLine = path(target)
  return {
    width,
    height,
    target: targetLine,
    targetArea: targetLine && `${targetLine}V${height}H${x(target[0]![0])}Z`,
    measured: path(measured),
    forecast: path(forecast),
    last: timeline.last && typeof end === 'number' ? `${path([[timeline.last.timestamp, end]])}h0` : '',
    pauses: timeline.pauses.map(([from, until]) => `M${x(from)} 0H${x(until)}V${height}H${x(from)}Z`).join(''),
    requestSpans: timeline.requestSpans
      .map(([from, until]) =>
        path([
          [from, 0],
          [until, 0],
        ]),
      )
      .join(''),
    marks: timeline.marks.map(({ time }) => `${(x(time) / width) * 100}%`),
  }
}
