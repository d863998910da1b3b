import type { Movement, Product, Warehouse } from '../../app/modules/wrh/records.ts'
import type { ItemRecord, MovementRecord, ProductRecord, Records, Sent } from '../records.ts'

/** Converts warehouses, their products and movements to the JSON that the program reads. */
export function warehouseViews({ items, warehouseTypes, products, contacts, deliveryNotes }: Records) {
  /** A warehouse is an item, and has the id of that item. */
  const warehouse = ({ id, name, warehouse }: ItemRecord): Sent<Warehouse> => {
    const type = warehouseTypes.find(warehouse?.typeId)
    return { id, itemId: id, name, ds: warehouse?.ds, type: { id: type?.id ?? 0, name: type?.name ?? '' } }
  }
  const placeAt = (id: number | null) => (id ? warehouse(items.get(id)) : null)
  /** A deleted contact is shown as "-", because a movement without a contact or warehouse at one end would look like a manufacture. */
  const contactAt = (id: number | null) => (id ? (contacts.find(id) ?? { id, isCompany: true, companyName: '-' }) : null)

  const product = ({ stock, ...record }: ProductRecord): Sent<Product> => ({
    ...record,
    productQuantity: Array.from(stock, ([id, qty]) => ({ warehouseId: id, warehouse: warehouse(items.get(id)), qty, uom: record.uom })),
  })

  const movement = ({ id, groupId, type, movementTimestamp, code, qty, uom, ...ends }: MovementRecord): Sent<Movement> => {
    const { id: productId, name, code: productCode, serialNumber } = products.get(ends.productId)
    return {
      id,
      type,
      movementTimestamp,
      code,
      qty,
      uom,
      deliveryNoteId: code ? deliveryNotes.first(note => note.groupId === groupId && note.movementCode === code)?.id : null,
      product: { id: productId, name, code: productCode, serialNumber },
      warehouseSource: placeAt(ends.sourceId),
      warehouseDestination: placeAt(ends.destinationId),
      supplier: contactAt(ends.supplierId),
      customer: contactAt(ends.customerId),
    }
  }
  return { warehouse, product, movement }
}
