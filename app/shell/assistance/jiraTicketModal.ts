import { openDialog } from '@/core/dialogs/dialogs'

/** Asks the platform's support for help; true once the ticket is sent. */
export const open = () => openDialog(() => import('./JiraTicketDialog.vue'), {})
