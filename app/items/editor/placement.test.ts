import type { ItemType } from '@/core/constants'
import { expect, test } from 'vitest'
import { misplacedTypes } from './placement'

test.for<[string, ItemType[], boolean, ItemType[]]>([
  ['at the top', [], false, ['LINE']],
  ['in a generic item', ['GENERIC'], false, ['LINE']],
  ['in a business unit', ['BUSINESS_UNIT'], false, []],
  ['in a generic item of a business unit', ['BUSINESS_UNIT', 'GENERIC'], false, []],
  ['in a line', ['BUSINESS_UNIT', 'LINE'], false, ['BUSINESS_UNIT', 'LINE']],
  ['deep in a line', ['BUSINESS_UNIT', 'LINE', 'GENERIC'], false, ['BUSINESS_UNIT', 'LINE']],
  ['at the top of a customer', [], true, ['BUSINESS_UNIT', 'LINE']],
])('what can\'t stand %s', ([, above, isCustomers, types]) => {
  expect(misplacedTypes(above.map(type => ({ type })), isCustomers)).toEqual(types)
})
