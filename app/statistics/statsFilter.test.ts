import { expect, it } from 'vitest'
import { isRangeValid } from './statsFilter'

it.each([
  ['DAY', '20210310', '20240310', true],
  ['DAY', '20210309', '20240310', false],
  ['WEEK', '202101', '202401', true],
  // This week starts in December, so the range is longer than three years.
  ['WEEK', '202053', '202401', false],
  ['MONTH', '202103', '202403', true],
  ['MONTH', '202102', '202403', false],
  ['MONTH', null, '202403', false],
] as const)('by the %s, from %s to %s can be asked for: %s', (periodType, since, until, isValid) => {
  expect(isRangeValid({ periodType, since, until })).toBe(isValid)
})
