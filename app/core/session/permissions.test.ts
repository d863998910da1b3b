import type { ModuleCode, RoleCode } from '../constants'
import type { Group, User } from '../organisation/records'
import type { Page } from '../pages/pages'
import { beforeEach, expect, it, vi } from 'vitest'
import { currentPage, getCurrentRouteRole } from '../pages/routeRolesUtils'
import { routeOfRoles, titleOf } from '../pages/SideMenuService'
import { isModuleActiveForUser } from './authUserUtils'
import { mayEnter, mayEnterLater } from './permissions'
import { storeUser } from './storedSession'

const known = vi.hoisted((): Record<'profile' | 'group', unknown> => ({ profile: null, group: null }))
vi.mock('./vrkAuthenticationService', () => ({ getUser: () => known.profile, answered: Promise.resolve() }))
vi.mock('../organisation/GroupService', () => ({
  getOwnGroupInfoValue: () => known.group,
  getOwnGroupInfo: () => (known.group ? Promise.resolve(known.group) : Promise.reject(new Error('lost'))),
}))

const roles = (...codes: RoleCode[]) => codes.map(code => ({ id: 1 as never, code }))

function signIn(platformRole: RoleCode, vrkRoles: RoleCode[] = [], group: Partial<Group> = {}) {
  storeUser({ accessToken: 'x', tokenExpirationTimestamp: 1, roles: roles(platformRole), group: { id: 1 as never } })
  known.profile = { vrkRoles: roles(...vrkRoles) } satisfies Partial<User>
  known.group = { modules: {}, ...group }
}

beforeEach(() => localStorage.clear())

const admin = 'SYSTEM_ADMINISTRATOR'
const allCodes: ModuleCode[] = ['DCTX', 'MFC', 'MNT', 'PRC', 'PRD', 'RCT', 'TEL', 'WRH']

it.each<[string, Parameters<typeof signIn>, ModuleCode[]]>([
  ['an administrator goes by the group', [admin, [], { modules: { PRD: {}, TEL: {} } }], ['PRC', 'PRD', 'TEL']],
  ['maintenance needs a service of its own', [admin, [], { modules: { MNT: {} } }], []],
  ['a supplier serves its customers', [admin, [], { modules: { MNT: {} }, serviceSupplier: true }], ['MFC']],
  ['with both, both', [admin, [], { modules: { MNT: {} }, serviceSupplier: true, internalMaintenanceService: true }], ['MFC', 'MNT']],
  ['anybody else goes by the roles', ['USER', ['USER.PRD.PRD_OPERATOR'], { modules: { TEL: {} }, serviceSupplier: true }], ['PRC', 'PRD']],
  ["the platform's staff see none", ['SUPER_ADMINISTRATOR', ['USER.PRD.PRD_OPERATOR'], { modules: { PRD: {} } }], []],
])('opens modules: %s', (_, who, open) => {
  signIn(...who)
  expect(allCodes.filter(code => isModuleActiveForUser(code))).toEqual(open)
})

const page = (more: Partial<Page>): Page => ({
  name: 'x',
  path: '/x',
  module: 'main',
  shell: 'main',
  view: () => Promise.resolve({}),
  ...more,
})

it('opens a page to whoever holds one of its permissions and fits its shell', async () => {
  signIn('USER', ['USER.WRH.WRH_MANAGER'])
  expect(mayEnter(page({ only: ['ADMIN', 'WRH.WRH_MANAGER'] }))).toBe(true)
  expect(mayEnter(page({ only: ['ADMIN'] }))).toBe(false)
  expect(mayEnter(page({ except: ['USER'] }))).toBe(false)
  expect(mayEnter(page({ shell: 'super' }))).toBe(false)

  signIn('SALES_AGENT')
  expect(mayEnter(page({}))).toBe(false)
  expect(mayEnter(page({ shell: 'super', except: ['SALES'] }))).toBe(false)
  expect(mayEnter(page({ shell: 'super' }))).toBe(true)

  signIn(admin, [], { serviceSupplier: true, modules: { MNT: {} } })
  expect(await mayEnterLater(page({ only: ['ADMIN-SERVICE-SUPPLIER'] }))).toBe(true)
  known.group = null
  expect(await mayEnterLater(page({ only: ['ADMIN-SERVICE-SUPPLIER'] }))).toBe(false)
})

it.each<[Page['only'], string | null]>([
  [['PRD.PRD_OPERATOR'], 'USER.PRD.PRD_OPERATOR'],
  [['ADMIN'], admin],
  [['ADMIN', 'WRH.WRH_MANAGER'], null],
  [['SUPER'], null],
  [undefined, null],
])('acts on a page for %o as %s', (only, role) => {
  currentPage.value = page({ only })
  expect(getCurrentRouteRole()).toBe(role)
})

it('goes straight to the page of the only fitting role', () => {
  const entry = {
    label: 'lines',
    icon: 'x',
    routes: [
      { page: 'admin', role: admin },
      { page: 'manager', role: 'USER.PRD.PRD_MANAGER' },
      { page: 'operator', role: 'USER.PRD.PRD_OPERATOR' },
    ],
  } as const
  expect(routeOfRoles(entry, roles('USER.PRD.PRD_OPERATOR', 'USER.TEL.TEL_READER'))?.page).toBe('operator')
  expect(routeOfRoles(entry, roles('USER.PRD.PRD_OPERATOR', 'USER.PRD.PRD_MANAGER'))).toBeUndefined()
  expect(routeOfRoles(entry, [])).toBeUndefined()
  expect(routeOfRoles({ ...entry, routes: [{ page: 'users' }] }, [])?.page).toBe('users')
})

it('titles a page by itself, or else by the last menu entry that leads to it', async () => {
  const { addModule } = await import('../pages/SideMenuService')
  const leadingTo = (label: string) => ({ pages: [], menu: { entries: [{ label, icon: 'fa-x', routes: [{ page: 'x' }] }] } })
  addModule(leadingTo('first'))
  addModule(leadingTo('second'))
  expect(titleOf(page({}))).toEqual({ label: 'second', icon: 'fa-x' })
  expect(titleOf(page({ title: { label: 'own' } }))).toEqual({ label: 'own', icon: 'fa-x' })
  expect(titleOf(page({ name: 'elsewhere' }))).toEqual({})
})
