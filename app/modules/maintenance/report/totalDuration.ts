import type { PlannedActivity } from '../records'

/** How long all those who took part have worked together, in milliseconds. */
export const totalDuration = ({ request }: PlannedActivity) =>
  (request.maintenanceAssistances ?? []).reduce((sum, { involvementDuration }) => sum + (involvementDuration ?? 0), 0)
