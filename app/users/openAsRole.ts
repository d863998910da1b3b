import type { LocationQueryRaw, RouteLocationRaw, RouteParamsRawGeneric } from 'vue-router'
import type { ModuleRoute } from '@/core/constants'
import type { Page } from '@/core/pages/pages'
import type { Role } from '@/core/records'
import { openPage } from '@/core/pages/openPage'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { getPages } from '@/core/pages/SideMenuService'
import { isSystemAdmin, moduleOfRole } from '@/core/session/authUserUtils'
import { getUser } from '@/core/session/vrkAuthenticationService'
import * as chooseRoleModal from './chooseRoleModal'

interface Target {
  params?: RouteParamsRawGeneric
  query?: LocationQueryRaw
}

const pagesOf = (module: ModuleRoute, screen: string) => getPages().filter(page => page.module === module && page.screen === screen)
const pageFor = (pages: readonly Page[], code?: string | null) => pages.find(({ role }) => role && role === code)

/** Where a link to a module's screen leads, in the role of the page shown; where that has none, `openAsRole` finds one. */
export function linkAsRole(module: ModuleRoute, screen: string, target: Target = {}): RouteLocationRaw | undefined {
  const page = pageFor(pagesOf(module, screen), getCurrentRouteRole())
  return page?.view && { name: page.name, ...target }
}

/**
 * Opens a module's screen, which is a page of its own for each role. It keeps the role of the page shown; where that has
 * none, the only one of the given roles counts, or of the user's own, and of several the user chooses.
 * `isFresh` leaves out the page shown, for what comes from elsewhere.
 */
export async function openAsRole(module: ModuleRoute, screen: string, target: Target = {}, roles?: readonly Role[] | null, isFresh = false) {
  const pages = pagesOf(module, screen)

  async function chosenPage() {
    const profile = getUser()
    const modules = new Set(pages.flatMap(({ role }) => role && moduleOfRole(role) || []))
    const held = isSystemAdmin()
      ? profile?.roles ?? []
      : (roles ?? profile?.vrkRoles ?? []).filter(({ code }) => modules.has(moduleOfRole(code) ?? ''))
    const [only, another] = held
    return pageFor(pages, (only && !another ? only : await chooseRoleModal.open(held))?.code)
  }

  const page = (isFresh ? undefined : pageFor(pages, getCurrentRouteRole())) ?? await chosenPage()
  if (page?.view) await openPage({ name: page.name, ...target })
}
