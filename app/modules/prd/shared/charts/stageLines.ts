import type { Sampling } from '../../records'
import type { Span } from '@/components/charts/zoomWindow'
import type { StageTimeline } from './stageTimeline'
import { reducePoints } from '@/components/charts/reducePoints'

type Count = number | null | undefined

/** Which numbers of the samplings are drawn. */
export interface Measure {
  /** Text key. */
  title: string
  /** Stands behind each number. */
  unit: '' | '%'
  value: (sampling: Sampling) => Count
  /** Text key, as of the other. */
  valueName: (sampling: Sampling) => string
  /** What the value is held against. */
  target: (sampling: Sampling) => Count
  targetName: string
}

/** As much of the points as a window shows, with the way in and the way out. */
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

/** The lines of a chart, from no more points than it has columns to show them in. */
export function linesOf({ points, last, hasForecast }: StageTimeline, { value, target }: Measure, columns: number, shown?: Span) {
  const near = shown ? within(points, shown) : points
  const turn = last && hasForecast ? near.findIndex(({ timestamp }) => timestamp >= last.timestamp) : -1
  return {
    target: line(near, target, columns),
    measured: line(turn < 0 ? near : near.slice(0, turn + 1), value, columns),
    forecast: turn < 0 ? [] : line(near.slice(turn), value, columns),
  }
}

/** The greatest number between two times; 0 without any. */
export function visibleMaximum({ points }: StageTimeline, { value, target }: Measure, [from, until]: Span): number {
  let greatest = 0
  for (const point of points) {
    if (point.timestamp >= from && point.timestamp <= until) greatest = Math.max(greatest, value(point) ?? 0, target(point) ?? 0)
  }
  return greatest
}
