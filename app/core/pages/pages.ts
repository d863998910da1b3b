import type { RouteComponent } from 'vue-router'
import { type ModuleCode, type ModuleRoute, type RoleCode, userTypes } from '../constants'

/** Permission of users with that module role, such as `PRD.PRD_MANAGER`. */
export type RolePermission = RoleCode extends infer Code ? (Code extends `USER.${infer Name}` ? Name : never) : never

export type Permission =
  | 'SUPER'
  | 'SALES'
  | 'ADMIN'
  | 'USER'
  | 'ADMIN-SERVICE-SUPPLIER'
  | 'SERVICE-SUPPLIER'
  | 'INTERNAL-MAINTENANCE'
  | 'SERVICE-SUPPLIER-AND-INTERNAL'
  | RolePermission
  /** Granted while the current page is for that role, or belongs to that module. */
  | 'ROUTE.ADMIN'
  | `ROUTE.${RolePermission}`
  | 'MAIN'
  | 'MNT'
  | 'DCTX'
  | 'PRD'

export type View = () => Promise<RouteComponent>

/** A text key and an icon. */
export interface Title {
  label: string
  icon?: string
}

/** One page of the program: router, guards, side bar, top bar and home page all read this. */
export interface Page {
  name: string
  /** URL path after the `#`. */
  path: string
  /** Layout around the page; a page without one needs no login. */
  shell?: 'main' | 'super'
  module: ModuleRoute
  /** Overrides the title of its menu entry. */
  title?: Title
  /** The role that a module's page is for. */
  role?: RoleCode
  /** Name of the module's screen that this page was created from. */
  screen?: string
  /** The user needs at least one of these permissions. */
  only?: readonly Permission[]
  /** Each of these permissions denies access. */
  except?: readonly Permission[]
  /** The page to redirect to if the URL lacks a parameter. */
  list?: string
  /** Isn't rebuilt when only the query of the URL changes. */
  keepsOnQuery?: boolean
  view: View
}

/** An entry leads to one page, or to one page per role. */
export interface MenuEntry extends Required<Title> {
  routes: readonly { page: string; role?: RoleCode }[]
}

/** The core menu has no code. */
export interface Menu {
  code?: ModuleCode
  icon?: string
  entries: readonly MenuEntry[]
}

/** Extension points: what modules add to shared views. Each such view declares its kind here, by declaration merging. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Offers {}

export interface AppModule {
  pages: readonly Page[]
  menu: Menu
  route?: ModuleRoute
  offers?: Partial<Offers>
}

/** A screen of a module; each role that has it gets a page of its own, such as `prd-manager-lines`. */
export interface Screen<Role extends string> {
  name: string
  /** URL path after those of the module and the role, such as `lines/:id`; by default the screen's name. */
  path?: string
  roles: readonly Role[]
  /** Adds the screen to the side bar. */
  menu?: Required<Title>
  title?: Required<Title>
  /** The screen to redirect to if the URL lacks its `:id`. */
  list?: string
  keepsOnQuery?: boolean
  view: View
}

interface ModuleTable<Role extends string> {
  code: ModuleCode
  icon: string
  route: ModuleRoute
  /** First part of the URL paths and of the page names. */
  prefix: string
  /** Role codes by the names used in URLs. */
  roles: Record<Role, RoleCode>
  offers?: Partial<Offers>
  screens: readonly Screen<NoInfer<Role>>[]
}

export const permissionOf = (role: RoleCode) =>
  (role === userTypes.ADMIN ? 'ADMIN' : role.replace(/^USER\./, '')) as RolePermission | 'ADMIN'

export function defineModule<Role extends string>({ code, icon, route, prefix, roles, offers, screens }: ModuleTable<Role>): AppModule {
  const nameOf = (role: Role, screen: string) => `${prefix}-${role}-${screen}`

  return {
    route,
    offers,
    pages: screens.flatMap(({ name, path = name, roles: own, list, title, keepsOnQuery, view }) =>
      own.map(role => ({
        name: nameOf(role, name),
        path: `/${prefix}/${role}/${path}`,
        shell: 'main' as const,
        module: route,
        role: roles[role],
        screen: name,
        only: [permissionOf(roles[role])],
        list: list && nameOf(role, list),
        title,
        keepsOnQuery,
        view,
      })),
    ),
    menu: {
      code,
      icon,
      entries: screens.flatMap(({ name, menu, roles: own }) =>
        menu ? [{ ...menu, routes: own.map(role => ({ page: nameOf(role, name), role: roles[role] })) }] : [],
      ),
    },
  }
}
