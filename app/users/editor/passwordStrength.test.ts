/*
 * Pins the strength score to ranges, from 0 for an empty password to 100 for a long phrase, and
 * checks that known words cost more than half of it.
 */
import { expect, test } from 'vitest'
import { strengthOf } from './passwordStrength'

test.each([
  ['', 0, 0],
  ['Password1', 1, 40],
  ['Demo2026', 40, 64],
  ['JXp3_n£6', 65, 79],
  ['JXp3_n£6vR', 80, 99],
  ['correct horse battery staple', 100, 100],
])('%j scores from %i to %i', (password, least, most) => {
  expect(strengthOf(password)).toBeGreaterThanOrEqual(least)
  expect(strengthOf(password)).toBeLessThanOrEqual(most)
})

test('what is known of the person makes a weaker password', () => {
  expect(strengthOf('Pellizzari7', ['Pellizzari'])).toBeLessThan(strengthOf('Pellizzari7') / 2)
})
