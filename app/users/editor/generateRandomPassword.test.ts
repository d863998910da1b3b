/*
 * Draws 200 passwords and reduces each character to its kind, to check the mix and that no
 * password comes twice.
 */
import { expect, it } from 'vitest'
import { generateRandomPassword } from './generateRandomPassword'

it('contains two characters of each type', () => {
  const passwords = Array.from({ length: 200 }, generateRandomPassword)
  const kinds = passwords.map(password =>
    password
      .replace(/[A-Z]/g, 'A')
      .replace(/[a-z]/g, 'b')
      .replace(/\d/g, '1')
      .replace(/[-$&£_#@]/g, '#'),
  )

  // Sorting removes the order, so two of each kind give `##11AAbb` wherever they stood.
  expect(new Set(kinds.map(kind => [...kind].sort().join('')))).toEqual(new Set(['##11AAbb']))
  expect(new Set(passwords).size).toBe(passwords.length)
})
