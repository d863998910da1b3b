import type { Product } from './records'
import { expect, it } from 'vitest'
import { stockIn } from './stock'

it("returns the stock in the warehouse's unit", () => {
  const product = { uom: 'm', productQuantity: [{ warehouse: { id: 1 }, qty: 7, uom: 'bars' }] } as unknown as Product
  expect([1, 2].map(id => stockIn(product, { id: id as never }))).toMatchObject([
    { qty: 7, uom: 'bars' },
    { qty: 0, uom: 'm' },
  ])
})
