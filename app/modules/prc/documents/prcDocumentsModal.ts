import type { Document, DocumentDraft } from '../../dctx/records'
import { openDialog } from '@/core/dialogs/dialogs'

/**
 * Edits the documents of an order, a sub-production, a stage or their templates. `save` replaces the whole list and returns
 * the stored one; `read` reloads it, as other users may have changed it.
 */
export const open = (
  documents: readonly Document[],
  save: (documents: DocumentDraft[]) => Promise<Document[]>,
  read: () => Promise<readonly Document[] | undefined>,
) => openDialog(() => import('./PrcDocumentsDialog.vue'), { documents, save, read })
