/*
 * Turns a stored activity into the JSON for one viewer: its own fields, its request as the request
 * views render it for that viewer, and the item's id and name, taken from that rendered request.
 */
import type { PlannedActivity } from '../../app/modules/maintenance/records.ts'
import type { ActivityRecord, Records, Sent, UserRecord } from '../records.ts'
import type { requestViews } from '../requests/requestViews.ts'

/**
 * Equal end times fall back to the lower id, so that the order doesn't depend on the input.
 */
export const soonestFirst = (one: ActivityRecord, other: ActivityRecord) => one.plannedEndTime - other.plannedEndTime || one.id - other.id

/** Converts planned activities to the JSON that the program reads. */
export function activityViews(
  { requests }: Pick<Records, 'requests'>,
  { view: requestView }: Pick<ReturnType<typeof requestViews>, 'view'>,
) {
  function view({ requestId, plannedStartTime, ...activity }: ActivityRecord, viewer: UserRecord): Sent<PlannedActivity> {
    const request = requestView(requests.get(requestId), viewer)
    const { item } = request
    // A null start, as deadlines have, is left out of the JSON, here and in each planning.
    return {
      ...activity,
      ...(plannedStartTime !== null && { plannedStartTime }),
      plannings: activity.plannings.map(({ startTime, endTime }) => ({ ...(startTime !== null && { startTime }), endTime })),
      item: item ? { id: item.id, name: item.name } : null,
      request,
    }
  }
  return { view }
}
