import type { MaintenanceParticipant } from '@/requests/records'
import type { PlannedActivity } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits the working duration of a participant. */
export const open = (activity: PlannedActivity, { user }: MaintenanceParticipant) =>
  openDialog(() => import('./FillDialog.vue'), { activity, part: 'duration', userId: user.id })
