import type { Movement, Product, TransportDocument } from '../../app/modules/wrh/records.ts'
import type { Sent } from '../records.ts'

export interface ProductRecord extends Omit<Sent<Product>, 'id' | 'productQuantity'> {
  id: number
  groupId: number
  /** What each warehouse holds, by the id of its item. Only bookings change it. */
  stock: Map<number, number>
}

/** At each end stands a warehouse, a contact, or neither for a manufacture. */
export interface MovementRecord extends Pick<Sent<Movement>, 'type' | 'movementTimestamp' | 'qty' | 'uom'> {
  id: number
  groupId: number
  /** Shared by all lines that were booked together. */
  code: string | null
  productId: number
  sourceId: number | null
  destinationId: number | null
  supplierId: number | null
  customerId: number | null
  /** For which it was booked. */
  productionId: number | null
}

/** Of all movements with its code. */
export interface DeliveryNoteRecord extends Omit<Sent<TransportDocument>, 'id'> {
  id: number
  groupId: number
}
