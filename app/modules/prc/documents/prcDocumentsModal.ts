import type { Document, DocumentDraft } from '../../dctx/records'
import { openDialog } from '@/core/dialogs/dialogs'

/**
 * Edits the documents of an order, a sub-production, a stage or one of their templates. `save` stores the whole list
 * at that place; what it answers is answered.
 */
export const open = (documents: readonly Document[], save: (documents: DocumentDraft[]) => Promise<Document[]>) =>
  openDialog(() => import('./PrcDocumentsDialog.vue'), { documents, save })
