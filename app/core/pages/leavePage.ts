import type { Router } from 'vue-router'
import { leaveWhenClosed } from '../dialogs/overlays'
import { currentPage } from './routeRolesUtils'

/** Leaves the page of a deleted record: back in the history, or to the page's list if it was opened directly by URL. */
export function leavePage(router: Router) {
  leaveWhenClosed(() => {
    if (router.options.history.state.back) router.back()
    else void router.replace({ name: currentPage.value?.list })
  })
}
