import type { Movement } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Issues the transport document of a movement, or edits the one that it has. */
export const open = (movement: Movement) => openDialog(() => import('./TransportDocumentDialog.vue'), { movement })
