import type { AppletId } from './records'
import type { Role } from '@/core/records'
import { modules } from '@/core/constants'
import { linkAsRole, openAsRole } from '@/users/openAsRole'

/** Opens a rule in a role that the user holds, there or in general. */
export const gotoAppletPage = (id: AppletId, roles?: readonly Role[]) => openAsRole(modules.rct, 'applet', { params: { id } }, roles, true)
/** Keeps the role of the page shown where that has one. */
export const checkRouteAndGoToAppletPage = (id: AppletId, roles?: readonly Role[]) =>
  openAsRole(modules.rct, 'applet', { params: { id } }, roles)
export const appletLink = (id: AppletId) => linkAsRole(modules.rct, 'applet', { params: { id } })
