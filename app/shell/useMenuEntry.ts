import type { MenuEntry } from '@/core/pages/pages'
import { computed, shallowRef } from 'vue'
import { routeOfRoles, routesFor } from '@/core/pages/SideMenuService'
import { getUser as getProfile } from '@/core/session/vrkAuthenticationService'

/** A menu entry is a link to a page, or shows a choice of roles if the user has several. */
export function useMenuEntry(entry: () => MenuEntry) {
  const route = computed(() => routeOfRoles(entry(), getProfile()?.vrkRoles ?? []))
  const routes = computed(() => routesFor(entry()))
  const showRoutes = shallowRef(false)

  const toggleRoutes = () => {
    if (!route.value) showRoutes.value = !showRoutes.value
  }
  return { route, routes, showRoutes, toggleRoutes }
}
