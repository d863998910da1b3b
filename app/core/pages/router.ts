import type { Page, View } from './pages'
import { createRouter, createWebHashHistory, type RouteLocationNormalized, type Router, type RouteRecordRaw } from 'vue-router'
import { showCodeLoadError } from '../codeLoadError'
import { closeTopOverlay } from '../dialogs/overlays'
import { debug } from '../log'
import { isLoggedUser, isPlatformStaff } from '../session/authUserUtils'
import { mayEnterLater } from '../session/permissions'
import { isUserChanged, startAfresh } from '../session/shownUser'
import { loadTexts } from '../texts/translationsService'
import { keepRouter } from './openPage'
import { currentPage } from './routeRolesUtils'
import { getPage, getPages } from './SideMenuService'

const loginPages = ['login', 'dalvorneLogin']

export const homePage = () => ({ name: isPlatformStaff() ? 'superHome' : 'home' })

/** Fetches the code of a page and its shell ahead of time; what fails now is asked for again by the page change. */
export function fetchView(router: Router, name: string) {
  for (const { components } of router.resolve({ name }).matched) {
    const view = components?.default
    if (typeof view === 'function') (view as View)().catch(() => undefined)
  }
}

/** An address that lacks a part still finds its page, whose guard then leads to the list. */
const addressOf = ({ path, list }: Page) => list ? path.replace(/:\w+/g, '$&?') : path

const lacksPart = ({ path, list }: Page, { params }: RouteLocationNormalized) =>
  list !== undefined && (path.match(/(?<=:)\w+/g) ?? []).some(name => !params[name])

const routeOf = (page: Page): RouteRecordRaw => ({ name: page.name, path: addressOf(page), component: page.view, props: true })

/** The page to show in place of one that can't be entered. */
async function detourOf(to: RouteLocationNormalized) {
  const page = getPage(to.name)
  if (!page) return homePage()
  if (page.shell && !isLoggedUser()) return { name: 'login' }
  if (loginPages.includes(page.name) && isLoggedUser()) return homePage()
  if (lacksPart(page, to)) return { name: page.list, query: to.query }

  // The login page does with the start texts, so that it needn't wait for more.
  if (!loginPages.includes(page.name)) await loadTexts()
  if (await mayEnterLater(page)) return undefined
  console.warn('event: denied permission, toState:', page.name)
  return homePage()
}

/** The router notes how far each visited page was scrolled; nothing reads it, and it would outlast its user's session. */
const forgetVisits = () => sessionStorage.removeItem('vue-router:scroll')

export function startRouter(shells: Record<NonNullable<Page['shell']>, View>) {
  const pages = getPages()
  const within = (shell: Page['shell']) => pages.filter(page => page.shell === shell).map(routeOf)

  const router = createRouter({
    history: createWebHashHistory(),
    routes: [
      ...within(undefined),
      { path: '/main', component: shells.main, children: within('main') },
      { path: '/super', component: shells.super, children: within('super') },
      { path: '/:unknown(.*)*', redirect: homePage },
    ],
    scrollBehavior: (to, from) => to.path === from.path ? false : { top: 0 },
  })

  keepRouter(router)
  router.beforeEach(async (to, from) => {
    if (closeTopOverlay()) return false
    if (isUserChanged()) return startAfresh()
    const other = await detourOf(to)
    // An address that the browser has reached already gives way, or going back would lead to it for ever.
    return other ? { ...other, replace: router.options.history.location !== from.fullPath } : true
  })

  addEventListener('pagehide', forgetVisits)
  router.afterEach((to, _from, failure) => {
    forgetVisits()
    if (failure) return
    currentPage.value = getPage(to.name)
    debug('Current Module:', currentPage.value?.module)
  })
  router.onError((error) => {
    console.error(error)
    showCodeLoadError()
  })
  return router
}
