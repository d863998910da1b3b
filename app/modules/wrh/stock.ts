import type { NewProduct, Product, Warehouse } from './records'
import { writeNumber } from '@/core/texts/numbers'

/** Sums and products of decimals without their rounding errors. */
export const exact = (qty: number) => Number(qty.toFixed(5))

/** What a warehouse holds of a product, which may be 0. */
export function availability(product: Product | NewProduct, { id }: Pick<Warehouse, 'id'>): number {
  const entries = 'productQuantity' in product ? product.productQuantity : []
  return entries.findLast(({ warehouse }) => warehouse.id === id)?.qty ?? 0
}

export const writeQuantity = (qty: number, uom = '') => `${writeNumber(qty, 5)} ${uom}`
