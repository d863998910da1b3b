import type { DocumentId, DocumentVersion } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Without a version it writes a new one. */
export const open = (documentId: DocumentId, version?: DocumentVersion) =>
  openDialog(() => import('./editor/EditVersionDialog.vue'), { documentId, version })
