import type { Movement, MovementLine } from '../records'

/** Tells the movements that were booked in a span of time. */
export type BookedMovements = (span: { fromTs: number, toTs: number }) => Promise<{ results: Movement[] }>

const isOf = ({ type, qty, productId, product, warehouseSourceId, warehouseDestinationId }: MovementLine) => (booked: Movement) =>
  booked.type === type && booked.qty === qty && (productId ? booked.product.id === productId : booked.product.code === product?.code)
  && (booked.warehouseSource?.id ?? null) === (warehouseSourceId ?? null) && (booked.warehouseDestination?.id ?? null) === (warehouseDestinationId ?? null)

/** Whether lines that got no answer were booked all the same: they share their time, to the millisecond. */
export async function areBooked(lines: MovementLine[], booked: BookedMovements) {
  const [{ movementTimestamp }] = lines as [MovementLine]
  const { results } = await booked({ fromTs: movementTimestamp, toTs: movementTimestamp })
  const left = results.filter(movement => movement.movementTimestamp === movementTimestamp)
  return lines.every((line) => {
    const at = left.findIndex(isOf(line))
    return at >= 0 && left.splice(at, 1)
  })
}
