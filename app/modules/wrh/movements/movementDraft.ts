import type { End, MovementLine, NewProduct, Product, Warehouse } from '../records'
import { serverNow } from '@/core/dates/serverTime'
import { movementTypes } from '../records'

export interface DraftLine {
  key: number
  product?: Product | NewProduct
  qty: number | null
}

/** A picking or deposit in the form: one source or destination, and several products. */
export interface MovementDraft {
  other: End
  code: string
  movementTimestamp: number | null
  lines: DraftLine[]
}

let latest = 0
export const newLine = (product?: Product): DraftLine => ({ key: ++latest, product, qty: 1 })

export const newDraft = (product?: Product): MovementDraft => ({
  other: {},
  code: '',
  movementTimestamp: serverNow().getTime(),
  lines: [newLine(product)],
})

/** The lines as the server expects them. `warehouse` is the source of a picking or the destination of a deposit. */
export function linesOf(
  { other, code, movementTimestamp, lines }: MovementDraft,
  isPicking: boolean,
  warehouse: Warehouse,
): MovementLine[] {
  const shared = {
    code: code.trim() || undefined,
    movementTimestamp: movementTimestamp ?? serverNow().getTime(),
    ...(isPicking
      ? {
          type: movementTypes.out,
          warehouseSourceId: warehouse.id,
          warehouseDestinationId: other.warehouse?.id,
          customerUUID: other.contact?.id,
        }
      : { type: movementTypes.in, supplierUUID: other.contact?.id, warehouseDestinationId: warehouse.id }),
  }
  return lines.flatMap(({ product, qty }) =>
    product ? { ...shared, ...('id' in product ? { productId: product.id } : { product }), qty: qty ?? 0, uom: product.uom } : [],
  )
}
