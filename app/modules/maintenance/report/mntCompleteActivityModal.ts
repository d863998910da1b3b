import type { ActivityId } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

const load = () => import('./CompleteActivityDialog.vue')

/** Closes an activity with its report. */
export const open = (id: ActivityId) => openDialog(load, { id })
/** Corrects the report of a closed activity. */
export const edit = (id: ActivityId) => openDialog(load, { id, isClosed: true })
