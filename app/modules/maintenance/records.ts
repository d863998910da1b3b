import type { Id } from '@/core/ids'
import type { Item } from '@/items/records'
import { normaliser } from '@/core/server/normalise'
import { normaliseRequest, type Request } from '@/requests/records'

export type ActivityId = Id<'planned activity'>

/** To be done within a period, or before a point in time. */
export type ActivityType = 'EVENT' | 'DEADLINE'
export type CheckResult = 'SUCCESSFULLY_DONE' | 'UNSUCCESSFULLY_DONE' | 'UNDONE'

export interface ChecklistEntry {
  id?: Id<'check'>
  /** What is to be done. */
  entry: string
  /** Missing until somebody has done it. */
  value?: CheckResult | null
  notes?: string | null
}

export interface ActivityQuestion {
  id?: Id<'question'>
  entry: string
  /** The answer. */
  value?: string | null
}

/** A time that the activity was planned for; a deadline has no start. */
export interface Planning {
  startTime?: number | null
  endTime: number
}

/** Planned work on an item. Its request says how it stands, and who takes part. */
export interface PlannedActivity {
  id: ActivityId
  type: ActivityType
  /** An event without times of day; it ends with the midnight after its last day. */
  wholeDay: boolean
  plannedStartTime?: number | null
  plannedEndTime: number
  /** When it was really done, once it is closed. */
  startTime?: number | null
  endTime?: number | null
  item: Pick<Item, 'id' | 'name'>
  request: Request
  checkList: ChecklistEntry[]
  questions: ActivityQuestion[]
  plannings?: Planning[]
}
export const normaliseActivity = normaliser<PlannedActivity>(
  { item: { name: '' }, request: {}, checkList: [], questions: [] },
  { request: normaliseRequest },
)

/** What a plan adds to an activity that is sent: times of day as they are read, without a zone. */
export interface PlanStrings {
  plannedStartTimeString?: string
  plannedEndTimeString?: string
}

/** One day of an activity, of which an event may have several. */
export interface CalendarEntry extends PlannedActivity {
  /** From 1; a deadline has none. */
  dayNum?: number
  totDays?: number
}

export type DayStatus = 'ELAPSED' | 'TO_DO' | 'DONE'
export interface CalendarDayStatus {
  status: DayStatus
  /** How many activities the day has, of which a calendar gets only the first. */
  count: number
}
