import type { SeriesPoint } from '../../records'
import { reducePoints } from '@/components/charts/reducePoints'

const isPoint = ({ timestamp, value }: SeriesPoint) => Number.isFinite(timestamp) && Number.isFinite(value)

/** Sorts a series by time, and removes duplicates and invalid values, which sensors can send. */
export function cleanSeries(series: readonly SeriesPoint[]): readonly SeriesPoint[] {
  let last = -Infinity
  // Performance: a valid series, which may have hundreds of thousands of values, is returned unchanged.
  const isClean = series.every(point => {
    const isNext = point.timestamp > last && isPoint(point)
    last = point.timestamp
    return isNext
  })
  if (isClean) return series
  const sorted = series.filter(isPoint).sort((one, other) => one.timestamp - other.timestamp)
  return sorted.filter(({ timestamp }, index) => timestamp !== sorted[index - 1]?.timestamp)
}

/** Index of the first point at or after a time (binary search). */
export function indexAt(points: readonly SeriesPoint[], time: number) {
  let [low, high] = [0, points.length]
  while (low < high) {
    const middle = (low + high) >> 1
    if (points[middle]!.timestamp < time) low = middle + 1
    else high = middle
  }
  return low
}

/** Number of intervals used to calculate the median. */
const sample = 200

/** Longest time between two values that are connected by a line: ten times the median interval. */
export function maxGap(points: readonly SeriesPoint[]) {
  const every = Math.max(1, Math.floor(points.length / sample))
  const steps: number[] = []
  for (let index = 1; index < points.length; index += every) steps.push(points[index]!.timestamp - points[index - 1]!.timestamp)
  return 10 * (steps.sort((one, other) => one - other)[steps.length >> 1] ?? Infinity)
}

/** Maximum number of points to process when the chart is zoomed. */
const most = 20_000

/** Simplifies a long series for an overview. */
export const simplifySeries = (points: readonly SeriesPoint[]) =>
  points.length > 2 * most ? linesToDraw(points, maxGap(points), most / 2).flat() : points

/** Splits a series at its gaps, and leaves out points that wouldn't be visible at this width. */
export function linesToDraw(points: readonly SeriesPoint[], longest: number, columns: number): (readonly SeriesPoint[])[] {
  const ends = [0]
  for (let index = 1; index < points.length; index++) {
    if (points[index]!.timestamp - points[index - 1]!.timestamp > longest) ends.push(index)
  }
  const rows = ends.map((start, place) => points.slice(start, ends[place + 1])).filter(row => row.length)
  if (points.length <= 2 * columns) return rows
  const timeOf = (row: readonly SeriesPoint[]) => row.at(-1)!.timestamp - row[0]!.timestamp
  const columnsPerTime = columns / timeOf(points)
  return rows.map(row => reducePoints(row, Math.ceil(timeOf(row) * columnsPerTime) || 1, ({ value }) => value))
}
