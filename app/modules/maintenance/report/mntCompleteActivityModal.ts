import type { ActivityId } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

const load = () => import('./CompleteActivityDialog.vue')

/** Ends an activity with all that its report has to say. */
export const open = (id: ActivityId) => openDialog(load, { id })
/** Corrects the report of a closed one. */
export const edit = (id: ActivityId) => openDialog(load, { id, isClosed: true })
