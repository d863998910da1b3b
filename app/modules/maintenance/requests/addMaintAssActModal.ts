import type { Request } from '@/requests/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Adds a maintenance assistant to a request. */
export const open = (request: Request) => openDialog(() => import('./AddMaintAssActDialog.vue'), { request })
