import type { RouteLocationRaw, Router } from 'vue-router'
import { shallowRef } from 'vue'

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
  if (router.resolve(to).fullPath === router.currentRoute.value.fullPath) visits.value++
  else await router.push(to)
}
