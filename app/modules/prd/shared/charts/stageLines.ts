import type { Sampling } from '../../records'
import type { Span } from '@/components/charts/zoomWindow'
import type { StageTimeline } from './stageTimeline'
import { reducePoints } from '@/components/charts/reducePoints'

type Count = number | null | undefined

/** What a chart shows of each sampling. */
export interface Measure {
  /** Text key. */
  title: string
  /** Appended to each number. */
  unit: '' | '%'
  value: (sampling: Sampling) => Count
  /** Text key, like `targetName`. */
  valueName: (sampling: Sampling) => string
  /** The value to compare with. */
  target: (sampling: Sampling) => Count
  targetName: string
}

/** The points in this time range, and one on either side so that the lines reach the edges. */
function within(points: readonly Sampling[], [from, until]: Span) {
  const start = points.findLastIndex(({ timestamp }) => timestamp < from)
  const end = points.findIndex(({ timestamp }) => timestamp > until)
  return points.slice(Math.max(0, start), end < 0 ? undefined : end + 1)
}

type Point = [time: number, value: number]

function line(samplings: readonly Sampling[], of: Measure['value'], columns: number): Point[] {
  const counted = samplings.filter(sampling => typeof of(sampling) === 'number')
  return reducePoints(counted, columns, sampling => of(sampling)!).map(sampling => [sampling.timestamp, of(sampling)!])
}

/** The lines of a chart, without points that wouldn't be visible with so many columns. */
export function linesOf({ points, last, hasForecast }: StageTimeline, { value, target }: Measure, columns: number, shown?: Span) {
  const near = shown ? within(points, shown) : points
  const turn = last && hasForecast ? near.findIndex(({ timestamp }) => timestamp >= last.timestamp) : -1
  return {
    target: line(near, target, columns),
    measured: line(turn < 0 ? near : near.slice(0, turn + 1), value, columns),
    forecast: turn < 0 ? [] : line(near.slice(turn), value, columns),
  }
}

/** The greatest value in this time range, or 0. */
export function visibleMaximum({ points }: StageTimeline, { value, target }: Measure, [from, until]: Span): number {
  let greatest = 0
  for (const point of points) {
    if (point.timestamp >= from && point.timestamp <= until) greatest = Math.max(greatest, value(point) ?? 0, target(point) ?? 0)
  }
  return greatest
}
