import type { RouteLocationRaw, Router } from 'vue-router'
import { shallowRef } from 'vue'
import { getPage } from './SideMenuService'

let router: Router | undefined

/** The program has one router; whatever isn't part of a screen, such as a notice, finds it here. */
export function keepRouter(own: Router) {
  router = own
}

/** The address shown now, for what isn't part of a screen. */
export const shownRoute = () => router?.currentRoute.value

/** Counts how often the page shown was asked for again. */
export const visits = shallowRef(0)

/** Opens a page; the one that is shown already is built anew. */
export async function openPage(to: RouteLocationRaw) {
  if (!router) return
  const target = router.resolve(to)
  const shown = router.currentRoute.value
  // Such a page doesn't notice that what its address remembers goes.
  const isWholePage = target.path === shown.path && !Object.keys(target.query).length && getPage(target.name)?.keepsOnQuery
  if (target.fullPath !== shown.fullPath) await router.push(to)
  if (isWholePage || target.fullPath === shown.fullPath) visits.value++
}
