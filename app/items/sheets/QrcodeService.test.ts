import type { GroupVrkId, ItemId, SkuId } from '@/core/ids'
import { expect, test } from 'vitest'
import { type Sheet, sheetAddress } from './QrcodeService'

const customerId = 'c7' as GroupVrkId
const ids = (...values: number[]) => values as (ItemId & SkuId)[]

test.for<[string, Partial<Sheet>, string]>([
  ['one item', { ids: ids(412), size: 5 }, 'dim=5&itemId=412'],
  ['one item with its marker', { ids: ids(412), marker: true }, 'dim=1&itemId=412&marker=true'],
  ['several in their order', { ids: ids(9, 3, 5) }, 'dim=1&itemId=9&itemId=3&itemId=5'],
  ['chosen items of a customer', { ids: ids(3), customerId }, 'dim=1&itemId=3'],
  ['all own items', {}, 'dim=1&all=true'],
  ['all items of a customer', { customerId }, 'dim=1&all=true&groupId=c7'],
  ['chosen SKUs', { kind: 'SKU', ids: ids(7, 8) }, 'dim=1&skuId=7&skuId=8'],
  ['all SKUs', { kind: 'SKU' }, 'dim=1&all=true'],
])('the sheet of %s', ([, sheet, query]) => {
  const address = sheetAddress({ kind: 'ITEM', ids: [], size: 1, marker: false, ...sheet })
  expect(address).toMatch(sheet.kind === 'SKU' ? /\/vorkanta-sku\/.*\/qrCodes\?/ : /\/vorkanta-core\/.*\/qrCodes\?Accept-Language=en&/)
  expect(address.slice(address.indexOf('dim='))).toBe(query)
})
