export interface BeaconRecord {
  id: number
  groupId: number | null
  description: string
  major: number
  minor: number
  /** The iBeacon proximity UUID. */
  code: string
  /** In percent. */
  batteryLevel: number
  /** The item where it is mounted. */
  itemId: number | null
  /** In metres. */
  triggerDistance: number
}
