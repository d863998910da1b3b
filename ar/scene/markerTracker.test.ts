// @vitest-environment node
import { readFileSync } from 'node:fs'
import { Matrix3 } from 'three'
import { expect, it } from 'vitest'
import { createMarkerTracker, homographyTo, type Point, readPattern } from './markerTracker'
import { poseOf, turnOf } from './pose'

const [width, height] = [320, 240]
const file = readFileSync('assets/public/ar/vrk-marker.patt', 'utf8')
const printed = file.trim().split(/\s+/).map(Number)

type Square = [Point, Point, Point, Point]
const at = (...places: number[]) => [0, 2, 4, 6].map(index => ({ x: places[index]!, y: places[index + 1]! })) as Square

/** Simulates a camera picture with the marker's corners at these positions. */
function pictureOf(corners: Square, { light = 1, inside = (x: number, y: number) => printed[y * 16 + x]! } = {}) {
  const toMarker = new Matrix3().set(...(homographyTo(corners) as Parameters<Matrix3['set']>)).invert().elements
  const data = new Uint8ClampedArray(width * height * 4)
  for (let place = 0; place < width * height; place++) {
    const [x, y] = [(place % width) + 0.5, Math.floor(place / width) + 0.5]
    const [u, v, w] = [0, 1, 2].map(row => toMarker[row]! * x + toMarker[row + 3]! * y + toMarker[row + 6]!) as [number, number, number]
    const [right, down] = [u / w, v / w]
    const isWithin = (from: number, to: number) => right >= from && right < to && down >= from && down < to
    const value = isWithin(0.25, 0.75)
      ? 20 + 0.8 * inside(Math.floor(right * 32 - 8), Math.floor(down * 32 - 8))
      : isWithin(0, 1)
        ? 20
        : 220
    data.fill(value * light, place * 4, place * 4 + 4)
  }
  return { data, width, height } as unknown as ImageData
}

const tracker = createMarkerTracker(width, height, readPattern(file))
const straight = at(100, 60, 200, 60, 200, 160, 100, 160)

it.each<[string, Square, number?]>([
  ['that lies straight', straight],
  ['turned by a quarter', at(200, 60, 200, 160, 100, 160, 100, 60)],
  ['upside down', at(200, 160, 100, 160, 100, 60, 200, 60)],
  ['seen at a slant', at(110, 70, 190, 60, 220, 170, 80, 160)],
  ['far away', at(150, 100, 180, 102, 178, 132, 148, 130)],
  ['in dim light', straight, 0.25],
])('finds a marker %s', (_, corners, light) => {
  const found = tracker.find(pictureOf(corners, { light }))
  expect(found).toHaveLength(4)
  found!.forEach(({ x, y }, index) => expect(Math.hypot(x - corners[index]!.x, y - corners[index]!.y)).toBeLessThan(1))
})

it('ignores similar shapes', () => {
  expect(tracker.find(pictureOf(straight, { inside: () => 255 }))).toBeUndefined()
  expect(tracker.find(pictureOf(straight, { inside: x => (x % 2) * 255 }))).toBeUndefined()
})

it('calculates the distance and rotation of a marker', () => {
  // The marker is half a focal length wide, so its distance is twice its side.
  const [x, y, z] = poseOf([
    { x: -0.25, y: 0.25 },
    { x: 0.25, y: 0.25 },
    { x: 0.25, y: -0.25 },
    { x: -0.25, y: -0.25 },
  ]).slice(3) as [number, number, number]
  expect([x, y, z].map(value => Number(value.toFixed(2)) + 0)).toEqual([0, 0, -2])
  const turned = turnOf(
    poseOf([
      { x: 0.25, y: 0.25 },
      { x: 0.25, y: -0.25 },
      { x: -0.25, y: -0.25 },
      { x: -0.25, y: 0.25 },
    ]),
  )
  expect(turned.angle).toBeCloseTo(Math.PI / 2, 2)
  expect(turned.axis.z).toBeCloseTo(-1, 2)
})
