import type { Page, View } from './pages'
import { createRouter, createWebHashHistory, type RouteLocationNormalized, type Router, type RouteRecordRaw } from 'vue-router'
import { closeTopOverlay, isCovered, leaveWhenClosed } from '../dialogs/overlays'
import { debug, ignored } from '../log'
import { isLoggedUser, isPlatformStaff } from '../session/authUserUtils'
import { mayEnterLater } from '../session/permissions'
import { isUserChanged, startAfresh } from '../session/shownUser'
import { loadTexts } from '../texts/translationsService'
import { keepRouter } from './openPage'
import { currentPage } from './routeRolesUtils'
import { getPage, getPages } from './SideMenuService'
import { reportUncaught } from '../uncaught'

const loginPages = ['login', 'dalvorneLogin']

export const homePage = () => ({ name: isPlatformStaff() ? 'superHome' : 'home' })

/** Preloads the code of a page and its shell. Errors are ignored, since the navigation will retry. */
export function fetchView(router: Router, name: string) {
  for (const { components } of router.resolve({ name }).matched) {
    const view = components?.default
    if (typeof view === 'function') (view as View)().catch(ignored)
  }
}

/** Makes parameters optional, so that a URL without them still matches its page, and the guard can redirect to the list. */
const addressOf = ({ path, list }: Page) => (list ? path.replace(/:\w+/g, '$&?') : path)

const lacksParameter = ({ path, list }: Page, { params }: RouteLocationNormalized) =>
  list !== undefined && (path.match(/(?<=:)\w+/g) ?? []).some(name => !params[name])

const routeOf = (page: Page): RouteRecordRaw => ({ name: page.name, path: addressOf(page), component: page.view, props: true })

/** Redirect target if the page can't be entered, else undefined. */
async function redirectFor(to: RouteLocationNormalized) {
  const page = getPage(to.name)
  if (!page) return homePage()
  if (page.shell && !isLoggedUser()) return { name: 'login' }
  if (loginPages.includes(page.name) && isLoggedUser()) return homePage()
  if (lacksParameter(page, to)) return { name: page.list, query: to.query }

  // The login page only uses the start texts, so it needn't wait for the others.
  if (!loginPages.includes(page.name)) await loadTexts()
  if (await mayEnterLater(page)) return undefined
  console.warn('event: denied permission, toState:', page.name)
  return homePage()
}

/** vue-router stores scroll positions in session storage. They are unused, and would remain there after a logout. */
const removeScrollPositions = () => sessionStorage.removeItem('vue-router:scroll')

export function startRouter(shells: Record<NonNullable<Page['shell']>, View>) {
  const pages = getPages()
  const within = (shell: Page['shell']) => pages.filter(page => page.shell === shell).map(routeOf)

  const router = createRouter({
    history: createWebHashHistory(),
    routes: [
      ...within(undefined),
      { path: '/main', component: shells.main, children: within('main') },
      { path: '/super', component: shells.super, children: within('super') },
      // An address that was made without an id has an empty part, and leads to the list too.
      { path: '/:unknown(.*)*', redirect: ({ path }) => (path.includes('//') ? path.replace(/\/+/g, '/') : homePage()) },
    ],
    scrollBehavior: (to, from) => (to.path === from.path ? false : { top: 0 }),
  })

  keepRouter(router)
  /** Whether the user has pressed Back, or typed an address. */
  let isByUser = false
  router.options.history.listen(() => (isByUser = true))
  router.beforeEach(async (to, from) => {
    const wasByUser = isByUser
    isByUser = false
    // Only the user closes his dialogs: the program waits for it.
    if (isCovered()) {
      if (wasByUser) closeTopOverlay()
      else leaveWhenClosed(() => void (to.path === from.path ? router.replace(to) : router.push(to)))
      return false
    }
    if (isUserChanged()) return startAfresh()
    const other = await redirectFor(to)
    // If the URL is already in the browser's history, replace it: else Back would lead to the same redirect again.
    return other ? { ...other, replace: router.options.history.location !== from.fullPath } : true
  })

  addEventListener('pagehide', removeScrollPositions)
  router.afterEach((to, _from, failure) => {
    removeScrollPositions()
    if (failure) return
    currentPage.value = getPage(to.name)
    debug('Current Module:', currentPage.value?.module)
  })
  router.onError(reportUncaught)
  return router
}
