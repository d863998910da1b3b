import type { Role } from '@/core/records'
import type { DocumentId } from './records'
import { modules } from '@/core/constants'
import { openAsRole } from '@/users/openAsRole'

/** Opens a document in the role of the current page; without one, in one of the user's roles (asks if there are several). */
export const checkRouteAndGoToDocumentPage = (id: DocumentId, roles?: readonly Role[]) =>
  openAsRole(modules.dctx, 'document', { params: { id } }, roles)
