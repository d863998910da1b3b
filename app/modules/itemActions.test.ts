/*
 * Checks which actions a scanned item offers to users of different roles, with all modules of the
 * app registered as in use. The session and the user's own group are mocked, and each row varies
 * the roles and the item. The labels are compared in order, so moving an action breaks a row just
 * as losing one does.
 */
import type { Item } from '@/items/records'
import { expect, it, vi } from 'vitest'
import { addModule } from '@/core/pages/SideMenuService'
import { itemChoices } from '@/items/foundActions'
import { appModules } from '.'

/**
 * The mocked `getUser` reads this at each call, so a row can switch the administrator on or off
 * after the mocks are set up.
 */
const known = vi.hoisted(() => ({ isAdmin: false }))
vi.mock('@/core/session/storedSession', () => ({ getUser: () => ({ roles: known.isAdmin ? [{ code: 'SYSTEM_ADMINISTRATOR' }] : [] }) }))
vi.mock('@/core/session/vrkAuthenticationService', () => ({ getUser: () => ({ vrkRoles: [] }) }))
// The own group has id 1. The last row relies on it: there the item belongs to group 2, whose
// supplier is group 1, and `show_applets` is gone in spite of the RCT role.
vi.mock('@/core/organisation/GroupService', () => ({
  getOwnGroupInfoValue: () => ({
    id: 1,
    vrkId: 'own',
    internalMaintenanceService: true,
    modules: { MNT: true, DCTX: true, PRD: true, TEL: true, RCT: true },
  }),
  sameGroup: () => false,
}))

appModules.forEach(addModule)

const line = { id: 7, type: 'LINE', telemetrized: true }

it.each([
  ['an administrator', [], {}, ['show_documents', 'show_line', 'show_orders', 'show_telemetry', 'show_applets']],
  [
    'an administrator, with a request open',
    [],
    { currentRequest: { id: 3 } },
    ['show_request_for_assistance', 'show_documents', 'show_line', 'show_orders', 'show_telemetry', 'show_applets'],
  ],
  ['who leads production', ['PRD.PRD_SUPERVISOR'], {}, ['show_line', 'show_orders']],
  ['who works in production', ['PRD.PRD_OPERATOR'], {}, ['show_line', 'show_activities']],
  ['who works beside no line', ['PRD.PRD_OPERATOR'], { type: 'GENERIC' }, ['show_activities']],
  [
    'who maintains and reads',
    ['MNT.MNT_OPERATOR', 'DCTX.DCTX_CONSUMER', 'TEL.TEL_READER'],
    { telemetrized: false },
    ['new_request_for_assistance', 'show_documents'],
  ],
  ['who makes rules', ['RCT.RCT_MANAGER'], {}, ['show_applets']],
  [
    "who maintains a customer's machine",
    ['MNT.MNT_OPERATOR', 'RCT.RCT_MANAGER'],
    { ownerGroup: { id: 2, supplier: { id: 1 } } },
    ['new_request_for_assistance'],
  ],
])('offers on a scanned line to %s', (_, roles, changes, labels) => {
  // A row without roles stands for the administrator, whose right comes from the session and not
  // from the item.
  known.isAdmin = !roles.length
  // Roles are held per item: `PRD.PRD_OPERATOR` becomes the association `USER.PRD.PRD_OPERATOR`.
  const roleAssociations = roles.map(role => ({ code: `USER.${role}` }))
  expect(itemChoices({ ...line, roleAssociations, ...changes } as unknown as Item).map(({ label }) => label)).toEqual([
    'show_item_details',
    ...labels,
  ])
})
