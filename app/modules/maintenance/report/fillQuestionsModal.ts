import type { PlannedActivity } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

export const open = (activity: PlannedActivity) => openDialog(() => import('./FillDialog.vue'), { activity, part: 'questions' })
