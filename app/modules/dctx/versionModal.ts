import type { DocumentId, DocumentVersion } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits a version, or creates one. */
export const open = (documentId: DocumentId, version?: DocumentVersion) =>
  openDialog(() => import('./editor/EditVersionDialog.vue'), { documentId, version })
