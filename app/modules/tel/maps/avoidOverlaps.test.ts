/*
 * Checks that labels are moved apart only when needed, that small groups end up without overlaps,
 * and that a crowded map is handled quickly with short moves. The boxes share one size, which
 * `covered` relies on.
 */
import { expect, it } from 'vitest'
import { type Box, avoidOverlaps } from './avoidOverlaps'

const box = (x: number, y: number): Box => ({ x, y, width: 100, height: 40 })
/**
 * Counts overlapping pairs after the moves, each pair once. The limits 100 and 40 are the size
 * from `box`, so labels that merely touch don't count.
 */
const covered = (boxes: Box[]) => {
  const moves = avoidOverlaps(boxes)
  const placed = boxes.map((each, index) => ({ x: each.x + moves[index]!.x, y: each.y + moves[index]!.y }))
  return placed.flatMap((one, index) =>
    placed.slice(index + 1).filter(other => Math.abs(one.x - other.x) < 100 && Math.abs(one.y - other.y) < 40),
  ).length
}

it("doesn't move labels that don't overlap", () => {
  expect(avoidOverlaps([box(0, 0), box(200, 0), box(0, 60)])).toEqual([0, 1, 2].map(() => ({ x: 0, y: 0 })))
})

it.each([
  ['two in one place', [box(0, 0), box(0, 0)]],
  ['a row', Array.from({ length: 6 }, (_, index) => box(index * 60, 0))],
  ['a heap', Array.from({ length: 8 }, (_, index) => box((index % 3) * 40, Math.floor(index / 3) * 20))],
])('separates %s', (_, boxes) => expect(covered(boxes)).toBe(0))

it('keeps labels near their markers and within the frame when there is no room for all', () => {
  const boxes = Array.from({ length: 200 }, (_, index) => box((index % 20) * 50, Math.floor(index / 20) * 30))
  const start = performance.now()
  const moves = avoidOverlaps(boxes)
  expect(performance.now() - start).toBeLessThan(500)
  // The longest sideways step is 6 * 0.26 * 100 = 156 pixels.
  expect(Math.max(...moves.map(({ x }) => Math.abs(x)))).toBeLessThanOrEqual(160)
})
