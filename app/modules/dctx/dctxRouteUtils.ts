import type { Role } from '@/core/records'
import type { DocumentId } from './records'
import { modules } from '@/core/constants'
import { openAsRole } from '@/users/openAsRole'

/** Keeps the role of the page shown; where that has none, one of the user's roles counts, if need be of his choice. */
export const checkRouteAndGoToDocumentPage = (id: DocumentId, roles?: readonly Role[]) =>
  openAsRole(modules.dctx, 'document', { params: { id } }, roles)
