import { expect, it } from 'vitest'
import { maxGap, linesToDraw, cleanSeries } from './series'

const points = (...times: number[]) => times.map(timestamp => ({ timestamp, value: timestamp }))

it('sorts values and removes duplicates and invalid ones, and returns a valid series unchanged', () => {
  const sound = points(1, 2, 3)
  expect(cleanSeries(sound)).toBe(sound)
  const odd = [
    ...points(5, 2, 5),
    { timestamp: 3, value: 'hot' as never },
    { timestamp: 4, value: null as never },
    { timestamp: NaN, value: 1 },
  ]
  expect(cleanSeries(odd)).toEqual(points(2, 5))
})

it('leaves a gap where values are missing', () => {
  const series = points(
    ...Array.from({ length: 50 }, (_, index) => index * 1500),
    ...Array.from({ length: 50 }, (_, index) => 3_600_000 + index * 1500),
  )
  expect(linesToDraw(series, maxGap(series), 1000).map(row => row.length)).toEqual([50, 50])
})

it('reduces the number of points, and keeps every peak', () => {
  const long = Array.from({ length: 200_000 }, (_, index) => ({ timestamp: index * 1000, value: index === 77_777 ? 900 : index % 10 }))
  const drawn = linesToDraw(long, maxGap(long), 1000).flat()
  expect(drawn.length).toBeLessThanOrEqual(2000)
  expect(Math.max(...drawn.map(({ value }) => value))).toBe(900)
})

it.each([[[]], [[7]], [[7, 7]]])('handles a series of %j', times => {
  const series = cleanSeries(points(...times))
  expect(linesToDraw(series, maxGap(series), 100).flat()).toEqual(series)
})
