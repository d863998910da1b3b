import type { SeriesPoint } from '../../records'
import { thinLine } from '@/components/charts/thinLine'

const isPoint = ({ timestamp, value }: SeriesPoint) => Number.isFinite(timestamp) && Number.isFinite(value)

/** The numbers in the order of their times, each once: sensors send late, twice, and what was never announced. */
export function soundSeries(series: readonly SeriesPoint[]): readonly SeriesPoint[] {
  let last = -Infinity
  // There may be hundreds of thousands, and mostly all is well.
  const isSound = series.every(point => {
    const isNext = point.timestamp > last && isPoint(point)
    last = point.timestamp
    return isNext
  })
  if (isSound) return series
  const sorted = series.filter(isPoint).sort((one, other) => one.timestamp - other.timestamp)
  return sorted.filter(({ timestamp }, index) => timestamp !== sorted[index - 1]?.timestamp)
}

/** The place of the first point that is not before a time. */
export function placeOf(points: readonly SeriesPoint[], time: number) {
  let [low, high] = [0, points.length]
  while (low < high) {
    const middle = (low + high) >> 1
    if (points[middle]!.timestamp < time) low = middle + 1
    else high = middle
  }
  return low
}

/** Of the steps between values so many are looked at. */
const sample = 200

/** After a longer silence than this one doesn't know what was between two values. */
export function longestStep(points: readonly SeriesPoint[]) {
  const every = Math.max(1, Math.floor(points.length / sample))
  const steps: number[] = []
  for (let index = 1; index < points.length; index += every) steps.push(points[index]!.timestamp - points[index - 1]!.timestamp)
  return 10 * (steps.sort((one, other) => one - other)[steps.length >> 1] ?? Infinity)
}

/** So many points are looked through within a frame, whatever part of them is shown. */
const most = 20_000

/** A long series as it looks from afar. */
export const fromAfar = (points: readonly SeriesPoint[]) =>
  points.length > 2 * most ? rowsToDraw(points, longestStep(points), most / 2).flat() : points

/** The points that are worth drawing, in a row for each time without a gap. */
export function rowsToDraw(points: readonly SeriesPoint[], longest: number, columns: number): (readonly SeriesPoint[])[] {
  const ends = [0]
  for (let index = 1; index < points.length; index++) {
    if (points[index]!.timestamp - points[index - 1]!.timestamp > longest) ends.push(index)
  }
  const rows = ends.map((start, place) => points.slice(start, ends[place + 1])).filter(row => row.length)
  if (points.length <= 2 * columns) return rows
  const timeOf = (row: readonly SeriesPoint[]) => row.at(-1)!.timestamp - row[0]!.timestamp
  const columnsPerTime = columns / timeOf(points)
  return rows.map(row => thinLine(row, Math.ceil(timeOf(row) * columnsPerTime) || 1, ({ value }) => value))
}
