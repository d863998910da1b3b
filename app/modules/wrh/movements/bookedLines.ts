import { isSame } from '@/core/forms/compare'
import { type Manufacture, type Movement, type MovementLine, movementTypes } from '../records'

/** Loads the movements booked in a time range. */
export type BookedMovements = (span: { fromTs: number; toTs: number }) => Promise<Movement[]>
type Line = Omit<MovementLine, 'movementTimestamp'>

/** The lines of a manufacture as the server books them: materials have no destination, products no source. */
export const linesOf = ({ picking, deposit }: Manufacture): Line[] => [
  ...picking.map(({ warehouseId, product, qty }) => ({
    type: movementTypes.out,
    productId: product.id,
    qty,
    warehouseSourceId: warehouseId,
  })),
  ...deposit.map(({ warehouseId, product, qty }) => ({
    type: movementTypes.in,
    ...('id' in product ? { productId: product.id } : { product }),
    qty,
    warehouseDestinationId: warehouseId,
  })),
]

const isSameEnd = (end?: { id: unknown } | null, id?: unknown) => (end?.id ?? null) === (id ?? null)
/** The server may store the code of a new product without the blanks around it. */
const isOf = (line: Line) => (booked: Movement) =>
  booked.type === line.type
  && booked.qty === line.qty
  && (!line.code || booked.code === line.code)
  && (line.productId ? booked.product.id === line.productId : isSame(booked.product.code, line.product?.code))
  && isSameEnd(booked.warehouseSource, line.warehouseSourceId)
  && isSameEnd(booked.warehouseDestination, line.warehouseDestinationId)
  && isSameEnd(booked.supplier, line.supplierUUID)
  && isSameEnd(booked.customer, line.customerUUID)

/** Whether each line has a booked movement of its own. */
export function areBooked(lines: Line[], booked: readonly Movement[]) {
  const left = [...booked]
  return lines.every(line => {
    const at = left.findIndex(isOf(line))
    return at >= 0 && left.splice(at, 1)
  })
}
