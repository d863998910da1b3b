import type { Point } from './markerTracker'
import { Vector3 } from 'three'

/** Rotation (as a vector: its direction is the axis, its length the angle) and position of a marker with sides of length 1. */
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

/** Reprojection errors of the corners. */
function errorsOf(pose: Pose, seen: Point[]) {
  const { axis, angle } = turnOf(pose)
  return corners.flatMap(([right, up], index) => {
    const place = new Vector3(right, up, 0).applyAxisAngle(axis, angle)
    const depth = -place.z - pose[5]
    return [seen[index]!.x - (place.x + pose[3]) / depth, seen[index]!.y - (place.y + pose[4]) / depth]
  })
}

const product = (one: number[], other: number[]) => one.reduce((sum, value, index) => sum + value * other[index]!, 0)

/** Minimises the reprojection errors (Levenberg-Marquardt algorithm). */
function minimiseErrors(pose: Pose, seen: Point[]) {
  let errors = errorsOf(pose, seen)
  let caution = 1e-3
  for (let step = 0; step < 20; step++) {
    const slopes = pose.map((_, index) => {
      const nudged = pose.map((value, place) => (place === index ? value + 1e-5 : value)) as Pose
      return errorsOf(nudged, seen).map((value, place) => (errors[place]! - value) / 1e-5)
    })
    const change = solveEquations(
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

/** Solves a system of linear equations (Gaussian elimination). The last column contains the right sides. */
function solveEquations(rows: number[][]) {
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
 * Calculates the pose of a marker from its corners in the picture, given in focal lengths from the centre.
 * Starts from several tilts, since two different ones can look nearly the same from a distance.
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
  return starts.map(start => minimiseErrors(start, seen)).reduce((best, other) => (other.error < best.error ? other : best)).pose
}
