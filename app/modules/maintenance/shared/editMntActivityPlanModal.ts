import type { ActivityId } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

const load = () => import('./EditActivityPlanDialog.vue')

/** Edits an activity, or plans a new one. */
export const open = (id?: ActivityId) => openDialog(load, { id, type: 'EDIT' })
/** Plans a copy of an activity. */
export const repeat = (id: ActivityId) => openDialog(load, { id, type: 'REPEAT' })
export const reschedule = (id: ActivityId) => openDialog(load, { id, type: 'RESCHEDULE' })
