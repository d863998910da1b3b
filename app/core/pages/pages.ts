import type { RouteComponent } from 'vue-router'
import { type ModuleCode, type ModuleRoute, type RoleCode, userTypes } from '../constants'

/** Held by whoever has the module role of that name, as in `PRD.PRD_MANAGER`. */
export type RolePermission = RoleCode extends infer Code ? Code extends `USER.${infer Name}` ? Name : never : never

export type Permission =
  | 'SUPER' | 'SALES' | 'ADMIN' | 'USER'
  | 'ADMIN-SERVICE-SUPPLIER' | 'SERVICE-SUPPLIER' | 'INTERNAL-MAINTENANCE' | 'SERVICE-SUPPLIER-AND-INTERNAL'
  | RolePermission
  /** Hold while the page shown acts as that role, or belongs to that module. */
  | 'ROUTE.ADMIN' | `ROUTE.${RolePermission}`
  | 'MAIN' | 'MNT' | 'DCTX' | 'PRD'

export type View = () => Promise<RouteComponent>

/** A text key and an icon. */
export interface Title {
  label: string
  icon?: string
}

/** One page of the program: router, guards, side bar, top bar and home page all read this. */
export interface Page {
  name: string
  /** Address after the `#`. */
  path: string
  /** The frame that the page is shown in; a page without one needs no login. */
  shell?: 'main' | 'super'
  module: ModuleRoute
  /** Shown above the page in place of the title of its menu entry. */
  title?: Title
  /** The role that a module page acts as. */
  role?: RoleCode
  /** The module's screen that it is for this role. */
  screen?: string
  /** One of these opens the page. */
  only?: readonly Permission[]
  /** Each of these closes it. */
  except?: readonly Permission[]
  /** The page to show when the address lacks a part that this one needs. */
  list?: string
  /** Stays as it is when only the query of its address changes. */
  keepsOnQuery?: boolean
  view: View
}

/** An entry leads to one page, or to one page per role. */
export interface MenuEntry extends Required<Title> {
  routes: readonly { page: string, role?: RoleCode }[]
}

/** The core menu has no code. */
export interface Menu {
  code?: ModuleCode
  entries: readonly MenuEntry[]
}

/** What modules add to places that know no module by name. Each such place declares its kind of offer here. */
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
  /** Address after the module's and the role's part, such as `lines/:id`; the screen's name if missing. */
  path?: string
  roles: readonly Role[]
  /** Puts the screen into the side bar. */
  menu?: Required<Title>
  title?: Required<Title>
  /** The screen to show when the address lacks its `:id`. */
  list?: string
  keepsOnQuery?: boolean
  view: View
}

interface ModuleTable<Role extends string> {
  code: ModuleCode
  route: ModuleRoute
  /** First part of the addresses and of the page names. */
  prefix: string
  /** The role code behind each part of an address. */
  roles: Record<Role, RoleCode>
  offers?: Partial<Offers>
  screens: readonly Screen<NoInfer<Role>>[]
}

export const permissionOf = (role: RoleCode) =>
  (role === userTypes.ADMIN ? 'ADMIN' : role.replace(/^USER\./, '')) as RolePermission | 'ADMIN'

export function defineModule<Role extends string>({ code, route, prefix, roles, offers, screens }: ModuleTable<Role>): AppModule {
  const nameOf = (role: Role, screen: string) => `${prefix}-${role}-${screen}`

  return {
    route,
    offers,
    pages: screens.flatMap(({ name, path = name, roles: own, list, title, keepsOnQuery, view }) => own.map(role => ({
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
    }))),
    menu: {
      code,
      entries: screens.flatMap(({ name, menu, roles: own }) => menu
        ? [{ ...menu, routes: own.map(role => ({ page: nameOf(role, name), role: roles[role] })) }]
        : []),
    },
  }
}
