import type { Movement } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Creates the transport document of a movement, or edits the existing one. */
export const open = (movement: Movement) => openDialog(() => import('./TransportDocumentDialog.vue'), { movement })
