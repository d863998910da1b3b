import type { BomItem } from '@/items/records'
import { exact } from '../../wrh/stock'
import { type MovementLine, movementTypes, type Product, type Stock, type Warehouse } from '../../wrh/records'

/** What one warehouse holds of a product, and how much of it goes to the line. */
interface StockPick {
  stock: Stock
  isPicked: boolean
  qty: number | null
}

/** A line of the bill of materials with the products that can serve for it, wherever they lie. */
export interface Material {
  item: BomItem
  products: { product: Product; picks: StockPick[] }[]
}

type Place = { id: Warehouse['id'] } | null | undefined

/** Searching by a code also finds the codes that it is a part of. */
export const materialOf = (item: BomItem, found: readonly Product[]): Material => ({
  item,
  products: found
    .filter(({ code }) => code === item.product.code)
    .map(product => ({ product, picks: product.productQuantity.map(stock => ({ stock, isPicked: false, qty: 0 })) })),
})

const picksOf = ({ products }: Material) => products.flatMap(({ picks }) => picks)

export function clearPicks(materials: readonly Material[]) {
  for (const pick of materials.flatMap(picksOf)) Object.assign(pick, { isPicked: false, qty: 0 })
}

export const neededFor = ({ quantity }: Pick<BomItem, 'quantity'>, pieces: number) => exact(quantity * pieces)

/** What lies at the line already counts whole, and everything else as far as it was picked. */
export function coveredBy(material: Material, lineWarehouse: Place): number {
  if (!lineWarehouse) return 0
  return exact(
    picksOf(material).reduce(
      (total, { stock, isPicked, qty }) => total + (stock.warehouse.id === lineWarehouse.id ? stock.qty : isPicked ? (qty ?? 0) : 0),
      0,
    ),
  )
}

/** As they are booked once the production runs. */
export const movementsOf = (materials: readonly Material[], lineWarehouse: Place, movementTimestamp: number): MovementLine[] =>
  materials.flatMap(({ products }) =>
    products.flatMap(({ product, picks }) =>
      picks
        .filter(({ isPicked }) => isPicked)
        .map(({ stock, qty }) => ({
          type: movementTypes.out,
          productId: product.id,
          warehouseSourceId: stock.warehouse.id,
          warehouseDestinationId: lineWarehouse?.id ?? null,
          movementTimestamp,
          qty: qty ?? 0,
        })),
    ),
  )
