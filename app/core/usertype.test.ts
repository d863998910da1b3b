import { expect, it } from 'vitest'
import { tagLabel } from './usertype'

// Without loaded texts a label is its key.
it.each([
  ['Dott. Rossi', 'Dott. Rossi'],
  ['Ext. maintainers v2.0', 'Ext. maintainers v2.0'],
  ['home', 'home'],
  ['USER.MNT.MNT_OPERATOR', 'MNT_OPERATOR'],
])('the tag %j reads %j', (description, label) => {
  expect(tagLabel(description)).toBe(label)
})
