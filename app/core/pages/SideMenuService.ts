import type { ModuleCode, ModuleRoute } from '../constants'
import type { Role } from '../records'
import type { AppModule, Menu, MenuEntry, Offers, Page, Title } from './pages'
import { mayEnter } from '../session/permissions'
import { getOwnGroupInfoValue } from '../organisation/GroupService'

/** Hides customer maintenance pages if the group has an internal maintenance service, whose module already contains them. */
export const hideCustomersPages = (code: string, page: string) =>
  code === 'MFC'
  && ['mnt-admin-requests', 'mnt-admin-statistics'].includes(page)
  && (getOwnGroupInfoValue()?.internalMaintenanceService ?? false)

const menus: Menu[] = []
const offering: { code: ModuleCode; route?: ModuleRoute; offers: Partial<Offers> }[] = []
const pages = new Map<string, Page>()

/** Registers a module at start-up; the order matters for `titleOf`. */
export function addModule({ menu, pages: own, route, offers }: AppModule) {
  menus.push(menu)
  if (menu.code && offers) offering.push({ code: menu.code, route, offers })
  for (const page of own) pages.set(page.name, page)
}

/** All modules' contributions to an extension point, sorted by module code. */
export const getOffers = <Kind extends keyof Offers>(kind: Kind) =>
  offering
    .flatMap(({ code, route, offers }) => (offers[kind] ? { code, route, offer: offers[kind] } : []))
    .sort((a, b) => (a.code < b.code ? -1 : 1))

export const getSideMenu = (): readonly Menu[] => menus
export const getPages = () => [...pages.values()]
export const getPage = (name: unknown) => pages.get(String(name))

/** The page of this name, or undefined if the user may not enter it. */
export function getOpenPage(name: string) {
  const page = pages.get(name)
  return page && mayEnter(page) ? page : undefined
}

export const routesFor = (entry: MenuEntry) => entry.routes.filter(({ page }) => getOpenPage(page))

export const entriesFor = ({ code, entries }: Menu) =>
  entries.filter(entry => routesFor(entry).length > 0 && !entry.routes.some(({ page }) => hideCustomersPages(code ?? '', page)))

/** The page for the user's roles; undefined if none or several match, so that the user has to choose. */
export function routeOfRoles(entry: MenuEntry, roles: readonly Role[]) {
  const [only, other] = entry.routes
  if (only && !other) return only
  const fitting = roles.flatMap(({ code }) => entry.routes.filter(route => route.role === code))
  return fitting.length === 1 ? fitting[0] : undefined
}

/** A page's own title, or else that of the menu entry leading to it; the last registered one wins. */
export function titleOf(page: Page): Partial<Title> {
  const entry = menus.flatMap(menu => menu.entries.find(({ routes }) => routes.some(route => route.page === page.name)) ?? []).at(-1)
  return { label: page.title?.label ?? entry?.label, icon: page.title?.icon ?? entry?.icon }
}
