import type { RouteLocationRaw, Router } from 'vue-router'
import { shallowRef } from 'vue'
import { leaveWhenClosed } from '../dialogs/overlays'
import { getPage } from './SideMenuService'

let router: Router | undefined

/** Stores the router for code outside components, such as notifications, where `useRouter` doesn't work. */
export function keepRouter(own: Router) {
  router = own
}

/** The current route, for code outside components. */
export const shownRoute = () => router?.currentRoute.value

/** Part of the current page's `key`: incremented to rebuild the page. */
export const visits = shallowRef(0)

/** Navigates to a page, or rebuilds it if it is already shown, once the user has closed his dialogs. */
export const openPage = async (to: RouteLocationRaw) => leaveWhenClosed(() => navigate(to))

async function navigate(to: RouteLocationRaw) {
  if (!router) return
  const target = router.resolve(to)
  const shown = router.currentRoute.value
  // A page with `keepsOnQuery` doesn't react to the removal of its query, so it is rebuilt.
  const isWholePage = target.path === shown.path && !Object.keys(target.query).length && getPage(target.name)?.keepsOnQuery
  if (target.fullPath !== shown.fullPath) await router.push(to)
  if (isWholePage || target.fullPath === shown.fullPath) visits.value++
}
