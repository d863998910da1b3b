import type { Request } from '@/requests/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits the replaced components. */
export const open = (request: Request) => openDialog(() => import('./ManageReplacementsDialog.vue'), { request })
