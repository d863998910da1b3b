import { onMounted } from 'vue'
import { ignored } from '@/core/log'
import { getPage, getSideMenu, routesFor } from '@/core/pages/SideMenuService'
import { started, whenQuiet } from '@/core/views/starting'

/** Fetches the code of the pages that the user's menu leads to, and of all dialogs, one at a time, while nothing else is going on. */
export function usePrefetch() {
  // There each piece of code would be made first, and there are hundreds.
  if (import.meta.env.DEV) return
  onMounted(async () => {
    await started
    const names = getSideMenu()
      .flatMap(menu => menu.entries)
      .flatMap(routesFor)
      .map(route => route.page)
    const pages = new Set(names.flatMap(name => getPage(name)?.view ?? []))
    const dialogs = () => import('./dialogViews').then(({ dialogViews }) => fetchAll(dialogViews))
    await fetchAll([...pages, dialogs])
  })
}

const whenOnline = () => (navigator.onLine ? undefined : new Promise(resolve => addEventListener('online', resolve, { once: true })))

async function fetchAll(parts: (() => Promise<unknown>)[]) {
  for (const part of parts) {
    await whenQuiet()
    await whenOnline()
    // What can't be fetched now is fetched when it is opened.
    await part().catch(ignored)
  }
}
