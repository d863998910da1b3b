import type { ProductionDefaults } from '../../app/items/records.ts'

export interface SkuFamilyRecord {
  id: number
  groupId: number
  description: string
}

/** What a bill of materials names; the product itself is the warehouse's. */
export interface MaterialRecord {
  product: { id: number, code: string, name: string, uom: string }
  quantity: number
}

export interface SkuRecord extends ProductionDefaults {
  id: number
  groupId: number
  code: string
  description: string | null
  familyId: number | null
  imageIds: number[]
  mainImageId: number | null
  active: boolean
  lines: (ProductionDefaults & { lineId: number })[]
  /** Null until a bill was saved. */
  materials: MaterialRecord[] | null
  /** By the property that is measured. */
  limits: Record<number, { limitInferior: number, limitSuperior: number }>
}
