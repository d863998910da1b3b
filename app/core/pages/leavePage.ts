import type { Router } from 'vue-router'
import { currentPage } from './routeRolesUtils'

/** Goes back from a page whose record is gone; one that was opened by its address leads to its list. */
export function leavePage(router: Router) {
  if (router.options.history.state.back) router.back()
  else void router.replace({ name: currentPage.value?.list })
}
