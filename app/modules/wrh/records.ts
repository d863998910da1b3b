import type { ContactId, DeliveryNoteId, Id, ImageId, ItemId } from '@/core/ids'
import type { Contact } from '@/core/organisation/records'
import { normaliser } from '@/core/server/normalise'

export type WarehouseId = Id<'warehouse'>
export type ProductId = Id<'product'>

/** Each group has its own. */
export interface WarehouseType {
  id: Id<'warehouse type'>
  name: string
}

/** The side of an item that holds products. */
export interface Warehouse {
  id: WarehouseId
  itemId: ItemId
  name: string
  ds?: string | null
  type: WarehouseType
}

export const normaliseWarehouse = normaliser<Warehouse>({ name: '', type: { name: '' } })

export interface ProductAttribute {
  name: string
  value: string
  uom?: string | null
}

/** What one warehouse holds of a product. */
export interface Stock {
  warehouseId: WarehouseId
  warehouse: Warehouse
  qty: number
  uom: string
}

/** A stock article. */
export interface Product {
  id: ProductId
  name: string
  /** Names a category of products; with the serial number one single product. */
  code: string
  serialNumber?: string | null
  ds?: string | null
  /** The unit in which it is counted. */
  uom: string
  expirationTimestamp?: number | null
  mainImageId?: ImageId | null
  productAttributeList: ProductAttribute[]
  /** One entry for each warehouse that holds it. */
  productQuantity: Stock[]
}
export const normaliseProduct = normaliser<Product>(
  { name: '', code: '', uom: '', productAttributeList: [], productQuantity: [] },
  { productQuantity: normaliser<Stock>({ warehouse: { name: '' }, uom: '' }) },
)

/** Stored with the first movement or manufacture that names it. */
export type NewProduct = Omit<Product, 'id' | 'productQuantity'>

/** In the order in which they are offered; the name is also the text key. */
export const attributesOperators = [
  { name: 'EQUAL', value: '=' },
  { name: 'NOT_EQUAL', value: '!=' },
  { name: 'GREATER', value: '>' },
  { name: 'SMALLER', value: '<' },
] as const

export interface AttributeCondition {
  name: string
  operator: (typeof attributesOperators)[number]['value']
  value: string
}

export interface ProductFilter {
  code?: string
  serialNumber?: string
  attributes: AttributeCondition[]
}

/** A deposit and a picking. */
export const movementTypes = { in: 'IN', out: 'OUT' } as const
export type MovementType = (typeof movementTypes)[keyof typeof movementTypes]
export const movementTypesArray: readonly MovementType[] = Object.values(movementTypes)

/** One line of a picking or deposit, as it is posted: a stored product by its id, a new one as a record. */
export interface MovementLine {
  type: MovementType
  warehouseSourceId?: WarehouseId | null
  warehouseDestinationId?: WarehouseId | null
  supplierUUID?: ContactId | null
  customerUUID?: ContactId | null
  movementTimestamp: number
  /** Of the transport document. Without one the server makes it. */
  code?: string | null
  productId?: ProductId | null
  product?: NewProduct
  qty: number
  uom?: string | null
}

/** Somebody whom goods come from or go to. */
export type Party = Pick<Contact, 'id' | 'isCompany' | 'companyName' | 'name' | 'surname'>

/** Where goods come from or go to. With neither they were made, or used up. */
export interface End {
  warehouse?: Warehouse | null
  contact?: Party | null
}

/** A line as it was booked. An end that is neither a warehouse nor a contact is a manufacture. */
export interface Movement {
  id: Id<'movement'>
  type: MovementType
  movementTimestamp: number
  code?: string | null
  qty: number
  uom: string
  product: Pick<Product, 'id' | 'name' | 'code' | 'serialNumber'>
  warehouseSource?: Warehouse | null
  warehouseDestination?: Warehouse | null
  supplier?: Party | null
  customer?: Party | null
  /** Missing until a transport document has been issued. */
  deliveryNoteId?: DeliveryNoteId | null
}

export const normaliseMovement = normaliser<Movement>({ product: { name: '', code: '' }, uom: '' })

/** Products that were made of others. */
export interface Manufacture {
  picking: { warehouseId: WarehouseId; product: Pick<Product, 'id'>; qty: number; uom?: string }[]
  deposit: { warehouseId: WarehouseId; product: Product | NewProduct; qty: number }[]
}

/** Who carries the goods. */
export const transportationProviderTypes = ['CARRIER', 'SENDER', 'RECIPIENT'] as const

/** The delivery note of the movements that share a code. */
export interface TransportDocument {
  id: DeliveryNoteId
  number: string
  movementCode: string
  movementTimestamp: number
  pickUpTimestamp: number
  reasonForTransport: string
  placeOfDestination: string
  transportationProvider: (typeof transportationProviderTypes)[number]
  carrier?: string | null
  notes?: string | null
}
