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

/** Finds the pages of a module's screen, which has one for each role: `kept` for the role of the current page (unless `isFresh`), and `held` roles as alternatives. */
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

/** Link to a module's screen in the role of the current page; undefined if there is none: then use `openAsRole`. */
export function linkAsRole(module: ModuleRoute, screen: string, target: Target = {}): RouteLocationRaw | undefined {
  const { kept } = pagesAsRole(module, screen)
  return kept && { name: kept.name, ...target }
}

/**
 * Opens a module's screen in the role of the current page, or in one of `roles` (default: the user's); asks if there are
 * several. `isFresh` ignores the current page, as for notices. If the role has no such page, returns the role.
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
