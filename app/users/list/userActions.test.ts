/*
 * Compares the menu of a user, written as one line of labels, for several pages and states of the
 * account. A `|` stands before each action that begins a new section.
 */
import type { User } from '@/core/organisation/records'
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { ownPeople, type People, peopleOfGroup, salesAgents, superAdmins } from '../editor/people'
import { userActions } from './userActions'

/**
 * Vitest moves `vi.mock` to the top, so the object its factory reads has to be hoisted as well.
 */
const viewer = vi.hoisted(() => ({ isSuperAdmin: false }))
vi.mock('@/core/session/authUserUtils', () => ({ isSuperAdmin: () => viewer.isSuperAdmin }))

const active = { accountDeactivated: false, accountLocked: false }
const closed = { accountDeactivated: true, accountLocked: true }

it.each<[menu: string, people: People, account: Partial<User>]>([
  ['edit_user change_password | associate_item show_associated_item | deactivate', ownPeople, active],
  ['edit_user change_password | associate_item show_associated_item | activate unlock', ownPeople, closed],
  ['edit_user change_password | deactivate', peopleOfGroup('g1' as never), active],
  ['edit_user change_password | activate unlock', salesAgents, closed],
  ['edit_user change_password', superAdmins, closed],
])('offers %s', (menu, people, account) => {
  // Set before `.value` is read, because the menu is computed only then. The own people are viewed
  // by an ordinary user, the rest by a super administrator.
  viewer.isSuperAdmin = people !== ownPeople
  const actions = userActions(ref(account as User), people, () => {}).value
  expect(actions.map(({ label, separated }) => (separated ? `| ${label}` : label)).join(' ')).toBe(menu)
})
