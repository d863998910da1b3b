import type { PeriodType } from '../../app/core/dates/statsUtils.ts'

/** A target value for an item, or without an item for the whole group. */
export interface TargetRecord {
  id: number
  groupId: number
  itemId: number | null
  /** The OEE is in percent, the others are times in milliseconds. */
  measure: 'oee' | 'acceptance' | 'execution'
  periodType: PeriodType
  target: number
  /** The range of periods that it is for. The standing target has none. */
  since: string | null
  until: string | null
}

/** A user's own selection of charts, as the program sent it. */
export interface StatsPanelRecord {
  id: number
  userId: number
  panel: unknown
}
