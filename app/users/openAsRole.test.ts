/*
 * Goes through the ways in which `openAsRole` settles on a role and opens that role's page. Each
 * case sets the page shown, the user's roles and the answer to the role question, then looks at
 * what reached the mocked `openPage`. Page names consist of prefix, role and screen, such as
 * `prd-supervisor-line`.
 */
import type { RouteLocationRaw } from 'vue-router'
import { beforeEach, expect, it, vi } from 'vitest'
import { userTypes } from '@/core/constants'
import { openPage } from '@/core/pages/openPage'
import { defineModule } from '@/core/pages/pages'
import { currentPage } from '@/core/pages/routeRolesUtils'
import { addModule, getPage } from '@/core/pages/SideMenuService'
import * as chooseRoleModal from './chooseRoleModal'
import { openAsRole } from './openAsRole'

/**
 * `mechanic` is no role of the module registered below, so a user with `supervisor` and `mechanic`
 * has just one role to open it with.
 */
const { PRD_MANAGER: manager, PRD_SUPERVISOR: supervisor, MNT_OPERATOR: mechanic } = userTypes
const roles = (...codes: string[]) => codes.map(code => ({ id: code, code })) as never[]

/**
 * The mocked `getUser` returns this same object each time, so a case only has to replace
 * `vrkRoles`.
 */
const user = vi.hoisted(() => ({ vrkRoles: [] as never[], roles: [] as never[] }))
vi.mock('@/core/session/vrkAuthenticationService', async original => ({ ...(await original<object>()), getUser: () => user }))
vi.mock('@/core/pages/openPage')
vi.mock('./chooseRoleModal')

const view = () => Promise.resolve({})
// Registered before the cases run, as `getPage` looks up their pages. Only `manager` has
// `template`, which gives a screen that `supervisor` can't open.
addModule(
  defineModule({
    code: 'PRD',
    icon: 'fa-line-chart',
    route: 'production',
    prefix: 'prd',
    roles: { manager, supervisor },
    screens: [
      { name: 'line', roles: ['manager', 'supervisor'], view },
      { name: 'template', roles: ['manager'], view },
    ],
  }),
)

beforeEach(() => vi.clearAllMocks())

// `own` are the user's roles, `given` those passed in, and `chosen` is the answer to the question.
// The row with an empty `given` sets `chosen` all the same, so asking by mistake would open a page
// and fail.
it.each([
  {
    from: 'prd-supervisor-line',
    own: [manager, supervisor],
    screen: 'line',
    opens: 'prd-supervisor-line',
    why: 'keeps the role of the page shown',
  },
  {
    from: 'prd-supervisor-line',
    own: [manager, supervisor],
    screen: 'template',
    chosen: manager,
    opens: 'prd-manager-template',
    why: 'asks where that role has no such page',
  },
  { own: [supervisor, mechanic], screen: 'line', opens: 'prd-supervisor-line', why: 'takes the only role of the module' },
  { own: [manager, supervisor], given: [supervisor], screen: 'line', opens: 'prd-supervisor-line', why: 'goes by the given roles' },
  { own: [manager, supervisor], screen: 'line', chosen: undefined, opens: undefined, why: 'stays when nothing is chosen' },
  { own: [supervisor], screen: 'template', opens: undefined, why: 'opens nothing for a role without such a page' },
  { own: [manager], given: [], screen: 'line', chosen: manager, opens: undefined, why: 'asks for no role where none is given' },
  {
    from: 'prd-supervisor-line',
    own: [manager, supervisor],
    given: [manager],
    isFresh: true,
    screen: 'line',
    opens: 'prd-manager-line',
    why: 'a notice counts for its own role',
  },
])('$why', async ({ from, own, given, screen, chosen, opens, isFresh }) => {
  currentPage.value = from === undefined ? undefined : getPage(from)
  user.vrkRoles = roles(...own)
  // Without `chosen` the question resolves to undefined, as if it was closed without a choice.
  vi.mocked(chooseRoleModal.open).mockResolvedValue(chosen && roles(chosen)[0])
  // An empty `given` is passed on as an empty list, and only a missing one as undefined; the two
  // lead to different results.
  await openAsRole('production', screen, { params: { id: 7 } }, given && roles(...given), isFresh)
  const target: RouteLocationRaw[] = opens ? [{ name: opens, params: { id: 7 } }] : []
  // Flattening the calls gives the bare arguments: one target if a page was opened, and an empty
  // list if none was.
  expect(vi.mocked(openPage).mock.calls.flat()).toEqual(target)
})
