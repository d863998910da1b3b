import type { PlannedActivity } from '../records'

/** Total working duration of all participants in milliseconds. */
export const totalDuration = ({ request }: PlannedActivity) =>
  (request.maintenanceAssistances ?? []).reduce((sum, { involvementDuration }) => sum + (involvementDuration ?? 0), 0)
