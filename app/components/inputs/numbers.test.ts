import { expect, test } from 'vitest'
import { integerFieldParser, isWithin, type Limits, step } from './numbers'

test.each<[typed: string, allowEmpty: boolean, text: string]>([
  ['42', false, '42'],
  ['007', false, '7'],
  ['1.5 h', false, '1.5'],
  [',5', false, ',5'],
  ['-3', false, '3'],
  [' 1 200 pcs', false, '1200'],
  ['', false, '0'],
  ['abc', false, '0'],
  ['000', false, '0'],
  ['', true, ''],
  ['abc', true, ''],
  ['0', true, '0'],
])('typing %j (may be empty: %s) leaves %j', (typed, allowEmpty, text) => {
  expect(integerFieldParser(typed, allowEmpty)).toBe(text)
})

test.each<[value: number, limits: Limits, right: boolean]>([
  [0, { min: 1, max: 65535 }, false],
  [1, { min: 1, max: 65535 }, true],
  [65535, { min: 1, max: 65535 }, true],
  [70000, { min: 1, max: 65535 }, false],
  [-1, { min: 0 }, false],
  [-1, { min: null, max: 0 }, true],
  [1, { max: 0 }, false],
])('%d within %o: %s', (value, limits, right) => expect(isWithin(value, limits)).toBe(right))

test.each<[value: number, by: number, limits: Limits, next: number]>([
  [5, -1, { min: 1, max: 5 }, 4],
  [0.7, 0.1, { min: 0 }, 0.8],
  [0.1, 0.2, { min: 0 }, 0.3],
  [0.05, -0.1, { min: 0 }, 0],
  [4, 5, { min: 0, max: 7 }, 7],
  [9, -1, { min: 1, max: 5 }, 5],
  [1e6, 1, { min: 0 }, 1_000_001],
])('%d and a step of %d within %o give %d', (value, by, limits, next) => expect(step(value, by, limits)).toBe(next))
