/*
 * Tries texts that count as an hourly cost, with the number each is read as, and texts that don't.
 * Blank means null, not zero.
 */
import { expect, test } from 'vitest'
import { isHourlyCost, readHourlyCost } from './hourlyCost'

test.each([
  ['0', 0],
  ['12', 12],
  ['12.123456', 12.123456],
  ['18,5', 18.5],
  [' 20 ', 20],
  ['', null],
])('%j is a cost', (text, cost) => {
  expect(isHourlyCost(text)).toBe(true)
  expect(readHourlyCost(text)).toBe(cost)
})

test.each(['-1', '1.1234567', '1.', '.5', '1e3', '12 €', '1.000,5'])('%j is none', text => expect(isHourlyCost(text)).toBe(false))
