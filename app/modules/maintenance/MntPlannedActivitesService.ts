/*
 * Client for planned maintenance: activities, their calendar, their reports and the roles that may
 * schedule them. Activities pass through `normaliseActivity` whether they come as a page, a list
 * or a single record, and also when they come back from a save. The calendar queries take a role
 * that may be null and hand it through `given` with the other parameters.
 */
import type { RoleCode } from '@/core/constants'
import type { Role } from '@/core/records'
import type { ActivityId, CalendarDayStatus, CalendarEntry, PlannedActivity, PlanStrings } from './records'
import { exportFile } from 'quasar'
import { eachRow } from '@/core/server/normalise'
import { authorisedLink, getModuleResourcePath } from '@/core/server/restUtils'
import { get, getFile, getList, getPage, getWrapped, given, type PageQuery, post, postFor, putFor, saveFor } from '@/core/server/server'
import { deviceUtil } from '@/device/device'
import { normaliseActivity } from './records'

/**
 * Every address of this client is built here; placeholders such as `:id` are filled from the
 * parameters of the call.
 */
const path = (rest: string) => getModuleResourcePath('planned-maintenance', rest)

/** Request body of an activity; a new one has no `id`. */
export type ActivityDraft = Partial<PlannedActivity> & PlanStrings

/**
 * `eachRow` applies the normaliser to the rows, as the answer is a page and not a single activity.
 */
export const getActivites = (page?: PageQuery, filter: object = {}) =>
  getPage<PlannedActivity>(path('activities'), page, filter).then(eachRow(normaliseActivity))
export const getActivityById = (id: ActivityId) => get<PlannedActivity>(path('activities/:id'), { id }).then(normaliseActivity)
/**
 * Serves new and existing activities alike, hence a draft whose `id` may be missing. Callers
 * should go on with the returned activity.
 */
export const saveActivity = (activity: ActivityDraft) => saveFor<PlannedActivity>(path('activities'), activity).then(normaliseActivity)
/**
 * Unlike saving, this needs an `id`, since the address contains it; the type rules out a new
 * draft.
 */
export const rescheduling = (activity: ActivityDraft & { id: ActivityId }) =>
  putFor<PlannedActivity>(path('activities/:id/rescheduling'), activity, { id: activity.id }).then(normaliseActivity)
/**
 * Sends the whole activity as the body, not just its id, and answers with the activity as the
 * server returns it.
 */
export const closure = (activity: PlannedActivity) =>
  postFor<PlannedActivity>(path('activities/:id/closure'), activity, { id: activity.id }).then(normaliseActivity)

/** Epoch milliseconds. */
interface Span {
  since: number
  until: number
}

/** The first activities of each day. An event of several days has an entry for each of them. */
export const getActivitesPlan = ({ since, until }: Span, roleCode: RoleCode | null) =>
  getList<CalendarEntry>(path('planning'), { since, until, ...given({ roleCode }) }).then(eachRow(normaliseActivity))
/** Keyed by day, such as `20250505`. */
export const getCalendarStatus = ({ since, until }: Span, roleCode: RoleCode | null) =>
  getWrapped<{ days: Record<string, CalendarDayStatus> }>(path('planning/calendar'), { days: {} }, { since, until, ...given({ roleCode }) })
export const getDayActivities = (day: string, page: PageQuery, roleCode: RoleCode | null) =>
  getList<CalendarEntry>(path('planning/byDay'), { day, ...given({ ...page, roleCode }) }).then(eachRow(normaliseActivity))

/** Downloads the report of a closed activity; on a phone, in its browser. */
export async function downloadReport(id: ActivityId) {
  // One link serves both ways: a device opens it outside the app, while a browser fetches the file
  // here and saves it under a fixed name. Failures of that fetch reach the caller.
  const address = authorisedLink(path('activities/:id/report'), { id })
  if (deviceUtil.isDevice) return deviceUtil.openLink(address)
  exportFile('planned_activity_report.pdf', await getFile(address), 'application/pdf')
}

/** Roles that may schedule activities. */
export const getInstantiationRoles = () => getList<Role>(path('instantiationRoles'))
/**
 * Sends the bare list as the body, without a wrapping object.
 */
export const saveInstantiationRoles = (roles: readonly Role[]) => post(path('instantiationRoles'), roles)
