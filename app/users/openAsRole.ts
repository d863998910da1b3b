import type { LocationQueryRaw, RouteLocationRaw, RouteParamsRawGeneric } from 'vue-router'
import type { ModuleRoute } from '@/core/constants'
import type { Role } from '@/core/records'
import { openPage } from '@/core/pages/openPage'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { getPages } from '@/core/pages/SideMenuService'
import { isSystemAdmin, moduleOfRole } from '@/core/session/authUserUtils'
import { getUser as getProfile } from '@/core/session/vrkAuthenticationService'
import * as chooseRoleModal from './chooseRoleModal'

export interface Target {
  params?: RouteParamsRawGeneric
  query?: LocationQueryRaw
}

/** A module's screen is a page of its own for each role. Without `isFresh` it keeps the role of the page shown; where that has none, one of the given roles counts, or of the user's own. */
export function pagesAsRole(module: ModuleRoute, screen: string, roles?: readonly Role[] | null, isFresh = false) {
  const pages = getPages().filter(page => page.module === module && page.screen === screen)
  const pageOf = (code?: string | null) => pages.find(({ role }) => role && role === code)
  const modules = new Set(pages.flatMap(({ role }) => (role && moduleOfRole(role)) || []))
  const profile = getProfile()
  const held = isSystemAdmin()
    ? (profile?.roles ?? [])
    : (roles ?? profile?.vrkRoles ?? []).filter(({ code }) => modules.has(moduleOfRole(code) ?? ''))
  return { pageOf, held, kept: isFresh ? undefined : pageOf(getCurrentRouteRole()) }
}

/** Where a link to a module's screen leads, in the role of the page shown; where that has none, `openAsRole` finds one. */
export function linkAsRole(module: ModuleRoute, screen: string, target: Target = {}): RouteLocationRaw | undefined {
  const { kept } = pagesAsRole(module, screen)
  return kept && { name: kept.name, ...target }
}

/**
 * Opens a module's screen in the only role that fits, or of several in the one that the user chooses; a role that has no such
 * page is returned. `isFresh` leaves out the page shown, for what comes from elsewhere.
 */
export async function openAsRole(
  module: ModuleRoute,
  screen: string,
  target: Target = {},
  roles?: readonly Role[] | null,
  isFresh = false,
) {
  const { pageOf, held, kept } = pagesAsRole(module, screen, roles, isFresh)
  const role = kept || held.length < 2 ? held[0] : await chooseRoleModal.open(held)
  const page = kept ?? pageOf(role?.code)
  if (!page) return role
  await openPage({ name: page.name, ...target })
}
