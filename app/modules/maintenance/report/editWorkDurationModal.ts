import type { MaintenanceParticipant } from '@/requests/records'
import type { PlannedActivity } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Corrects how long one of those who take part has worked. */
export const open = (activity: PlannedActivity, { user }: MaintenanceParticipant) =>
  openDialog(() => import('./FillDialog.vue'), { activity, part: 'duration', userId: user.id })
