import type { ItemType, RoleCode } from '../../app/core/constants.ts'

/** A tag for items, users, documents or orders. */
export interface TagRecord {
  id: number
  groupId: number
  description: string
}

/** A role that a user holds on an item and on everything beneath it. */
export interface Association {
  userId: number
  role: RoleCode
}

export interface ItemRecord {
  id: number
  groupId: number
  parentId: number | null
  name: string
  code: string
  type: ItemType
  imageId: number | null
  tagIds: number[]
  serialNumber: string
  producer: string
  inventoryNumber: string
  url: string
  warehouse: { typeId: number | null; ds: string } | null
  /** Whether telemetry is active: its sensors send values. */
  telemetrized: boolean
  associations: Association[]
}
