/*
 * Checks `readCode` with codes for a supplier and for its customer, including malformed texts, for
 * which undefined is expected.
 */
import type { GroupId, GroupVrkId } from '@/core/ids'
import type { Group } from '@/core/organisation/records'
import { expect, test } from 'vitest'
import { readCode } from './scannedCode'

const supplier = { id: 7 as GroupId, vrkId: '1001' as GroupVrkId, supplier: null } as Group
/**
 * With this supplier, the customer's codes carry 1001, so 1002 is refused even though it is the
 * customer's own `vrkId`.
 */
const customer = { id: 8 as GroupId, vrkId: '1002' as GroupVrkId, supplier } as Group

// Further parts after the id are ignored, as in `412-more`. The prefix is case-sensitive, the
// group is matched by `vrkId` rather than by `id` 7, and an item or SKU without a letter, digit or
// underscore is refused.
test.for<[string, Group, object | undefined]>([
  ['vorkanta-1001-412', supplier, { item: '412' }],
  ['vorkanta-1001-sku-37', supplier, { sku: '37' }],
  ['vorkanta-1001-412-more', supplier, { item: '412' }],
  ['vorkanta-1001-412', customer, { item: '412' }],
  ['vorkanta-1002-412', customer, undefined],
  ['vorkanta-1002-412', supplier, undefined],
  ['Vorkanta-1001-412', supplier, undefined],
  ['vorkanta-7-412', supplier, undefined],
  ['vorkanta-1001-', supplier, undefined],
  ['vorkanta-1001', supplier, undefined],
  ['vorkanta-1001-..', supplier, undefined],
  ['vorkanta-1001-sku', supplier, undefined],
  ['vorkanta-1001-sku-', supplier, undefined],
  ['https://example.org/vorkanta-1001-412', supplier, undefined],
  ['', supplier, undefined],
])('the code "%s"', ([text, group, meaning]) => {
  expect(readCode(text, group)).toEqual(meaning)
})
