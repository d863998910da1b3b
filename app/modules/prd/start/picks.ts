import type { BomItem } from '@/items/records'
import { roundQuantity } from '../../wrh/stock'
import { type MovementLine, movementTypes, type Product, type Stock, type Warehouse } from '../../wrh/records'

/** The stock of a product in one warehouse, and the quantity to take from it. */
interface StockPick {
  stock: Stock
  isPicked: boolean
  qty: number | null
}

/** A line of the bill of materials, with the matching products in all warehouses. */
export interface Material {
  item: BomItem
  products: { product: Product; picks: StockPick[] }[]
}

type Place = { id: Warehouse['id'] } | null | undefined

/** The search by code returns partial matches too. */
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

export const neededFor = ({ quantity }: Pick<BomItem, 'quantity'>, pieces: number) => roundQuantity(quantity * pieces)

/** The whole stock of the line's warehouse, and the quantities selected in others. */
export function coveredBy(material: Material, lineWarehouse: Place): number {
  if (!lineWarehouse) return 0
  return roundQuantity(
    picksOf(material).reduce(
      (total, { stock, isPicked, qty }) => total + (stock.warehouse.id === lineWarehouse.id ? stock.qty : isPicked ? (qty ?? 0) : 0),
      0,
    ),
  )
}

/** The movements to book once the production is running. */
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
