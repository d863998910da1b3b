import type { Document, DocumentDraft } from '../../dctx/records'
import { openDialog } from '@/core/dialogs/dialogs'

/**
 * Edits the documents of an order, a sub-production, a stage or one of their templates. `save` stores the whole list
 * at that place, and what it answers is answered; `read` gives the list as it stands by then, for others add to it too.
 */
export const open = (
  documents: readonly Document[],
  save: (documents: DocumentDraft[]) => Promise<Document[]>,
  read: () => Promise<readonly Document[] | undefined>,
) => openDialog(() => import('./PrcDocumentsDialog.vue'), { documents, save, read })
