/*
 * Checks the choice of materials for a production start: matching products to an item, adding up
 * what is covered, and turning ticked stock into movements. The tests share one item and three
 * products spread over three warehouses. `picked` builds a fresh material each time, because
 * ticking and clearing change the picks in place.
 */
import type { Product, Warehouse } from '../../wrh/records'
import { expect, it } from 'vitest'
import { clearPicks, coveredBy, materialOf, movementsOf, neededFor } from './picks'

const id = (value: unknown) => value as never
const [atLine, attic, cellar] = [1, 2, 3].map(value => ({ id: id(value), name: `W${value}` }) as unknown as Warehouse) as [
  Warehouse,
  Warehouse,
  Warehouse,
]
const product = (value: number, code: string, stock: [Warehouse, number][]) =>
  ({
    id: id(value),
    code,
    productQuantity: stock.map(([warehouse, qty]) => ({ warehouse, warehouseId: warehouse.id, qty, uom: 'kg' })),
  }) as unknown as Product

/**
 * BAR-10 contains the wanted code but isn't equal to it, so its 99 must not show up in any result.
 */
const found = [
  product(10, 'BAR-10', [[attic, 99]]),
  product(11, 'BAR-1', [
    [atLine, 4],
    [attic, 9.5],
  ]),
  product(12, 'BAR-1', [[cellar, 2]]),
]
const item = { product: { id: id(11), code: 'BAR-1', name: 'Bar', uom: 'kg' }, quantity: 0.1 }

function picked() {
  const material = materialOf(item, found)
  const [[, inAttic], [inCellar]] = material.products.map(({ picks }) => picks) as [
    [never, (typeof material.products)[0]['picks'][0]],
    (typeof material.products)[0]['picks'],
  ]
  // Takes 2.2 of the 9.5 in the attic. The cellar is ticked with an emptied quantity, which counts
  // as 0.
  Object.assign(inAttic, { isPicked: true, qty: 2.2 })
  Object.assign(inCellar!, { isPicked: true, qty: null })
  return material
}

// In floating point, 0.1 * 3 gives 0.30000000000000004.
it('calculates the required quantity without rounding errors', () => {
  expect([3, 0].map(pieces => neededFor(item, pieces))).toEqual([0.3, 0])
})

// With `atLine`, its stock of 4 plus the 2.2 picked gives 6.2. With `cellar`, its whole 2 replaces
// the empty pick there, and 2 + 2.2 gives 4.2.
it.each<[what: string, Warehouse | null, covered: number]>([
  ['no line warehouse', null, 0],
  ['what lies there already', atLine, 6.2],
  ['another line warehouse, whose stock counts whole', cellar, 4.2],
])('counts as covered with %s', (_, lineWarehouse, covered) => expect(coveredBy(picked(), lineWarehouse)).toBe(covered))

it('moves all ticked stock to the line warehouse, even with the quantity 0', () => {
  const move = { type: 'OUT', movementTimestamp: 5 }
  expect(movementsOf([picked()], atLine, 5)).toEqual([
    { ...move, productId: 11, warehouseSourceId: 2, warehouseDestinationId: 1, qty: 2.2 },
    { ...move, productId: 12, warehouseSourceId: 3, warehouseDestinationId: 1, qty: 0 },
  ])
  const material = picked()
  clearPicks([material])
  // Stock at the line counts without a tick, so 4 remains after clearing.
  expect([movementsOf([material], null, 5), coveredBy(material, atLine)]).toEqual([[], 4])
})
