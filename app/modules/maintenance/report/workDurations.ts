import type { MaintenanceParticipant } from '@/requests/records'
import type { PlannedActivity } from '../records'

const minute = 60_000

/** The working durations that a form shows, in the whole minutes that it edits; without an end, whoever has none starts at 0. */
export function withDurations<Activity extends PlannedActivity>(
  activity: Activity,
  isShown: (entry: MaintenanceParticipant) => boolean,
  end?: Date,
): Activity {
  const maintenanceAssistances = activity.request.maintenanceAssistances?.map(entry => {
    const { involvementStartTimestamp: start, involvementDuration: known } = entry
    const duration = known ?? (end && start ? Math.max(0, end.getTime() - start) : 0)
    return isShown(entry) ? { ...entry, involvementDuration: duration - (duration % minute) } : entry
  })
  return { ...activity, request: { ...activity.request, maintenanceAssistances } }
}
