import type { ActivityType, CheckResult } from '../../app/modules/maintenance/records.ts'

export interface CheckRecord {
  id: number
  entry: string
  value: CheckResult | null
  notes: string
}

export interface QuestionRecord {
  id: number
  entry: string
  value: string
}

/** What a plan says: a deadline has no start, and what takes whole days ends with the midnight after the last one. */
export interface PlanRecord {
  type: ActivityType
  wholeDay: boolean
  plannedStartTime: number | null
  plannedEndTime: number
}

/** Planned maintenance; everything else about it stands in the request that carries it. */
export interface ActivityRecord extends PlanRecord {
  id: number
  requestId: number
  startTime: number | null
  endTime: number | null
  checkList: CheckRecord[]
  questions: QuestionRecord[]
  /** All that it was ever planned for. */
  plannings: { startTime: number | null, endTime: number }[]
}
