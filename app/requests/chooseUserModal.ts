import type { RequestParticipant } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Asks whom of several to call. */
export const open = (receivers: readonly Required<RequestParticipant>[]) => openDialog(() => import('./ChooseUserDialog.vue'), { receivers })
