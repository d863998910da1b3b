import { expect, test } from 'vitest'
import { inputConfirmation, passes, passwordValidation } from './rules'

test.each([
  ['Valdors7', []],
  ['Valdor7', ['invalid_password_length']],
  ['valdorsa', ['invalid_password_number', 'invalid_password_upper']],
  ['VALDORSA', ['invalid_password_number']],
  ['', ['invalid_password_length', 'invalid_password_number', 'invalid_password_upper']],
  ['Aé7\n-----', []],
])('the password %j is missing %j', (text, lacks) => {
  expect(passwordValidation.map(rule => rule(text)).filter(answer => answer !== true)).toEqual(lacks)
  expect(passes(text, passwordValidation)).toBe(lacks.length === 0)
})

test.each([
  ['Valdors7', true],
  ['valdors7', false],
  ['Valdors7 ', false],
  ['', false],
])('confirmation %j: %s', (again, right) => {
  expect(passes(again, inputConfirmation('Valdors7', 'invalid_password_confirmation'))).toBe(right)
})
