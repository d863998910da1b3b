import { openDialog } from '@/core/dialogs/dialogs'

/** Form for a support ticket; resolves to true if it was sent. */
export const open = () => openDialog(() => import('./JiraTicketDialog.vue'), {})
