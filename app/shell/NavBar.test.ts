/*
 * Mounts `NavBar` for different pages, groups and roles, and compares the text of its heading. The
 * group and the user come from mocks that read `known`, and the page from the shared
 * `currentPage`.
 */
import type { Page } from '@/core/pages/pages'
import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it, vi } from 'vitest'
import { currentPage } from '@/core/pages/routeRolesUtils'
import NavBar from './NavBar.vue'

/**
 * Vitest moves `vi.mock` calls above the imports, so the state used by their factories has to be
 * hoisted, too.
 */
const known = vi.hoisted(() => ({ group: null as object | null, roles: [''] }))
vi.mock('@/core/organisation/GroupService', () => ({ getOwnGroupInfoValue: () => known.group }))
vi.mock('@/core/session/vrkAuthenticationService', () => ({ getUser: () => ({ vrkRoles: known.roles }), answered: Promise.resolve() }))
vi.mock('./UserBoxMenu.vue', () => ({ default: { render: () => null } }))

const requests = { module: 'maintenance', role: 'USER.MNT.MNT_MANAGER', title: { label: 'requests' } } as const
const ownService = { internalMaintenanceService: true }

// For the same maintenance page, the group decides the module's code: only a loaded group without
// its own service gives MFC_CODE, while null keeps MAINTENANCE_CODE. The role is added in the last
// row, where the page has one and the user has two.
it.each<[string, Partial<Page>, object | null, string[], string]>([
  ['its own maintenance', requests, ownService, ['a'], 'MAINTENANCE_CODE requests'],
  ['maintenance for customers alone', requests, {}, ['a'], 'MFC_CODE requests'],
  ['maintenance of a group that is still loading', requests, null, ['a'], 'MAINTENANCE_CODE requests'],
  ['its customers', { module: 'mfc', title: { label: 'customers' } }, ownService, ['a', 'b'], 'MFC_CODE customers'],
  ['the core', { module: 'main', title: { label: 'users' } }, ownService, ['a', 'b'], 'users'],
  ['a page that its user could see in another role', requests, ownService, ['a', 'b'], 'MAINTENANCE_CODE requests MNT_MANAGER_SM'],
])('titles %s', (_, page, group, roles, title) => {
  // Changes the object in place, since the mocks hold on to it, and does so before mounting, so
  // that the first rendering sees the values.
  Object.assign(known, { group, roles })
  currentPage.value = { name: 'x', path: '/x', ...page } as Page
  // `QHeader` has to stand in a Quasar layout, so a stub renders just its slot.
  const bar = mount(NavBar, { global: { plugins: [Quasar], stubs: { QHeader: { template: '<div><slot /></div>' } } } })
  expect(
    bar
      .findAll('h1 .label, h1 .ellipsis-line')
      .map(part => part.text())
      .join(' '),
  ).toBe(title)
})
