import type { Document } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits the readers of a document. */
export const open = (document: Document) => openDialog(() => import('./document/DocConsumersDialog.vue'), { document })
