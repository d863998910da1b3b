import type { AppletId } from './records'
import type { Role } from '@/core/records'
import { modules } from '@/core/constants'
import { linkAsRole, openAsRole } from '@/users/openAsRole'

/** Opens a rule in one of the given roles (default: the user's), whatever the role of the current page. */
export const gotoAppletPage = (id: AppletId, roles?: readonly Role[]) => openAsRole(modules.rct, 'applet', { params: { id } }, roles, true)
/** Opens a rule in the role of the current page, if it has one. */
export const checkRouteAndGoToAppletPage = (id: AppletId, roles?: readonly Role[]) =>
  openAsRole(modules.rct, 'applet', { params: { id } }, roles)
export const appletLink = (id: AppletId) => linkAsRole(modules.rct, 'applet', { params: { id } })
