import type { Request } from '@/requests/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Brings a further maintenance assistant into a request. */
export const open = (request: Request) => openDialog(() => import('./AddMaintAssActDialog.vue'), { request })
