import type { Movement, Product, TransportDocument } from '../../app/modules/wrh/records.ts'
import type { Sent } from '../records.ts'

export interface ProductRecord extends Omit<Sent<Product>, 'id' | 'productQuantity'> {
  id: number
  groupId: number
  /** The quantity in each warehouse, by the id of its item. Change it only with `stockBook`. */
  stock: Map<number, number>
}

/** A movement of goods. Source and destination are a warehouse or a contact; a manufacture has only one of them. */
export interface MovementRecord extends Pick<Sent<Movement>, 'type' | 'movementTimestamp' | 'qty' | 'uom'> {
  id: number
  groupId: number
  /** The code of the transport document, shared by all movements that were booked together. */
  code: string | null
  productId: number
  sourceId: number | null
  destinationId: number | null
  supplierId: number | null
  customerId: number | null
  /** The production that the movement was booked for. */
  productionId: number | null
}

/** The transport document of all movements with its code. */
export interface DeliveryNoteRecord extends Omit<Sent<TransportDocument>, 'id'> {
  id: number
  groupId: number
}
