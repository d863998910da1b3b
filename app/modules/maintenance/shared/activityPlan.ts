import type { RequestDraft } from '@/requests/records'
import type { ActivityDraft } from '../MntPlannedActivitesService'
import type { ActivityId, ActivityQuestion, ActivityType, ChecklistEntry, PlannedActivity } from '../records'
import { isWorker } from '../activityRules'
import { addHours, format, startOfDay, startOfMinute, subDays } from 'date-fns'

/** Edited plan of an activity, also used for activities planned by automation rules. */
export interface ActivityPlan {
  id?: ActivityId
  type: ActivityType
  wholeDay: boolean
  /** Planned period in local time; a deadline only has `until`. */
  since?: Date | null
  until?: Date | null
  checkList: ChecklistEntry[]
  questions: ActivityQuestion[]
  request: RequestDraft
  /** For an automation rule: days between its trigger and the activity. */
  daysDeadline?: number | null
}

export const emptyPlan = (): ActivityPlan => ({ type: 'EVENT', wholeDay: false, checkList: [], questions: [], request: {} })

/** Whole days start at midnight in the plant's time zone; in another one, this is the nearest local midnight. */
const nearestMidnight = (time: number) => startOfDay(addHours(time, 12))

/** Planned start in local time; undefined for a deadline. */
export const startOf = ({ plannedStartTime, wholeDay }: Pick<PlannedActivity, 'plannedStartTime' | 'wholeDay'>) => {
  if (typeof plannedStartTime !== 'number') return undefined
  return wholeDay ? nearestMidnight(plannedStartTime) : new Date(plannedStartTime)
}
/** Planned end in local time; for whole days, the last day instead of the midnight after it. */
const endOf = ({ plannedEndTime, wholeDay }: PlannedActivity) =>
  wholeDay ? subDays(nearestMidnight(plannedEndTime), 1) : new Date(plannedEndTime)

/** Converts a stored activity for editing. */
export const planOf = (activity: PlannedActivity): ActivityPlan => ({ ...activity, since: startOf(activity), until: endOf(activity) })

/** Copies the plan of an activity, with its assistants but without its results. */
export function repeatOf({ type, wholeDay, checkList, questions, request }: PlannedActivity): ActivityPlan {
  const { title, problemDescription, priority, malfunctionCategory, item, maintenanceAssistances } = request
  const workers = maintenanceAssistances?.filter(isWorker).map(({ user }) => ({ user }))
  return {
    type,
    wholeDay,
    checkList: checkList.map(({ entry }) => ({ entry })),
    questions: questions.map(({ entry }) => ({ entry })),
    request: { title, problemDescription, priority, malfunctionCategory, item, maintenanceAssistances: workers },
  }
}

/** The plan as the server will store it: without the properties that its type doesn't use. */
export function storedPlan({ since, until, ...plan }: ActivityPlan): ActivityPlan {
  const isEvent = plan.type === 'EVENT'
  const wholeDay = isEvent && plan.wholeDay
  const read = (date?: Date | null) => date && (wholeDay ? startOfDay(date) : startOfMinute(date))
  return { ...plan, wholeDay, since: isEvent ? read(since) : undefined, until: read(until) }
}

/** Request body: the period as local times without a time zone. */
export function sentPlan({ since, until, ...plan }: ActivityPlan): ActivityDraft {
  const isEvent = plan.type === 'EVENT'
  const wholeDay = isEvent && plan.wholeDay
  const write = (date: Date) => format(date, wholeDay ? 'yyyy-MM-dd' : 'yyyy-MM-dd HH:mm')
  return {
    ...(plan as ActivityDraft),
    wholeDay,
    ...(isEvent && since && { plannedStartTimeString: write(since) }),
    ...(until && { plannedEndTimeString: write(until) }),
  }
}
