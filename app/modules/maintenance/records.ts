import type { Id } from '@/core/ids'
import type { Item } from '@/items/records'
import { normaliser } from '@/core/server/normalise'
import { normaliseRequest, type Request } from '@/requests/records'

export type ActivityId = Id<'planned activity'>

/** An event has a period, a deadline only an end. */
export type ActivityType = 'EVENT' | 'DEADLINE'
export type CheckResult = 'SUCCESSFULLY_DONE' | 'UNSUCCESSFULLY_DONE' | 'UNDONE'

export interface ChecklistEntry {
  id?: Id<'check'>
  /** Text of the task. */
  entry: string
  /** Missing until the task is done. */
  value?: CheckResult | null
  notes?: string | null
}

export interface ActivityQuestion {
  id?: Id<'question'>
  entry: string
  /** The answer. */
  value?: string | null
}

/** A planned period; a deadline has no start. */
export interface Planning {
  startTime?: number | null
  endTime: number
}

/** Planned maintenance of an item. Status and participants are in its request. */
export interface PlannedActivity {
  id: ActivityId
  type: ActivityType
  /** Event without times. It ends at midnight after its last day. */
  wholeDay: boolean
  plannedStartTime?: number | null
  plannedEndTime: number
  /** Actual times of a closed activity. */
  startTime?: number | null
  endTime?: number | null
  /** Missing if it was deleted. */
  item: Pick<Item, 'id' | 'name'> | null
  request: Request
  checkList: ChecklistEntry[]
  questions: ActivityQuestion[]
  plannings?: Planning[]
}
export const normaliseActivity = normaliser<PlannedActivity>(
  { item: null, request: {}, checkList: [], questions: [] },
  { request: normaliseRequest },
)

/** Planned times as sent to the server: local times without a time zone. */
export interface PlanStrings {
  plannedStartTimeString?: string
  plannedEndTimeString?: string
}

/** One day of an activity; an event may have several. */
export interface CalendarEntry extends PlannedActivity {
  /** Starts from 1; missing for a deadline. */
  dayNum?: number
  totDays?: number
}

export type DayStatus = 'ELAPSED' | 'TO_DO' | 'DONE'
export interface CalendarDayStatus {
  status: DayStatus
  /** Total number of activities of the day; only the first ones are in the calendar. */
  count: number
}
