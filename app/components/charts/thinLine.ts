export interface LinePoint {
  /** Epoch milliseconds. */
  timestamp: number
  value: number
}

/**
 * The points that make the line look as all of them would: the least and the greatest of each column of pixels.
 * The points stand in the order of time.
 */
export function thinLine<Point extends { timestamp: number }>(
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
