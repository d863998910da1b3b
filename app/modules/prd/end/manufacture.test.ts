import type { Product, Warehouse } from '../../wrh/records'
import { expect, it, vi } from 'vitest'
import {
  adaptQuantities,
  bomItemsOf,
  depositOf,
  isGoodPiecesCode,
  isDuplicate,
  missingOf,
  type Output,
  pickingOf,
  materialsToUse,
  type UsedMaterial,
} from './manufacture'

vi.mock('@/core/texts/translationsService', async load => ({ ...(await load<object>()), t: (key: string) => key }))

const id = (value: unknown) => value as never
const warehouse = { id: id(1) } as unknown as Warehouse
const held = (value: number, qty: number, code = 'BAR') =>
  ({
    id: id(value),
    code,
    productQuantity: [
      { warehouse: { id: id(9) }, qty: 1000 },
      { warehouse, qty },
    ],
  }) as unknown as Product
const item = (quantity: number) => ({ product: { id: id(5), code: 'BAR', name: 'Bar', uom: 'm' }, quantity })

it.each<[needed: string, quantity: number, pieces: number, stock: number[], used: (number | null)[], missing: number]>([
  ['40 of three times 30', 0.5, 80, [30, 30, 30], [30, 10, 0], 0],
  ['exactly what is there', 1, 60, [30, 30], [30, 30], 0],
  ['more than there is', 1, 70, [30, 30], [30, 30], 10],
  ['fractions, without their rounding errors', 0.1, 3, [0.1, 0.2, 5], [0.1, 0.2, 0], 0],
  ['something that is not there', 1, 4, [], [], 4],
])('takes materials in the order of the stock: %s', (_, quantity, pieces, stock, used, missing) => {
  const materials = materialsToUse(
    [item(quantity)],
    pieces,
    [held(4, 500, 'BAR-2'), ...stock.map((qty, index) => held(10 + index, qty))],
    warehouse,
  )
  expect(materials[0]!.products.map(({ qty }) => qty)).toEqual(used)
  expect(missingOf(materials[0]!)).toBe(missing)
  expect(pickingOf(materials, warehouse)).toEqual(
    used.flatMap((qty, index) => (qty ? { warehouseId: 1, product: { id: 10 + index }, qty } : [])),
  )
})

it.each<[what: string, typed: number[], pieces: number, stock: number[], adapted: number[], missing: number]>([
  ['nothing when the counts are the same', [56, 54, 0], 106, [60, 60, 60], [56, 54, 0], -4],
  ['the difference, in the product used last', [56, 50, 0], 110, [60, 60, 60], [56, 54, 0], 0],
  ['less than before', [60, 46, 0], 50, [60, 60, 60], [50, 0, 0], 0],
  ['more than one product holds', [50, 56, 0], 170, [60, 60, 60], [50, 60, 60], 0],
  ['the typed ones last', [50, 56, 0], 178, [60, 60, 60], [58, 60, 60], 0],
  ['what the stock no longer holds', [60, 46, 0], 106, [60, 20, 60], [60, 20, 26], 0],
  ['what the first product no longer holds', [60, 46, 0], 106, [20, 60, 60], [20, 60, 26], 0],
  ['as much as there is', [60, 46, 0], 106, [60, 20, 0], [60, 20, 0], 26],
])('adapts the shown quantities to the final counts and the stock: %s', (_, typed, pieces, stock, adapted, missing) => {
  const load = (quantities: number[], shown?: UsedMaterial[]) =>
    materialsToUse(
      [item(1)],
      106,
      quantities.map((qty, index) => held(index + 1, qty)),
      warehouse,
      shown,
    )
  const shown = load([60, 60, 60])
  expect(shown[0]!.products.map(({ qty }) => qty)).toEqual([60, 46, 0])
  typed.forEach((qty, index) => (shown[0]!.products[index]!.qty = qty))
  const materials = load(stock, shown)
  adaptQuantities(pieces, materials)
  expect(materials[0]!.products.map(({ qty }) => qty)).toEqual(adapted)
  expect(missingOf(materials[0]!)).toBe(missing)
})

it.each<[what: string, production: Parameters<typeof bomItemsOf>[0], items: number]>([
  ['all it was made of', { sku: id({ bom: { items: [item(1)] } }), rawMaterialsWarehouse: warehouse }, 1],
  ['nothing without a line warehouse', { sku: id({ bom: { items: [item(1)] } }), rawMaterialsWarehouse: null }, 0],
  ['nothing without a bill of materials', { sku: id({ bom: null }), rawMaterialsWarehouse: warehouse }, 0],
  ['nothing without a SKU', { sku: null, rawMaterialsWarehouse: warehouse }, 0],
])('a production uses up %s', (_, production, items) => expect(bomItemsOf(production)).toHaveLength(items))

const sku = { code: 'PUMP', description: 'Pump' }
const stored = (value: number, code: string, serialNumber?: string | null) => ({ id: id(value), code, serialNumber }) as unknown as Product
const found = [
  stored(1, 'PUMP'),
  stored(2, 'PUMP', ''),
  stored(3, 'PUMP', 'SN-1'),
  stored(4, 'PUMP-2'),
  stored(5, 'OTHER', 'SN-2'),
  stored(6, 'SCRAP', 'SN-9'),
]
const group = (name: string, qty: number | null) => ({ key: 1, name, qty })

it.each<[what: string, output: Partial<Output>, made: [good: number, scraps: number], lines: [product: object, qty: number][]]>([
  ['loose pieces on the last product without a serial number', {}, [20, 0], [[{ id: 2 }, 20]]],
  [
    'groups beside the rest',
    { groups: [group('SN-1', 10), group(' SN-2 ', 5)] },
    [20, 0],
    [
      [{ id: 2 }, 5],
      [{ id: 3 }, 10],
      [{ code: 'PUMP', name: 'Pump', serialNumber: 'SN-2', uom: 'pieces' }, 5],
    ],
  ],
  ['no rest when all are in groups', { groups: [group('SN-1', 20), group('SN-3', 0)] }, [20, 0], [[{ id: 3 }, 20]]],
  [
    'scraps as a new product, named by its code if need be',
    { scrapCode: 'SCRAP' },
    [0, 5],
    [[{ code: 'SCRAP', name: 'SCRAP', serialNumber: undefined }, 5]],
  ],
  ['nothing where nothing was made', {}, [0, 0], []],
])('deposits %s', (_, output, [good, scraps], lines) => {
  const empty: Output = { warehouse, groups: [], scrapName: '', scrapCode: '' }
  expect(depositOf({ ...empty, ...output }, sku, { good, scraps }, found)).toEqual(
    lines.map(([product, qty]) => ({ warehouseId: 1, product: expect.objectContaining(product) as object, qty })),
  )
})

it('requires another code for scraps and a different serial number for each group', () => {
  expect([isGoodPiecesCode(' PUMP ', sku), isGoodPiecesCode('PUMP-S', sku), isGoodPiecesCode('PUMP', null)]).toEqual([true, false, false])
  const groups = [group('SN-1', 1), group(' SN-1', 2), group('SN-2', 3)]
  expect(groups.map(({ name }) => isDuplicate(name, groups))).toEqual([true, true, false])
})
