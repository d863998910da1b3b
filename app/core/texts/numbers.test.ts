import { afterEach, expect, test } from 'vitest'
import { readDecimal } from '../readDecimal'
import { readNumber, writeNumber } from './numbers'
import { getAvailables, setCurrent } from './translationsService'

const setLanguage = (id: string) => setCurrent(getAvailables().find(language => language.id === id)!)
afterEach(() => setLanguage('en'))

test.each([
  ['en', '1,618', 1618], ['en', '12,345,678', 12_345_678], ['en', '1,234.5', 1234.5], ['en', '1,5', 1.5], ['en', '1.618', 1.618],
  ['en', '0,618', 0.618], ['en', ',618', 0.618], ['en', '1,2345', 1.2345], ['en', '1,23,456', null], ['en', '1.234,5', null],
  ['it', '12.345', 12_345], ['it', '1.234,5', 1234.5], ['it', '1.5', 1.5], ['it', '1,618', 1.618], ['it', '-1.618', -1618], ['it', '0.618', 0.618],
])('in %s %j reads as %s', (language, typed, value) => {
  setLanguage(language)
  expect(readNumber(typed)).toBe(value)
})

test.each(['en', 'it'])('what the program writes in %s it reads as the same number', (language) => {
  setLanguage(language)
  for (const value of [0, 7, 999, 1000, 1618, 12_345.678, 1.618, 0.000_001, -1234.5, 1e12]) expect(readNumber(writeNumber(value)), writeNumber(value)).toBe(value)
})

test('a rounded number has no more decimals than asked for, and 0 no sign', () =>
  expect([writeNumber(0.1 + 0.2), writeNumber(1234.567, 2), writeNumber(-0.001, 2)]).toEqual(['0.3', '1,234.57', '0']))

test.each([
  ['1.5', 1.5], ['1,5', 1.5], [',5', 0.5], ['2.', 2], ['-3', -3], [' 4 ', 4],
  ['', null], ['-', null], ['.', null], ['1.234,5', null], ['12 kg', null], ['1e3', null], ['Infinity', null],
])('a record with %j holds %s', (text, value) => expect(readDecimal(text)).toBe(value))
