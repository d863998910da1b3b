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

/** The planned time of an activity. A deadline has no start; a plan for whole days ends at the midnight after the last one. */
export interface PlanRecord {
  type: ActivityType
  wholeDay: boolean
  plannedStartTime: number | null
  plannedEndTime: number
}

/** A planned maintenance activity. Its title, item, people and status are in the request with the id `requestId`. */
export interface ActivityRecord extends PlanRecord {
  id: number
  requestId: number
  startTime: number | null
  endTime: number | null
  checkList: CheckRecord[]
  questions: QuestionRecord[]
  /** All times that it was planned for, including former ones. */
  plannings: { startTime: number | null; endTime: number }[]
}
