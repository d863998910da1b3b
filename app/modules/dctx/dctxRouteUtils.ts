import type { Role } from '@/core/records'
import type { DocumentId } from './records'
import { modules } from '@/core/constants'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { getPages } from '@/core/pages/SideMenuService'
import { openAsRole } from '@/users/openAsRole'

/** Keeps the role of the page shown; where that has none, one of the user's roles counts, if need be of his choice. */
export const checkRouteAndGoToDocumentPage = (id: DocumentId, roles?: readonly Role[]) => openAsRole(modules.dctx, 'document', { params: { id } }, roles)

/** For a link: there is none where the user would have to choose a role. */
export function documentLink(id: DocumentId) {
  const page = getPages().find(({ module, screen, role }) => module === modules.dctx && screen === 'document' && role === getCurrentRouteRole())
  return page && { name: page.name, params: { id } }
}
