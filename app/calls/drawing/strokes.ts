import type { Point } from './commands'

/** 3D coordinates in metres. */
export type Place = readonly [x: number, y: number, z: number]

/** The 3D scene in the camera's picture. */
export interface Scene {
  /** The position of the surface at a point of the picture. */
  hitTest: (point: Point) => Place | undefined
  /** Position of the camera. */
  viewpoint: () => Place
  addStroke: (color: string, radius: number) => StrokeShape
}

/** The 3D shape of a stroke. */
export interface StrokeShape {
  addJoint: (at: Place) => void
  addSegment: (from: Place, to: Place) => void
  /** Draws a thin line from the last joint to the finger; removes it when called without one. */
  stretch: (line?: { from: Place; to: Place }) => void
  remove: () => void
}

const shortest = 0.05
const longest = 0.1
const sharpestTurn = (15 * Math.PI) / 180
const mostStrokes = 20

const minus = (one: Place, other: Place): Place => [one[0] - other[0], one[1] - other[1], one[2] - other[2]]
const lengthOf = (vector: Place) => Math.hypot(...vector)
const angleBetween = (one: Place, other: Place) => {
  const product = one[0] * other[0] + one[1] * other[1] + one[2] * other[2]
  return Math.acos(Math.min(1, Math.max(-1, product / lengthOf(one) / lengthOf(other))))
}
/** `to`, or the point on the way there at which the segment has its greatest length. */
const endOfSegment = (from: Place, to: Place): Place => {
  const way = minus(to, from)
  const part = Math.min(1, longest / lengthOf(way))
  return [from[0] + way[0] * part, from[1] + way[1] * part, from[2] + way[2] * part]
}

/** The strokes of one of the two users. */
export function strokesOf({ hitTest, viewpoint, addStroke }: Scene) {
  const strokes: StrokeShape[] = []
  let active: { shape: StrokeShape; finger: Point; joint: Place; direction?: Place } | undefined

  function addSegment() {
    const place = active && hitTest(active.finger)
    if (!place || !lengthOf(minus(place, active!.joint))) return
    const joint = endOfSegment(active!.joint, place)
    active!.shape.addSegment(active!.joint, joint)
    active!.shape.addJoint(joint)
    active!.joint = joint
  }

  function remove(shape: StrokeShape | undefined) {
    if (active?.shape === shape) active = undefined
    shape?.remove()
  }

  return {
    start(finger: Point, color: string) {
      const joint = active ? undefined : hitTest(finger)
      if (!joint) return
      // Distant strokes are thicker, so that all of them look the same.
      const shape = addStroke(color, Math.max(1, Math.ceil(lengthOf(minus(joint, viewpoint())))) / 100)
      shape.addJoint(joint)
      strokes.push(shape)
      active = { shape, finger, joint }
    },
    move(finger: Point) {
      if (active) active.finger = finger
    },
    end(finger: Point) {
      if (!active) return
      active.finger = finger
      addSegment()
      active.shape.stretch()
      active = undefined
      if (strokes.length > mostStrokes) remove(strokes.shift())
    },
    /** Called for every video frame. */
    update() {
      const place = active && hitTest(active.finger)
      if (!place) return
      const { direction, shape } = active!
      const way = minus(place, active!.joint)
      const length = lengthOf(way)
      if (length > shortest && (!direction || angleBetween(direction, way) > sharpestTurn || length >= longest)) {
        active!.direction = way
        addSegment()
      }
      shape.stretch({ from: active!.joint, to: place })
    },
    undo: () => remove(strokes.pop()),
    erase: () => strokes.splice(0).forEach(remove),
  }
}
export type Strokes = ReturnType<typeof strokesOf>
