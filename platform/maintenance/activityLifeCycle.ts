import type { activityForms } from './activityForms.ts'
import type { ActivityRecord, ItemRecord, PlanRecord, Records, RequestRecord, UserRecord } from '../records.ts'
import type { Fields } from '../core/fields.ts'
import type { requestLifeCycle } from '../requests/requestLifeCycle.ts'
import type { requestForms } from '../requests/requestForms.ts'
import type { RequestPeople } from '../requests/requestPeople.ts'

/**
 * Plans a maintenance activity, for a user or for a rule: opens its request, stores the activity and sends the notices.
 * Its acceptance and closure are those of the request, in `requests/requestLifeCycle.ts`.
 */
export function activityLifeCycle(
  { activities }: Pick<Records, 'activities'>,
  people: RequestPeople,
  { open }: Pick<ReturnType<typeof requestLifeCycle>, 'open'>,
  { openingIn }: Pick<ReturnType<typeof requestForms>, 'openingIn'>,
  { addHelpers }: Pick<ReturnType<typeof activityForms>, 'addHelpers'>,
) {
  return function plan(
    item: ItemRecord,
    sent: Fields,
    plan: PlanRecord,
    tasks: Pick<ActivityRecord, 'checkList' | 'questions'>,
    by: UserRecord,
    opening: Partial<RequestRecord>,
  ) {
    const request = open('maintenance', item, { ...openingIn(sent, 'maintenance', item.groupId), ...opening })
    addHelpers(request, sent)
    const activity = activities.add({
      ...plan,
      ...tasks,
      requestId: request.id,
      plannings: [{ startTime: plan.plannedStartTime, endTime: plan.plannedEndTime }],
    })
    request.activityId = activity.id
    people.notifyConcerned(request, 'ACTIVITY_PLANNING', by)
    return activity
  }
}
