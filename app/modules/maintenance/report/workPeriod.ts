import type { PlannedActivity } from '../records'

/** Actual period of a closed activity, or the default period for closing one. */
export function workPeriod({ type, plannedStartTime, startTime, endTime, request }: PlannedActivity, now: Date) {
  if (request.currentStatus === 'CLOSED') return { since: new Date(startTime!), until: new Date(endTime!) }
  const planned = type === 'EVENT' ? plannedStartTime! : request.openingTime
  // If the work is done before the planned start, it began when the first participant joined.
  const early = Math.min(
    now.getTime(),
    ...(request.maintenanceAssistances?.map(({ involvementStartTimestamp }) => involvementStartTimestamp ?? Infinity) ?? []),
  )
  return { since: new Date(planned > now.getTime() ? early : planned), until: now }
}
