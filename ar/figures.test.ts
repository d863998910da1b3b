import { expect, it } from 'vitest'
import { durationTime, getPercentage, limitDecimal } from './figures'

const [second, minute, hour, day] = [1000, 60_000, 3_600_000, 86_400_000]

it.each([
  [day + hour + minute + second, 2, '1d 1h '],
  [day + hour + minute + second, 0, '1d 1h 1m 1s'],
  [59 * second, 2, '59s'],
  [0, 2, '0s'],
  [-hour, 2, '0s'],
  [day + 5 * second, 2, '1d 5s'],
  [NaN, 2, ''],
])('writes %d ms in at most %d parts as "%s"', (duration, parts, text) => {
  expect(durationTime(0, duration, parts)).toBe(text)
})

it('rounds numbers, and calculates percentages', () => {
  expect([limitDecimal(3.14159, 4), limitDecimal(5, 4), limitDecimal(2.5, 4), limitDecimal(2.345, -1)]).toEqual([
    '3.1416',
    '5',
    '2.5',
    '2.35',
  ])
  expect([getPercentage(60, 45), getPercentage(3, 1), getPercentage(0, 0)]).toEqual([75, 33, 0])
})
