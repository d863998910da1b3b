import type { RequestDraft } from '@/requests/records'
import type { ActivityDraft } from '../MntPlannedActivitesService'
import type { ActivityId, ActivityQuestion, ActivityType, ChecklistEntry, PlannedActivity } from '../records'
import { isWorker } from '../activityRules'
import { addHours, format, startOfDay, startOfMinute, subDays } from 'date-fns'

/** An activity while it is planned. A rule that plans activities edits one of these too. */
export interface ActivityPlan {
  id?: ActivityId
  type: ActivityType
  wholeDay: boolean
  /** By the clocks of whoever plans: the period, or with a deadline its end alone. */
  since?: Date | null
  until?: Date | null
  checkList: ChecklistEntry[]
  questions: ActivityQuestion[]
  request: RequestDraft
  /** For a rule: how many days after it has acted the activity is planned. */
  daysDeadline?: number | null
}

export const emptyPlan = (): ActivityPlan => ({ type: 'EVENT', wholeDay: false, checkList: [], questions: [], request: {} })

/** Whole days begin at midnight where the plant stands; elsewhere, that is the midnight next to it. */
const nearestMidnight = (time: number) => startOfDay(addHours(time, 12))

/** When an activity begins, as it is read; a deadline doesn't. */
export const startOf = ({ plannedStartTime, wholeDay }: Pick<PlannedActivity, 'plannedStartTime' | 'wholeDay'>) => {
  if (typeof plannedStartTime !== 'number') return undefined
  return wholeDay ? nearestMidnight(plannedStartTime) : new Date(plannedStartTime)
}
/** Whole days end with their last one, not with the midnight after it. */
const endOf = ({ plannedEndTime, wholeDay }: PlannedActivity) =>
  wholeDay ? subDays(nearestMidnight(plannedEndTime), 1) : new Date(plannedEndTime)

/** A stored activity with its period to edit. */
export const planOf = (activity: PlannedActivity): ActivityPlan => ({ ...activity, since: startOf(activity), until: endOf(activity) })

/** The same work once more, for the one whom the form shows: all that was planned, and nothing of what came of it. */
export function repeatOf({ type, wholeDay, checkList, questions, request }: PlannedActivity): ActivityPlan {
  const { title, problemDescription, priority, malfunctionCategory, item, maintenanceAssistances } = request
  const worker = maintenanceAssistances?.find(isWorker)
  return {
    type,
    wholeDay,
    checkList: checkList.map(({ entry }) => ({ entry })),
    questions: questions.map(({ entry }) => ({ entry })),
    request: { title, problemDescription, priority, malfunctionCategory, item, maintenanceAssistances: worker && [{ user: worker.user }] },
  }
}

/** How a plan will be stored: without what its type leaves out. */
export function storedPlan({ since, until, ...plan }: ActivityPlan): ActivityPlan {
  const isEvent = plan.type === 'EVENT'
  const wholeDay = isEvent && plan.wholeDay
  const read = (date?: Date | null) => date && (wholeDay ? startOfDay(date) : startOfMinute(date))
  return { ...plan, wholeDay, since: isEvent ? read(since) : undefined, until: read(until) }
}

/** What the server is sent: the period as it is read, without a zone. */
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
