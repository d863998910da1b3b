import type { ItemType } from '@/core/constants'
import type { Id, ImageId, ItemId, SkuId } from '@/core/ids'
import type { Group, User } from '@/core/organisation/records'
import type { Beacon } from './beacons/records'
import { normaliseWord, type Role } from '@/core/records'
import { type Normalise, normaliser } from '@/core/server/normalise'

export type TagId = Id<'item tag'>

export interface Tag {
  /** Null for a new tag that isn't stored yet. */
  id: TagId | null
  description: string
}

/** The group that owns an item; with `supplier`, it is a customer. */
export type OwnerGroup = Pick<Group, 'id' | 'vrkId' | 'name' | 'internalMaintenanceService'> & {
  supplier: Pick<Group, 'id' | 'vrkId' | 'name'> | null
}

/** A user's roles on an item. */
export interface UserAssociation {
  user: Pick<User, 'id' | 'vrkId' | 'firstName' | 'surname'> & Partial<User>
  /** Roles that aren't editable are inherited from a parent. */
  roles: { role: Role; editable: boolean }[]
}

/** A parent in the path of an item. */
export interface ItemParent {
  id: ItemId
  name: string
  type: ItemType
  parent?: ItemParent | null
}

/** An item in a group's tree. With `shortInfo`, the optional properties are missing. */
export interface Item {
  id: ItemId
  name: string
  code: string
  type: ItemType
  parent: ItemParent | null
  /** Only in responses with a hierarchy. */
  children?: Item[]
  /** Whether it has no children. */
  leaf: boolean
  imageId: ImageId | null
  qrCodeId: ImageId | null
  ownerGroup?: OwnerGroup
  /** False while the item is in use. */
  deletable: boolean
  /** Roles of the signed-in user; in the hierarchy of another user's items, those of that user. */
  roleAssociations?: Role[]
  userAssociations?: UserAssociation[]
  tags?: Tag[]
  serialNumber?: string | null
  producer?: string | null
  inventoryNumber?: string | null
  url?: string | null
  /** Only for warehouses. */
  warehouseInfo?: { type: { id: Id<'warehouse type'>; name: string } | null; ds?: string | null } | null
  proximityBeaconAssociations?: { proximityBeacon: Pick<Beacon, 'id' | 'description'> }[]
  sensors?: { name: string; type: string; active: boolean; currentSamplingSpeed: number }[]
  telemetrized?: boolean
  /** The open maintenance request. */
  currentRequest?: { id: Id<'maintenance request'> } | null
  /** Whether there are lines or business units below; only when a single item was requested with this information. */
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

/** A new item. */
export type NewItem = Partial<Omit<Item, 'parent' | 'ownerGroup'>> & {
  parent?: Pick<ItemParent, 'id'> | null
  /** The server also accepts the `vrkId`. */
  ownerGroup?: { id: OwnerGroup['id'] | OwnerGroup['vrkId'] }
}

/** Default values of a production. */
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
  /** Null for a new family that isn't stored yet. */
  id: Id<'sku family'> | null
  description: string
}

/** A product of the warehouse in a bill of materials. */
export interface Material {
  id: Id<'product'>
  code: string
  name: string
  uom: string
}

export interface BomItem {
  product: Material
  /** Quantity per produced piece. */
  quantity: number
}

export interface Bom {
  items: BomItem[]
}

/** A product made on the lines. */
export interface Sku extends ProductionDefaults {
  id: SkuId
  code: string
  description?: string | null
  family?: SkuFamily | null
  images: ImageId[]
  /** One of `images`. */
  mainImageId: ImageId | null
  qrCodeId: ImageId | null
  /** Only active SKUs can be produced. */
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
