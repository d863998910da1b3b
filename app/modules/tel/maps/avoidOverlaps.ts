/** A label with its centre, in pixels. */
export interface Box {
  x: number
  y: number
  width: number
  height: number
}

const gap = 4

/** Possible offsets of a label in multiples of its size, sorted by distance. Limited, so that it stays near its marker. */
const ways = [-6, -5, -4, -3, -2, -1, 0, 1, 2, 3, 4, 5, 6]
const steps = ways
  .flatMap(x => ways.map(y => ({ x: x * 0.26, y: y * 0.52 })))
  .sort((one, other) => Math.hypot(one.x * 2, one.y) - Math.hypot(other.x * 2, other.y))
const reach = { x: 6 * 0.26, y: 6 * 0.52 }

interface Room {
  /** Labels stay within this area if possible. */
  within?: { left: number; right: number; top: number; bottom: number }
  /** Areas that no label may cover. */
  taken?: readonly Box[]
}

/**
 * Moves labels so that they don't overlap, and returns the offset of each one. A label stays at its marker if it has room
 * there, or if there is no free place nearby.
 */
export function avoidOverlaps(boxes: readonly Box[], { within, taken = [] }: Room = {}): { x: number; y: number }[] {
  const placed = [...taken]
  return boxes.map(box => {
    const { width, height } = box
    const near = placed.filter(
      other =>
        Math.abs(other.x - box.x) < (other.width + width) / 2 + gap + reach.x * width
        && Math.abs(other.y - box.y) < (other.height + height) / 2 + gap + reach.y * height,
    )
    const isWithin = (x: number, y: number) =>
      !within
      || (x - width / 2 >= within.left && x + width / 2 <= within.right && y - height / 2 >= within.top && y + height / 2 <= within.bottom)
    const isFree = (x: number, y: number) =>
      isWithin(x, y)
      && !near.some(
        other => Math.abs(other.x - x) < (other.width + width) / 2 + gap && Math.abs(other.y - y) < (other.height + height) / 2 + gap,
      )
    const free = steps.find(step => isFree(box.x + step.x * width, box.y + step.y * height))
    const move = free ? { x: free.x * width, y: free.y * height } : { x: 0, y: 0 }
    placed.push({ width, height, x: box.x + move.x, y: box.y + move.y })
    return move
  })
}
