import type { ProductionDefaults } from '../../app/items/records.ts'

export interface SkuFamilyRecord {
  id: number
  groupId: number
  description: string
}

/** A line of a bill of materials, with a copy of the product's data from the warehouse. */
export interface MaterialRecord {
  product: { id: number; code: string; name: string; uom: string }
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
  /** Limits of measured values, by the id of the property. */
  limits: Record<number, { limitInferior: number; limitSuperior: number }>
}
