/*
 * Checks that the speed is limited to four decimals and that a missing or zero factor gives a
 * dash.
 */
import { expect, test } from 'vitest'
import { finalSpeed } from './finalSpeed'

test.each([
  [12.5, 1.5, '18.75'],
  [10, 3, '30'],
  [1, 0.333333, '0.3333'],
  [0, 2, '-'],
  [null, 2, '-'],
  [2, 0, '-'],
])('%s units of %s pieces: %s', (theoreticalSpeed, conversionFactor, speed) => {
  expect(finalSpeed({ theoreticalSpeed, conversionFactor })).toBe(speed)
})
