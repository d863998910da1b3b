import type { PlannedActivity } from '../records'

/** When an activity was worked on; for one that is closed only now, a proposal. */
export function workPeriod({ type, plannedStartTime, startTime, endTime, request }: PlannedActivity, now: Date) {
  if (request.currentStatus === 'CLOSED') return { since: new Date(startTime!), until: new Date(endTime!) }
  const planned = type === 'EVENT' ? plannedStartTime! : request.openingTime
  // Whoever is done before the planned start has worked since he came.
  const early = Math.min(
    now.getTime(),
    ...(request.maintenanceAssistances?.map(({ involvementStartTimestamp }) => involvementStartTimestamp ?? Infinity) ?? []),
  )
  return { since: new Date(planned > now.getTime() ? early : planned), until: now }
}
