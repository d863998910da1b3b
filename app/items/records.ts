import type { ItemType } from '@/core/constants'
import type { Id, ImageId, ItemId, SkuId } from '@/core/ids'
import type { Group, User } from '@/core/organisation/records'
import type { Beacon } from './beacons/records'
import { normaliseWord, type Role } from '@/core/records'
import { type Normalise, normaliser } from '@/core/server/normalise'

export type TagId = Id<'item tag'>

export interface Tag {
  /** Null for a tag that was typed and not stored yet. */
  id: TagId | null
  description: string
}

/** The tenant that an item belongs to; with a supplier it is a customer's item. */
export type OwnerGroup = Pick<Group, 'id' | 'vrkId' | 'name' | 'internalMaintenanceService'> & {
  supplier: Pick<Group, 'id' | 'vrkId' | 'name'> | null
}

/** The roles that a person holds on an item. */
export interface UserAssociation {
  user: Pick<User, 'id' | 'vrkId' | 'firstName' | 'surname'> & Partial<User>
  /** A role that isn't editable comes from something above the item. */
  roles: { role: Role; editable: boolean }[]
}

/** An item as the line of its ancestors names it. */
export interface ItemParent {
  id: ItemId
  name: string
  type: ItemType
  parent?: ItemParent | null
}

/** A node of a group's tree. The short form, made for choosers, leaves out what is optional here. */
export interface Item {
  id: ItemId
  name: string
  code: string
  type: ItemType
  parent: ItemParent | null
  /** As far as the answer carries them. */
  children?: Item[]
  /** Has no children. */
  leaf: boolean
  imageId: ImageId | null
  qrCodeId: ImageId | null
  ownerGroup?: OwnerGroup
  /** False while the item is in use. */
  deletable: boolean
  /** Of the logged user; in the hierarchy of a user's items those of that user. */
  roleAssociations?: Role[]
  userAssociations?: UserAssociation[]
  tags?: Tag[]
  serialNumber?: string | null
  producer?: string | null
  inventoryNumber?: string | null
  url?: string | null
  /** Of a warehouse only. */
  warehouseInfo?: { type: { id: Id<'warehouse type'>; name: string } | null; ds?: string | null } | null
  proximityBeaconAssociations?: { proximityBeacon: Pick<Beacon, 'id' | 'description'> }[]
  sensors?: { name: string; type: string; active: boolean; currentSamplingSpeed: number }[]
  telemetrized?: boolean
  /** The maintenance request that is open on the item. */
  currentRequest?: { id: Id<'maintenance request'> } | null
  /** Whether something beneath is a line, or a business unit; only on one item that was asked for with them. */
  lineDescendants?: boolean
  businessUnitDescendants?: boolean
}
export const normaliseItem: Normalise<Item> = normaliser<Item>(
  { name: '', code: '', parent: null, imageId: null, qrCodeId: null },
  {
    children: item => normaliseItem(item),
    ownerGroup: normaliser<OwnerGroup>({ name: '', supplier: null }),
    userAssociations: normaliser<UserAssociation>({ user: { firstName: '', surname: '' }, roles: [] }),
    tags: normaliseWord,
  },
)

/** What is known of an item that is being added. */
export type NewItem = Partial<Omit<Item, 'parent' | 'ownerGroup'>> & {
  parent?: Pick<ItemParent, 'id'> | null
  /** Takes the group's platform identifier too. */
  ownerGroup?: { id: OwnerGroup['id'] | OwnerGroup['vrkId'] }
}

/** What a production starts with. */
export interface ProductionDefaults {
  /** Units per minute. */
  theoreticalSpeed: number | null
  /** Pieces per minute. */
  targetSpeed: number | null
  /** Pieces per unit. */
  conversionFactor: number
}

export interface SkuLineAssociation extends ProductionDefaults {
  line: Item
}

export interface SkuFamily {
  /** Null for a family that was typed and not stored yet. */
  id: Id<'sku family'> | null
  description: string
}

/** A product of the warehouse as a bill of materials names it. */
export interface Material {
  id: Id<'product'>
  code: string
  name: string
  uom: string
}

export interface BomItem {
  product: Material
  /** Per piece produced. */
  quantity: number
}

export interface Bom {
  items: BomItem[]
}

/** A product as it is made on the lines. */
export interface Sku extends ProductionDefaults {
  id: SkuId
  code: string
  description?: string | null
  family?: SkuFamily | null
  images: ImageId[]
  /** One of the images. */
  mainImageId: ImageId | null
  qrCodeId: ImageId | null
  /** Only active ones are produced. */
  active: boolean
  lineAssociations: SkuLineAssociation[]
  bom?: Bom | null
}
export const normaliseSku = normaliser<Sku>(
  { code: '', images: [], mainImageId: null, qrCodeId: null, lineAssociations: [], theoreticalSpeed: null, targetSpeed: null },
  {
    lineAssociations: normaliser<SkuLineAssociation>({ line: {}, theoreticalSpeed: null, targetSpeed: null }, { line: normaliseItem }),
    bom: normaliser<Bom>({ items: [] }),
  },
)

export type NewSku = Pick<Sku, 'conversionFactor' | 'images'> & Partial<Sku>
