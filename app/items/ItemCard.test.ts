/*
 * Checks what follows when an action of an item card's menu is run. The mocked dialogs, editors
 * and toasts and the card's own events all write to one journal, so a case compares the whole
 * sequence with its order. Each case sets what the editor returns, mounts the card, finds the
 * action by its label and waits for it to end.
 */
import type { Item } from './records'
import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it, vi } from 'vitest'
import ActionsMenu from '@/core/views/ActionsMenu.vue'
import ItemCard from './ItemCard.vue'

/** Shown messages and dialogs, and the mocked result of the editor. */
const { told, state } = vi.hoisted(() => {
  const state = { journal: [] as string[], saved: undefined as object | undefined }
  // Leaves out missing parts, so told('editor', 12, null, undefined) adds 'editor | 12'.
  return { state, told: (...parts: unknown[]) => state.journal.push(parts.filter(Boolean).join(' | ')) }
})
vi.mock('@/core/session/permissions', () => ({ holds: () => true }))
vi.mock('@/core/organisation/GroupService', async original => ({
  ...(await original<object>()),
  // The user's own group. For an item owned by another one, such as C7 below, the dialogs are
  // expected to receive that group's id.
  getOwnGroupInfo: () => Promise.resolve({ id: 1, vrkId: 'own' }),
}))
vi.mock('@/core/toasts/toasts', () => ({ showToast: (_: string, text: string) => told(text) }))
// Counts as confirmed, because told returns the new length of the journal, which is at least 1.
// The warning is noted after the question if there is one.
vi.mock('@/core/dialogs/confirm', () => ({ confirm: (question: string, _: unknown, { warn }: { warn?: string }) => told(question, warn) }))
// Gives undefined, as if the dialog had been dismissed. The new part exists by then, so a change
// is still expected.
vi.mock('./associateUserModal', () => ({ edit: (id: number, customerId?: string) => void told('users', id, customerId) }))
vi.mock('./itemModal', () => ({
  edit(item: Item | null, parentId: number | null, customerId?: string) {
    told('editor', item?.id, parentId && `beneath ${parentId}`, customerId)
    return state.saved
  },
}))

/**
 * Has no list of children, so deleting it is expected to warn about possible parts. An empty list,
 * as in one of the cases, leaves the warning out.
 */
const press = { id: 12, name: 'Press', type: 'GENERIC', deletable: true, ownerGroup: { id: 1, vrkId: 'own' } } as unknown as Item
const saved = { ...press, id: 13 } as Item
const ofCustomer = { ownerGroup: { id: 7, vrkId: 'C7' } } as Item

it.each<[what: string, action: string, item: Partial<Item>, saved: Item | undefined, follows: string[]]>([
  ['an edited item', 'edit_item', {}, saved, ['editor | 12', 'changed']],
  ['an edited item of a customer', 'edit_item', ofCustomer, saved, ['editor | 12 | C7', 'changed']],
  ['a dismissed editor', 'edit_item', {}, undefined, ['editor | 12']],
  ['a new part, whose users are put off', 'add_sub_item', ofCustomer, saved, ['editor | beneath 12 | C7', 'users | 13 | C7', 'changed']],
  ['no new part after all', 'add_sub_item', {}, undefined, ['editor | beneath 12']],
  ['a deleted item without parts', 'delete_item', { children: [] }, undefined, ['delete_item_question', 'deleted']],
  ['a deleted item that may have parts', 'delete_item', {}, undefined, ['delete_item_question | item_children_warning', 'deleted']],
  ['an item in use', 'delete_item', { deletable: false }, undefined, ['item_not_deletable']],
])('%s', async (_, action, changes, saved, follows) => {
  // Starts a new journal for each case. This works because told looks up the journal at each call
  // instead of keeping the array.
  Object.assign(state, { journal: [], saved })
  const card = mount(ItemCard, {
    props: { item: { ...press, ...changes }, onChangeEvent: () => told('changed'), onDeleteEvent: () => told('deleted') },
    global: { plugins: [Quasar] },
  })
  await card
    .getComponent(ActionsMenu)
    .props('actions')
    .find(({ label }) => label === action)!
    .run()
  expect(state.journal).toEqual(follows)
})
