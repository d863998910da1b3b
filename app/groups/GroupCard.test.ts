/*
 * Checks which contract notice a group's card shows. Each case mounts the card with one permission
 * and one group, and compares the text of the alert, or its absence. The supplier's acceptance
 * counts where the group has a supplier, otherwise the group's own, and an administrator sees no
 * notice here.
 */
import type { Group } from '@/core/organisation/records'
import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it, vi } from 'vitest'
import GroupCard from './GroupCard.vue'

/**
 * The mock reads this at each call, so a case can change it just before mounting.
 */
let permission = 'USER'
vi.mock('@/core/session/permissions', () => ({ holds: (asked: string) => asked === permission }))

const accepted = { contract: { latestVersion: true } }
const own = 'admin_must_accept_contract_des'
const suppliers = 'supplier_admin_must_accept_contract_des'

it.each<[who: string, permission: string, group: object, notice: string | undefined]>([
  ['a user of a group that has accepted', 'USER', accepted, undefined],
  ['a user of a group that has not', 'USER', { contract: { latestVersion: false } }, own],
  ['a user of a new group', 'USER', {}, own],
  ['a user of a customer whose supplier has accepted', 'USER', { supplier: { name: 'Valdorsa', ...accepted } }, undefined],
  ['a user of a customer whose supplier has not', 'USER', { ...accepted, supplier: { name: 'Valdorsa' } }, suppliers],
  ['an administrator', 'ADMIN', {}, undefined],
])('shows the right notice to %s', (_, held, group, notice) => {
  permission = held
  const card = mount(GroupCard, { props: { group: { name: 'Rovo', ...group } as Group }, global: { plugins: [Quasar] } })
  const alert = card.find('[role=alert]')
  // Without an expected notice, the right side stays undefined. Otherwise it is the title's key
  // directly followed by the description's, since the card is expected to show keys instead of
  // translations.
  expect(alert.exists() ? alert.text() : undefined).toBe(notice && `admin_must_accept_contract${notice}`)
  expect(card.text().includes('Valdorsa')).toBe('supplier' in group)
})
