import type { Document, DocumentId } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Preset items and SKUs of a new document. */
export interface Subject {
  item?: Pick<Document['items'][number], 'id' | 'name'> | null
  sku?: Document['skus'][number] | null
}

/** Edits a document, or creates one without an id. */
export const open = (id?: DocumentId, subject: Subject = {}) => openDialog(() => import('./editor/EditDocumentDialog.vue'), { id, subject })
