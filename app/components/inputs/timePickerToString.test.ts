import { expect, test } from 'vitest'
import { timePickerToString } from './timePickerToString'

test.each([
  ['08:30', '08:30:00'],
  ['8:30', '08:30:00'],
  ['8.30', '08:30:00'],
  ['830', '08:30:00'],
  ['0830', '08:30:00'],
  ['7', '07:00:00'],
  ['07', '07:00:00'],
  [' 23:59 ', '23:59:00'],
  ['8:30:15', '08:30:15'],
  ['00:00', '00:00:00'],
  ['', null],
  ['  ', null],
  ['24:00', undefined],
  ['8:60', undefined],
  ['8:3', undefined],
  ['8:30:60', undefined],
  [':30', undefined],
  ['half past eight', undefined],
])('%j is %j', (typed, time) => expect(timePickerToString(typed)).toBe(time))
