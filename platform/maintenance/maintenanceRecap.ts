/*
 * Collects the open requests of an item that the caller may see and splits them into those without
 * an activity and those with one. The views are prepared once, while the records are filtered
 * afresh on each call.
 */
import type { CallModule } from '../../app/calls/records.ts'
import { activityViews, soonestFirst } from './activityViews.ts'
import type { Call } from '../core/api.ts'
import type { Records } from '../records.ts'
import { requestLifeCycle } from '../requests/requestLifeCycle.ts'
import type { RequestPeople } from '../requests/requestPeople.ts'
import { requestViews } from '../requests/requestViews.ts'

/** The open maintenance of an item: requests that aren't planned, and planned activities. `most` limits each list. */
export function maintenanceRecap(records: Records, people: RequestPeople) {
  const views = requestViews(records, people)
  const activities = activityViews(records, views)
  const { isSeen } = requestLifeCycle(records, people)

  return (call: Call, kind: CallModule, itemId: string, most = Infinity) => {
    // The item's id arrives as text, so the stored id is converted before comparing.
    const open = records.requests.where(
      request => request.kind === kind && String(request.itemId) === itemId && request.currentStatus !== 'CLOSED' && isSeen(request, call),
    )
    const unplanned = open.filter(({ activityId }) => activityId === null)
    // The empty array makes `flatMap` drop requests for which no activity is found.
    const planned = open.flatMap(({ activityId }) => records.activities.find(activityId) ?? []).sort(soonestFirst)
    // With `most` at 3 and five entries, three are sent and `more` is true. Without unplanned
    // requests the `requests` key is absent, whereas `activities` is then an empty array.
    return {
      unplanned: {
        ...(unplanned.length > 0 && { requests: unplanned.slice(0, most).map(request => views.view(request, call.caller.user)) }),
        more: unplanned.length > most,
      },
      planned: {
        activities: planned.slice(0, most).map(activity => activities.view(activity, call.caller.user)),
        more: planned.length > most,
      },
    }
  }
}
