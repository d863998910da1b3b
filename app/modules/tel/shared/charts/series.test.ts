import { expect, it } from 'vitest'
import { longestStep, rowsToDraw, soundSeries } from './series'

const points = (...times: number[]) => times.map(timestamp => ({ timestamp, value: timestamp }))

it('takes late, doubled and senseless values into order, and leaves a sound series alone', () => {
  const sound = points(1, 2, 3)
  expect(soundSeries(sound)).toBe(sound)
  const odd = [
    ...points(5, 2, 5),
    { timestamp: 3, value: 'hot' as never },
    { timestamp: 4, value: null as never },
    { timestamp: NaN, value: 1 },
  ]
  expect(soundSeries(odd)).toEqual(points(2, 5))
})

it('draws nothing across a silence', () => {
  const series = points(
    ...Array.from({ length: 50 }, (_, index) => index * 1500),
    ...Array.from({ length: 50 }, (_, index) => 3_600_000 + index * 1500),
  )
  expect(rowsToDraw(series, longestStep(series), 1000).map(row => row.length)).toEqual([50, 50])
})

it('draws no more than the columns can show, and keeps every peak', () => {
  const long = Array.from({ length: 200_000 }, (_, index) => ({ timestamp: index * 1000, value: index === 77_777 ? 900 : index % 10 }))
  const drawn = rowsToDraw(long, longestStep(long), 1000).flat()
  expect(drawn.length).toBeLessThanOrEqual(2000)
  expect(Math.max(...drawn.map(({ value }) => value))).toBe(900)
})

it.each([[[]], [[7]], [[7, 7]]])('bears a series of %j', times => {
  const series = soundSeries(points(...times))
  expect(rowsToDraw(series, longestStep(series), 100).flat()).toEqual(series)
})
