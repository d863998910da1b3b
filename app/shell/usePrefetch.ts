import { onMounted } from 'vue'
import { ignored } from '@/core/log'
import { getPage, getSideMenu, routesFor } from '@/core/pages/SideMenuService'
import { started, whenQuiet } from '@/core/views/starting'

/** Prefetches the code of all pages in the user's menu and of all dialogs, one at a time, while the program is idle. */
export function usePrefetch() {
  // The development server would have to compile hundreds of files.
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
    // After a failure, the code is loaded when it is needed.
    await part().catch(ignored)
  }
}
