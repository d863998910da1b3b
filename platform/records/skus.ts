export interface SkuRecord {
  id: number
  groupId: number
  code: string
  description: string
  /** Units per minute. */
  theoreticalSpeed: number | null
  /** Pieces per minute. */
  targetSpeed: number | null
  /** Pieces per unit. */
  conversionFactor: number
}
