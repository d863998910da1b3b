export interface BeaconRecord {
  id: number
  groupId: number | null
  description: string
  major: number
  minor: number
  /** The proximity UUID. */
  code: string
  /** Per cent. */
  batteryLevel: number
  /** The item that it marks. */
  itemId: number | null
  /** In metres. */
  triggerDistance: number
}
