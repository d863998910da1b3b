import type { Point } from './markerTracker'
import { Vector3 } from 'three'

/** Where a marker with sides of 1 lies before the camera: the axis that it is turned about, as long as the angle, and its place. */
export type Pose = [number, number, number, number, number, number]

const corners = [
  [-0.5, 0.5],
  [0.5, 0.5],
  [0.5, -0.5],
  [-0.5, -0.5],
] as const

export function turnOf([x, y, z]: Pose) {
  const axis = new Vector3(x, y, z)
  const angle = axis.length()
  return { axis: axis.normalize(), angle }
}

/** By how much each corner would be seen elsewhere. */
function errorsOf(pose: Pose, seen: Point[]) {
  const { axis, angle } = turnOf(pose)
  return corners.flatMap(([right, up], index) => {
    const place = new Vector3(right, up, 0).applyAxisAngle(axis, angle)
    const depth = -place.z - pose[5]
    return [seen[index]!.x - (place.x + pose[3]) / depth, seen[index]!.y - (place.y + pose[4]) / depth]
  })
}

const product = (one: number[], other: number[]) => one.reduce((sum, value, index) => sum + value * other[index]!, 0)

/** Moves a pose in steps until it shows the corners as close as it can to where they are seen. */
function improved(pose: Pose, seen: Point[]) {
  let errors = errorsOf(pose, seen)
  let caution = 1e-3
  for (let step = 0; step < 20; step++) {
    const slopes = pose.map((_, index) => {
      const nudged = pose.map((value, place) => (place === index ? value + 1e-5 : value)) as Pose
      return errorsOf(nudged, seen).map((value, place) => (errors[place]! - value) / 1e-5)
    })
    const change = solved(
      slopes.map((one, row) => [
        ...slopes.map((other, column) => product(one, other) * (row === column ? 1 + caution : 1)),
        product(one, errors),
      ]),
    )
    const next = pose.map((value, index) => value + change[index]!) as Pose
    const nextErrors = errorsOf(next, seen)
    const gain = product(errors, errors) - product(nextErrors, nextErrors)
    if (gain > 0) [pose, errors] = [next, nextErrors]
    if (Math.abs(gain) < 1e-12) break
    caution *= gain > 0 ? 0.2 : 8
  }
  return { pose, error: product(errors, errors) }
}

/** Solves linear equations, each a row with its result at the end. */
function solved(rows: number[][]) {
  rows.forEach((_, column) => {
    const strongest = rows.reduce(
      (best, row, index) => (index > column && Math.abs(row[column]!) > Math.abs(rows[best]![column]!) ? index : best),
      column,
    )
    ;[rows[column], rows[strongest]] = [rows[strongest]!, rows[column]!]
    const pivot = rows[column]
    rows = rows.map((row, index) => {
      const factor = index === column ? 0 : row[column]! / (pivot[column]! || 1e-12)
      return row.map((value, place) => value - factor * pivot[place]!)
    })
  })
  return rows.map((row, index) => row.at(-1)! / (row[index]! || 1e-12))
}

/**
 * The pose of a marker whose corners are seen at these places, in focal lengths right of and above the middle of the picture.
 * Two tilts look nearly the same from afar, so that it is looked for from several.
 */
export function poseOf(seen: Point[]): Pose {
  const [topLeft, topRight] = seen as [Point, Point]
  const side = Math.hypot(topRight.x - topLeft.x, topRight.y - topLeft.y)
  const turn = Math.atan2(topRight.y - topLeft.y, topRight.x - topLeft.x)
  const tilts = [
    [-0.7, -0.7],
    [-0.7, 0.7],
    [0.7, -0.7],
    [0.7, 0.7],
  ] as const
  const starts = tilts.map(([x, y]): Pose => [x, y, turn, topLeft.x / side, topLeft.y / side, -1 / side])
  return starts.map(start => improved(start, seen)).reduce((best, other) => (other.error < best.error ? other : best)).pose
}
