import type { Document } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Chooses who may read a document. */
export const open = (document: Document) => openDialog(() => import('./document/DocConsumersDialog.vue'), { document })
