import type { PeriodType } from '../../app/core/dates/statsUtils.ts'

/** What an item is to reach, or without an item the whole group. */
export interface TargetRecord {
  id: number
  groupId: number
  itemId: number | null
  /** Percents, and times in milliseconds. */
  measure: 'oee' | 'acceptance' | 'execution'
  periodType: PeriodType
  target: number
  /** Without a range it is the standing one. */
  since: string | null
  until: string | null
}

/** The charts that a user has put together, as his program sent them. */
export interface StatsPanelRecord {
  id: number
  userId: number
  panel: unknown
}
