/*
 * Checks that only tags equal to a role code are shortened, and how role codes become labels.
 */
import { expect, it } from 'vitest'
import { tagLabel, usertype } from './usertype'

// Without loaded texts a label is its key.
it.each([
  ['Dott. Rossi', 'Dott. Rossi'],
  ['Ext. maintainers v2.0', 'Ext. maintainers v2.0'],
  ['home', 'home'],
  ['USER.MNT.MNT_OPERATOR', 'MNT_OPERATOR'],
])('the tag %j reads %j', (description, label) => {
  expect(tagLabel(description)).toBe(label)
})

// The short form adds `_SM` only to codes with a dot; anything but a string gives an empty label.
it.each([
  ['USER.MNT.MNT_OPERATOR', 'MNT_OPERATOR', 'MNT_OPERATOR_SM'],
  ['SYSTEM_ADMINISTRATOR', 'SYSTEM_ADMINISTRATOR', 'SYSTEM_ADMINISTRATOR'],
  [undefined, '', ''],
])('the role %j is called %j, or %j in short', (code, label, short) => {
  expect([usertype(code), usertype(code, true)]).toEqual([label, short])
})
