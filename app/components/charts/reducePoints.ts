export interface LinePoint {
  /** Epoch milliseconds. */
  timestamp: number
  value: number
}

/**
 * Reduces the number of points without a visible difference: keeps minimum and maximum of each pixel column.
 * The points have to be sorted by time.
 */
export function reducePoints<Point extends { timestamp: number }>(
  points: readonly Point[],
  columns: number,
  valueOf: (point: Point) => number,
): readonly Point[] {
  const first = points[0]
  const last = points.at(-1)
  if (!first || !last || points.length <= 2 * columns) return points

  const columnsPerTime = columns / (last.timestamp - first.timestamp + 1)
  const kept: Point[] = []
  let column = 0
  let [least, greatest] = [first, first]
  let low = valueOf(first)
  let high = low
  const keep = () => {
    if (least === greatest) kept.push(least)
    else if (least.timestamp < greatest.timestamp) kept.push(least, greatest)
    else kept.push(greatest, least)
  }
  for (const point of points) {
    const itsColumn = Math.floor((point.timestamp - first.timestamp) * columnsPerTime)
    const value = valueOf(point)
    if (itsColumn !== column) {
      keep()
      column = itsColumn
      least = greatest = point
      low = high = value
    } else if (value < low) {
      least = point
      low = value
    } else if (value > high) {
      greatest = point
      high = value
    }
  }
  keep()
  return kept
}
