import { onMounted } from 'vue'
import { getPage, getSideMenu, routesFor } from '@/core/pages/SideMenuService'
import { answered } from '@/core/session/vrkAuthenticationService'

const whenIdle = () => new Promise<void>((resolve) => {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(() => resolve())
  else setTimeout(resolve, 200)
})

/** Fetches the code of the pages that the user's menu leads to, one at a time, while nothing else is going on. */
export function usePrefetch() {
  onMounted(async () => {
    await answered
    const names = getSideMenu().flatMap(menu => menu.entries).flatMap(routesFor).map(route => route.page)
    const views = new Set(names.map(name => getPage(name)?.view))
    for (const view of views) {
      await whenIdle()
      // A page that can't be fetched now is fetched when it is opened.
      await view?.().catch(() => undefined)
    }
  })
}
