import type { Request } from '@/requests/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits which components were replaced. */
export const open = (request: Request) => openDialog(() => import('./ManageReplacementsDialog.vue'), { request })
