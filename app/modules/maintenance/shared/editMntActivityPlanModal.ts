import type { ActivityId } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

const load = () => import('./EditActivityPlanDialog.vue')

/** Edits what is to be done; without an activity it plans one. */
export const open = (id?: ActivityId) => openDialog(load, { id, type: 'EDIT' })
/** Plans the same work for another time. */
export const repeat = (id: ActivityId) => openDialog(load, { id, type: 'REPEAT' })
export const reschedule = (id: ActivityId) => openDialog(load, { id, type: 'RESCHEDULE' })
