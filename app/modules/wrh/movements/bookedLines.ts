import type { Movement, MovementLine } from '../records'

/** Tells the movements that were booked in a span of time. */
export type BookedMovements = (span: { fromTs: number; toTs: number }) => Promise<{ results: Movement[] }>
type Line = Omit<MovementLine, 'movementTimestamp'>

const isSameEnd = (end?: { id: unknown } | null, id?: unknown) => (end?.id ?? null) === (id ?? null)
const isOf = (line: Line) => (booked: Movement) =>
  booked.type === line.type
  && booked.qty === line.qty
  && (!line.code || booked.code === line.code)
  && (line.productId ? booked.product.id === line.productId : booked.product.code === line.product?.code)
  && isSameEnd(booked.warehouseSource, line.warehouseSourceId)
  && isSameEnd(booked.warehouseDestination, line.warehouseDestinationId)
  && isSameEnd(booked.supplier, line.supplierUUID)
  && isSameEnd(booked.customer, line.customerUUID)

/** Whether all lines are among booked movements, each for itself. */
export function areBooked(lines: Line[], booked: readonly Movement[]) {
  const left = [...booked]
  return lines.every(line => {
    const at = left.findIndex(isOf(line))
    return at >= 0 && left.splice(at, 1)
  })
}
