import type { RoleCode } from '@/core/constants'
import type { PageResult, Role } from '@/core/records'
import type { ActivityId, CalendarDayStatus, CalendarEntry, PlannedActivity, PlanStrings } from './records'
import { exportFile } from 'quasar'
import { authorisedLink, getModuleResourcePath } from '@/core/server/restUtils'
import { get, getFile, getList, getPage, given, type PageQuery, post, postFor, putFor, type RequestOptions, saveFor } from '@/core/server/server'
import { deviceUtil } from '@/device/device'

const path = (rest: string) => getModuleResourcePath('planned-maintenance', rest)

/** What is sent of an activity: a new one has no identifier. */
export type ActivityDraft = Partial<PlannedActivity> & PlanStrings

/** The server leaves out a list that has nothing in it. */
export function wholeActivity<Activity extends PlannedActivity>(activity: Activity): Activity {
  activity.checkList ??= []
  activity.questions ??= []
  return activity
}
const whole = async (answer: Promise<PlannedActivity>) => wholeActivity(await answer)
async function allWhole<Answer extends Pick<PageResult<PlannedActivity>, 'results'>>(answer: Promise<Answer>) {
  const list = await answer
  list.results.forEach(wholeActivity)
  return list
}

export const getActivites = (page?: PageQuery, filter: object = {}) => allWhole(getPage<PlannedActivity>(path('activities'), page, filter))
export const getActivityById = (id: ActivityId, options?: RequestOptions) => whole(get<PlannedActivity>(path('activities/:id'), { id }, options))
export const saveActivity = (activity: ActivityDraft) => whole(saveFor<PlannedActivity>(path('activities'), activity))
export const rescheduling = (activity: ActivityDraft & { id: ActivityId }) => whole(putFor<PlannedActivity>(path('activities/:id/rescheduling'), activity, { id: activity.id }))
export const closure = (activity: PlannedActivity) => whole(postFor<PlannedActivity>(path('activities/:id/closure'), activity, { id: activity.id }))

/** Epoch milliseconds. */
interface Span { since: number, until: number }

/** The first activities of each day, an event once for each of its days. */
export const getActivitesPlan = ({ since, until }: Span, roleCode: RoleCode | null) =>
  allWhole(getList<CalendarEntry>(path('planning'), { since, until, ...given({ roleCode }) }))
/** By days such as `20250505`. */
export const getCalendarStatus = ({ since, until }: Span, roleCode: RoleCode | null) =>
  get<{ days?: Record<string, CalendarDayStatus> | null }>(path('planning/calendar'), { since, until, ...given({ roleCode }) })
export const getDayActivities = (day: string, page: PageQuery, roleCode: RoleCode | null) =>
  allWhole(getList<CalendarEntry>(path('planning/byDay'), { day, ...given({ ...page, roleCode }) }))

/** Saves the report of a closed activity; a phone leaves that to its browser. */
export async function downloadReport(id: ActivityId) {
  const address = authorisedLink(path('activities/:id/report'), { id })
  if (deviceUtil.isDevice) return deviceUtil.openLink(address)
  exportFile('planned_activity_report.pdf', await getFile(address), 'application/pdf')
}

/** The roles whose holders may schedule an activity. */
export const getInstantiationRoles = () => getList<Role>(path('instantiationRoles'))
export const saveInstantiationRoles = (roles: readonly Role[]) => post(path('instantiationRoles'), roles)
