import type { NewProduct, Product, Stock, Warehouse } from './records'
import { writeNumber } from '@/core/texts/numbers'

/** Removes the rounding errors of decimal arithmetic. */
export const roundQuantity = (qty: number) => Number(qty.toFixed(5))

/** The stock of a product in a warehouse, in that warehouse's unit. */
export function stockIn(product: Product | NewProduct, { id }: Pick<Warehouse, 'id'>): Pick<Stock, 'qty' | 'uom'> {
  const entries = 'productQuantity' in product ? product.productQuantity : []
  return entries.findLast(({ warehouse }) => warehouse.id === id) ?? { qty: 0, uom: product.uom }
}
export const availability = (product: Product | NewProduct, warehouse: Pick<Warehouse, 'id'>) => stockIn(product, warehouse).qty

export const writeQuantity = (qty: number, uom = '') => `${writeNumber(qty, 5)} ${uom}`
