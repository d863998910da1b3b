import type { Document, DocumentId } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** What a new document is about from the start. */
export interface Subject {
  item?: Pick<Document['items'][number], 'id' | 'name'> | null
  sku?: Document['skus'][number] | null
}

/** Without an id it writes a new document. */
export const open = (id?: DocumentId, subject: Subject = {}) => openDialog(() => import('./editor/EditDocumentDialog.vue'), { id, subject })
