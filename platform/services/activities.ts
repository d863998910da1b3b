/*
 * Serves planned maintenance activities: listing, planning, editing, rescheduling and closing
 * them, their PDF report and the calendar. An activity holds its plan and its work, while its
 * status, title, item and people belong to its request, so most decisions go through `requestOf`.
 * Routes with an id first call `activityAt`, and those that write check rights and status before
 * they change the records. The three calendar routes share `calendar`, which spreads the
 * activities that the caller may see over the days of the time zone of the caller's group.
 */
import { activityLifeCycle } from '../maintenance/activityLifeCycle.ts'
import { activityForms } from '../maintenance/activityForms.ts'
import { dayKey, daysOf, lastMomentOf, planIn } from '../maintenance/activityTimes.ts'
import { activityViews, soonestFirst } from '../maintenance/activityViews.ts'
import type { Call } from '../core/api.ts'
import { pageOf } from '../core/collection.ts'
import { activityReportPdf } from '../printouts/activityReport.ts'
import type { ActivityRecord } from '../records.ts'
import { refuse, refuseAsMissing, refuseForm } from '../core/refusal.ts'
import { requestLifeCycle, requireStatusFor } from '../requests/requestLifeCycle.ts'
import { requestForms } from '../requests/requestForms.ts'
import { roleSets } from '../requests/requestKinds.ts'
import { requestPeople } from '../requests/requestPeople.ts'
import { requestViews } from '../requests/requestViews.ts'
import { isAdmin, mayWrite, requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'
import { hour } from '../core/times.ts'

const { leaders } = roleSets.maintenance
/** The number of activities that the calendar receives for each day; the program requests the others when needed. */
const shownPerDay = 3

/** Planned maintenance activities. */
export const activities: Service = ({ at, records, publish }) => {
  const { get, post, put } = at('vorkanta-planned-maintenance')
  const { groups, items, requests } = records
  const people = requestPeople(records, publish)
  const { view: activityView } = activityViews(records, requestViews(records, people))
  const lifeCycle = requestLifeCycle(records, people)
  const requestForm = requestForms(records)
  const form = activityForms(records, people, requestForm, lifeCycle)
  const { tasksIn, fill, workedIn, requireWhole } = form
  const planActivity = activityLifeCycle(records, people, lifeCycle, requestForm, form)

  const view = (activity: ActivityRecord, { caller }: Call) => activityView(activity, caller.user)
  const requestOf = ({ requestId }: ActivityRecord) => requests.get(requestId)
  const seenBy = (call: Call) => records.activities.where(activity => lifeCycle.isSeen(requestOf(activity), call))
  // An activity that the caller may not see is refused as missing, not as forbidden. Routes have
  // to fetch activities by id through this function, or they would skip that check.
  const activityAt = (call: Call<'id'>) => {
    const activity = records.activities.get(call.params.id)
    return lifeCycle.isSeen(requestOf(activity), call) ? activity : refuseAsMissing()
  }
  const requireEditor = (activity: ActivityRecord, { caller }: Call) =>
    requireRight(people.holdsOn(requestOf(activity), caller, leaders) || people.involvement(requestOf(activity), caller.user) !== undefined)

  /** Sorts open activities first, the next one at the top, then closed ones, the latest at the top. */
  function inOrder(one: ActivityRecord, other: ActivityRecord) {
    const [isDone, isOtherDone] = [one, other].map(activity => requestOf(activity).currentStatus === 'CLOSED')
    if (isDone !== isOtherDone) return isDone ? 1 : -1
    // Swapping the arguments reverses the order for closed activities, which puts the latest at
    // the top.
    return isDone ? soonestFirst(other, one) : soonestFirst(one, other)
  }

  get('activities', call => {
    const { query, caller } = call
    // A missing bound becomes infinite and so excludes nothing. An activity is found if it
    // overlaps the range, and one without a planned start counts from its planned end.
    const [since, until] = [query.number('since') ?? -Infinity, query.number('until') ?? Infinity]
    const found = seenBy(call).filter(
      activity => (activity.plannedStartTime ?? activity.plannedEndTime) <= until && lastMomentOf(activity) >= since,
    )
    return pageOf(
      found.sort(inOrder),
      query,
      {
        search: activity => {
          const { title, code, itemId, problemDescription } = requestOf(activity)
          return [title, code, items.find(itemId)?.name, problemDescription]
        },
        parts: { code: activity => [requestOf(activity).code] },
        filters: {
          status: activity => requestOf(activity).currentStatus,
          priority: activity => requestOf(activity).priority,
          itemId: activity => requestOf(activity).itemId,
          malfunctionCategory: activity => requestOf(activity).categoryId,
          involved: activity => people.involvement(requestOf(activity), caller.user) !== undefined,
        },
      },
      activity => view(activity, call),
    )
  })

  get('activities/:id', call => view(activityAt(call), call))

  post('activities', call => {
    const { caller, body } = call
    const sent = body.record('request')
    // The item comes first because the right depends on it: an administrator needs write access to
    // the item's group, anybody else a scheduling role on the item itself.
    const item = items.find(sent.record('item').text('id')) ?? refuseForm({ item: [{ en: 'Choose an item.', it: 'Seleziona un item.' }] })
    requireRight(
      isAdmin(caller)
        ? mayWrite(caller, groups.get(item.groupId))
        : people.holdsOn({ itemId: item.id }, caller, caller.group.schedulingRoles),
    )
    const plan = planIn(body, caller.group.timeZoneId)
    const tasks = tasksIn(body)
    // The caller becomes the first operator of the new activity.
    return view(planActivity(item, sent, plan, tasks, caller.user, { operatorIds: [caller.user.id] }), call)
  })

  put('activities/:id', call => {
    const { caller, body } = call
    const activity = activityAt(call)
    const request = requestOf(activity)
    // A closed activity can still be corrected, but only by those who may close it, only until it
    // is archived and only if the body is still complete. The working time changes only when a
    // start time is sent. An open activity needs just an editor.
    if (request.currentStatus === 'CLOSED') {
      requireRight(people.mayClose(request, caller))
      if (request.archived) refuse(400, 96, { en: 'This activity has been archived.', it: 'Questa attività è stata archiviata.' })
      requireWhole(body, activity)
      if (body.has('startTime')) Object.assign(activity, workedIn(body))
    } else {
      requireEditor(activity, call)
    }
    fill(activity, request, body)
    return view(activity, call)
  })

  put('activities/:id/rescheduling', call => {
    const activity = activityAt(call)
    requireEditor(activity, call)
    requireStatusFor('change', requestOf(activity))
    const plan = planIn(call.body, call.caller.group.timeZoneId)
    Object.assign(activity, plan)
    // The plan on the activity is overwritten, while `plannings` grows by one entry with each
    // rescheduling and so keeps the earlier plans.
    activity.plannings.push({ startTime: plan.plannedStartTime, endTime: plan.plannedEndTime })
    people.notifyConcerned(requestOf(activity), 'ACTIVITY_RESCHEDULING', call.caller.user)
    return view(activity, call)
  })

  post('activities/:id/closure', call => {
    const { caller, body } = call
    const activity = activityAt(call)
    const request = requestOf(activity)
    // The checks stand before the first change, so that an activity refused by them stays open and
    // as it was. The request is closed last, when the work is already entered.
    requireRight(people.mayClose(request, caller))
    requireStatusFor('closure', request)
    requireWhole(body, activity)
    Object.assign(activity, workedIn(body))
    fill(activity, request, body)
    lifeCycle.close(request, caller.user)
    return view(activity, call)
  })

  get('activities/:id/report', call => {
    const activity = activityAt(call)
    const request = requestOf(activity)
    if (request.currentStatus !== 'CLOSED')
      refuse(400, 97, { en: 'There is a report once the activity is closed.', it: 'Il report è disponibile quando l’attività è chiusa.' })
    return {
      name: `${request.code}.pdf`,
      type: 'application/pdf',
      data: activityReportPdf(
        view(activity, call),
        { owner: groups.get(request.groupId), item: items.find(request.itemId), zone: call.caller.group.timeZoneId },
        call.language,
      ),
    }
  })

  /** The activities of a range by day, sorted by their start. */
  function calendar(call: Call, since: number, until: number) {
    const zone = call.caller.group.timeZoneId
    const [first, last] = [dayKey(since, zone), dayKey(until, zone)]
    const days = new Map<string, { activity: ActivityRecord; dayNum?: number; totDays?: number }[]>()
    const inReach = seenBy(call).filter(
      ({ plannedStartTime, plannedEndTime }) => (plannedStartTime ?? plannedEndTime) <= until && plannedEndTime >= since,
    )
    const startOf = ({ plannedStartTime, plannedEndTime }: ActivityRecord) => plannedStartTime ?? plannedEndTime
    // Sorting before the activities are spread over the days puts each day's list in order of
    // start. The id decides between equal starts, so the order stays the same from call to call.
    for (const activity of inReach.sort((one, other) => startOf(one) - startOf(other) || one.id - other.id)) {
      for (const { key, ...day } of daysOf(activity, zone)) {
        // An activity can begin before the range or end after it, so its days outside are dropped:
        // with a range from the 10th to the 20th, one from the 9th to the 11th appears on the 10th
        // and 11th. Comparing keys as text works because they run from year to day with fixed
        // lengths.
        if (key >= first && key <= last) days.set(key, [...(days.get(key) ?? []), { activity, ...day }])
      }
    }
    // The days were entered in the order in which activities reached them, so they still have to
    // be sorted.
    return new Map([...days].sort(([one], [other]) => one.localeCompare(other)))
  }
  // A missing bound means the present moment here, not infinity as in the list of activities.
  const periodIn = ({ query }: Call) => [query.number('since') ?? Date.now(), query.number('until') ?? Date.now()] as const

  get('planning', call => {
    const shown = [...calendar(call, ...periodIn(call)).values()].flatMap(entries => entries.slice(0, shownPerDay))
    return { results: shown.map(({ activity, ...day }) => ({ ...view(activity, call), ...day })) }
  })

  get('planning/calendar', call => {
    // One open activity whose planned end has passed makes the whole day `ELAPSED`, even if others
    // are closed or still ahead. `DONE` requires that all are closed.
    const statusOf = (own: ActivityRecord[]) => {
      const open = own.filter(activity => requestOf(activity).currentStatus !== 'CLOSED')
      if (!open.length) return 'DONE'
      return open.some(({ plannedEndTime }) => plannedEndTime < Date.now()) ? 'ELAPSED' : 'TO_DO'
    }
    const days = [...calendar(call, ...periodIn(call))]
    return {
      days: Object.fromEntries(
        days.map(([key, entries]) => [key, { status: statusOf(entries.map(({ activity }) => activity)), count: entries.length }]),
      ),
    }
  })

  get('planning/byDay', call => {
    // Cuts the key into its parts, so `20300407` becomes 2030, 4 and 7. `Date.UTC` counts months
    // from 0, hence the subtraction below.
    const [year, month, day] = [
      [0, 4],
      [4, 6],
      [6, 8],
    ].map(([from, to]) => Number(call.query.text('day').slice(from, to))) as [number, number, number]
    const noon = Date.UTC(year, month - 1, day, 12)
    // The day of the caller's zone can begin as early as 26 hours before noon UTC, at UTC+14, and
    // end 24 hours after it, at UTC-12. The range of 26 hours either way covers both, and `get`
    // then picks the one day. Text that isn't a number gives an empty page.
    const entries = Number.isNaN(noon) ? [] : (calendar(call, noon - 26 * hour, noon + 26 * hour).get(call.query.text('day')) ?? [])
    return pageOf(entries, call.query, {}, ({ activity, ...rest }) => ({ ...view(activity, call), ...rest }))
  })
}
