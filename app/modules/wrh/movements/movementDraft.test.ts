import type { End, Product, Warehouse } from '../records'
import { expect, it } from 'vitest'
import { readServerClock } from '@/core/dates/serverTime'
import { linesOf, newDraft } from './movementDraft'

const warehouse = { id: 1, name: 'Hall' } as unknown as Warehouse
const steel = { id: 7, name: 'Steel', uom: 'm', productAttributeList: [], productQuantity: [] } as unknown as Product
const brass = { name: 'Brass', code: 'B', uom: 'kg', productAttributeList: [] }

it.each<[string, boolean, object, object]>([
  ['a picking to another warehouse', true, { warehouse: { id: 2 } }, { type: 'OUT', warehouseSourceId: 1, warehouseDestinationId: 2 }],
  ['a picking to a customer', true, { contact: { id: 3 } }, { type: 'OUT', warehouseSourceId: 1, customerUUID: 3 }],
  ['a deposit from a supplier', false, { contact: { id: 4 } }, { type: 'IN', supplierUUID: 4, warehouseDestinationId: 1 }],
])('sends the lines of %s with the same source, destination, time and code', (_, isPicking, other, ends) => {
  const draft = {
    other: other as End,
    code: ' N 1 ',
    movementTimestamp: 5,
    lines: [
      { key: 1, product: steel, qty: 1.5 },
      { key: 2, product: brass, qty: 2 },
    ],
  }
  const shared = { ...ends, code: 'N 1', movementTimestamp: 5 }
  // A stored product is sent as its id, a new one as a record.
  expect(linesOf(draft, isPicking, warehouse)).toEqual([
    { ...shared, productId: 7, qty: 1.5, uom: 'm' },
    { ...shared, product: brass, qty: 2, uom: 'kg' },
  ])
  expect(linesOf({ ...draft, code: ' ' }, isPicking, warehouse)[0]!.code).toBeUndefined()
})

it("proposes the server's time, not that of the device", () => {
  readServerClock(new Response(null, { headers: { Date: 'Mon, 05 May 2025 10:00:00 GMT' } }))
  expect(new Date(newDraft().movementTimestamp!).toISOString()).toMatch(/^2025-05-05T10:00/)
})
