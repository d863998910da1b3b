/*
 * Checks who may add or change notes in the box, how edited notes are marked, and which list the
 * box emits after each change. Permissions, the current user, the confirmation and the note dialog
 * are mocked, so a test sets the role and decides what the dialog returns.
 */
import type { Note } from '../../records'
import { flushPromises, mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it, vi } from 'vitest'
import ActionsMenu from '@/core/views/ActionsMenu.vue'
import PrdNoteBox from './PrdNoteBox.vue'

/**
 * `vi.mock` is moved above the imports, so the variables that its factories use have to be created
 * by `vi.hoisted`.
 */
const { session, open, remove } = vi.hoisted(() => ({ session: { role: '' }, open: vi.fn(), remove: vi.fn() }))
vi.mock('@/core/session/permissions', () => ({ holds: (permission: string) => permission === session.role }))
vi.mock('@/core/session/vrkAuthenticationService', () => ({ getUser: () => ({ vrkId: 'own', vrkRoles: [] }), answered: Promise.resolve() }))
// Acts as if the user had agreed at once: it runs the action and returns true.
vi.mock('@/core/dialogs/confirm', () => ({ confirm: async (_: string, action: () => unknown) => (await action(), true) }))
vi.mock('./editNoteModal', () => ({ add: open, edit: open }))

/**
 * By default a note was last modified when it was inserted, so it counts as unedited; the second
 * of `notes` has 20 instead of 10.
 */
const note = (id: number, vrkId: string, lastModifiedTime = 10) =>
  ({
    id,
    content: `note ${id}`,
    insertTime: 10,
    lastModifiedTime,
    user: { vrkId, firstName: 'elena', surname: 'Zanforlin', imageId: null },
  }) as unknown as Note
const owner = { getNotes: vi.fn(), saveNote: vi.fn(), deleteNote: remove }
const notes = [note(1, 'own'), note(2, 'other', 20)]
const show = (inputs: object = {}) =>
  mount(PrdNoteBox, { props: { notes, owner, ownerName: 'PO-5', ...inputs }, global: { plugins: [Quasar] } })

// Operators get a menu only for their own note, one of the two; supervisors and administrators get
// both. `notAddable` hides just the button, while an archived record allows no changes at all.
it.each([
  ['ROUTE.PRD.PRD_OPERATOR', {}, 1, true],
  ['ROUTE.PRD.PRD_SUPERVISOR', {}, 2, true],
  ['ROUTE.ADMIN', { notAddable: true }, 2, false],
  ['ROUTE.PRD.PRD_MANAGER', { isArchived: true }, 0, false],
])('%s with %o may change %s notes', (role, inputs, menus, mayAdd) => {
  session.role = role
  const box = show(inputs)
  expect(box.findAllComponents(ActionsMenu)).toHaveLength(menus)
  expect(box.text().includes('add_note')).toBe(mayAdd)
})

it('marks edited notes', () => {
  expect(
    show()
      .findAll('article')
      .map(entry => entry.find('[aria-label=last_edit]').exists()),
  ).toEqual([false, true])
  expect(show().get('.avatar').text()).toBe('E')
})

it('appends new notes, replaces edited ones and removes deleted ones', async () => {
  session.role = 'ROUTE.ADMIN'
  const box = show()
  const kept = () => (box.emitted('update:notes')?.at(-1) as [Note[]])[0].map(({ id, content }) => `${String(id)} ${content}`)

  open.mockResolvedValueOnce(note(3, 'own', 1))
  await box.get('.note-box > button').trigger('click')
  await flushPromises()
  expect(open).toHaveBeenLastCalledWith(owner)
  expect(kept()).toEqual(['1 note 1', '2 note 2', '3 note 3'])

  const [edit, drop] = box.getComponent(ActionsMenu).props('actions')
  open.mockResolvedValueOnce({ ...notes[0], content: 'changed' })
  await edit!.run()
  expect(open).toHaveBeenLastCalledWith(owner, notes[0])
  // The test never passes an emitted list back as a prop, so note 3 is still here because the box
  // keeps its own changes.
  expect(kept()).toEqual(['1 changed', '2 note 2', '3 note 3'])

  await drop!.run()
  expect(remove).toHaveBeenLastCalledWith(1)
  expect(kept()).toEqual(['2 note 2', '3 note 3'])
})
