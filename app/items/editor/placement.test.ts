/*
 * Checks which types may not be chosen at a place in the tree, and which type an editor then
 * starts with. The second table takes such lists of disallowed types as its input.
 */
import type { ItemType } from '@/core/constants'
import { expect, test } from 'vitest'
import { disallowedTypes, presetType } from './placement'

// Parents are listed from the top down. Any of them counts, not just the last: a generic item
// inside a line is restricted like the line itself.
test.for<[string, ItemType[], boolean, ItemType[]]>([
  ['at the top', [], false, ['LINE']],
  ['in a generic item', ['GENERIC'], false, ['LINE']],
  ['in a business unit', ['BUSINESS_UNIT'], false, []],
  ['in a generic item of a business unit', ['BUSINESS_UNIT', 'GENERIC'], false, []],
  ['in a line', ['BUSINESS_UNIT', 'LINE'], false, ['BUSINESS_UNIT', 'LINE']],
  ['deep in a line', ['BUSINESS_UNIT', 'LINE', 'GENERIC'], false, ['BUSINESS_UNIT', 'LINE']],
  ['at the top of a customer', [], true, ['BUSINESS_UNIT', 'LINE']],
])("types that aren't allowed %s", ([, above, isCustomers, types]) => {
  expect(
    disallowedTypes(
      above.map(type => ({ type })),
      isCustomers,
    ),
  ).toEqual(types)
})

// The stored type is undefined for a new item. A stored `LINE` gives way to `GENERIC` only where
// it is disallowed, while `WAREHOUSE` isn't in the list and stays.
test.for<[string, ItemType | undefined, ItemType[], ItemType | undefined]>([
  ['a new one at the top', undefined, ['LINE'], undefined],
  ['a new one in a line', undefined, ['BUSINESS_UNIT', 'LINE'], 'GENERIC'],
  ['a warehouse in a line', 'WAREHOUSE', ['BUSINESS_UNIT', 'LINE'], 'WAREHOUSE'],
  ['a line that came under another', 'LINE', ['BUSINESS_UNIT', 'LINE'], 'GENERIC'],
  ['a line in a business unit', 'LINE', [], 'LINE'],
])('the preset type of %s', ([, stored, disallowed, type]) => {
  expect(presetType(disallowed, stored)).toBe(type)
})
