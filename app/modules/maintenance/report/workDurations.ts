import type { MaintenanceParticipant } from '@/requests/records'
import type { PlannedActivity } from '../records'

const minute = 60_000

/** Rounds working durations down to minutes, as edited in a form. Missing ones are calculated up to `end`, or 0 without it. */
export function withDurations<Activity extends PlannedActivity>(
  activity: Activity,
  isShown: (entry: MaintenanceParticipant) => boolean,
  end?: Date,
): Activity {
  const maintenanceAssistances = activity.request.maintenanceAssistances?.map(entry => {
    const { involvementStartTimestamp: start, involvementDuration: known } = entry
    const duration = known ?? (end && start ? end.getTime() - start : 0)
    // Who has joined after the end keeps what is stored, also nothing.
    return isShown(entry) && duration >= 0 ? { ...entry, involvementDuration: duration - (duration % minute) } : entry
  })
  return { ...activity, request: { ...activity.request, maintenanceAssistances } }
}
