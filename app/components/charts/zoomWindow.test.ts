import { expect, it } from 'vitest'
import { type Ends, shifted } from './zoomWindow'

it.each<[Ends, number, [number, number]]>([
  ['from', 10, [60, 100]],
  ['from', 80, [99, 100]],
  ['from', -80, [0, 100]],
  ['until', -20, [50, 80]],
  ['until', -80, [50, 51]],
  ['until', 150, [50, 200]],
  ['both', 30, [80, 130]],
  ['both', 300, [150, 200]],
  ['both', -300, [0, 50]],
])('moves %s of a window by %d', (ends, by, window) => expect(shifted([50, 100], ends, by)).toEqual(window))

it.each<[Ends, number]>([
  ['from', 1],
  ['until', -1],
])('leaves %s of a window that is shorter than a step', (ends, by) => expect(shifted([50, 50.5], ends, by)).toEqual([50, 50.5]))
