/*
 * Plays through the choice of users by name or by tag, with the users service mocked. `open`
 * mounts the view and feeds each update of `selectedUsers` back as a prop, as a parent would, so
 * that later presses build on earlier ones. Messages are read from the shared `toasts` list.
 */
import type { ItemId } from '@/core/ids'
import type { SelectedUser } from './selectedUsers'
import { flushPromises, mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { beforeEach, expect, it, vi } from 'vitest'
import { getPrdOperators, searchCategories } from '@/core/organisation/UsersService'
import { toasts } from '@/core/toasts/toasts'
import UserSelectorView from './UserSelectorView.vue'

vi.mock('@/core/organisation/UsersService')

const users = ['Marco', 'Elena'].map((firstName, id) => ({ id, vrkId: id, firstName, surname: 'Rossi' }))
const tags = ['Turning', 'Assembly', 'Office'].map((description, id) => ({ id: id + 1, description }))
/**
 * Tag 1 holds only Marco, tag 2 both users and tag 3 nobody, which gives the cases of a known
 * user, a partly new group and an empty one.
 */
const withTag: Record<number, typeof users> = { 1: users.slice(0, 1), 2: users, 3: [] }
const lines = (...ids: number[]) => ids as unknown as ItemId[]

beforeEach(() => {
  // The list is shared by the whole module, so it is emptied in place, or messages of one test
  // would show up in the next.
  toasts.length = 0
  vi.clearAllMocks()
  vi.mocked(getPrdOperators).mockImplementation((_page, _items, tag) =>
    Promise.resolve({ results: tag ? withTag[Number(tag)] : users } as never),
  )
  vi.mocked(searchCategories).mockResolvedValue({ results: tags } as never)
})

async function open() {
  const view = mount(UserSelectorView, {
    props: {
      'itemsIdList': lines(4),
      'selectedUsers': [] as SelectedUser[],
      'onUpdate:selectedUsers': (selectedUsers: SelectedUser[]) => void view.setProps({ selectedUsers }),
    },
    global: { plugins: [Quasar] },
  })
  await flushPromises()
  const press = async (text: string) => {
    // Compares only the start of the text, so an entry is found by first name though more text
    // follows. A text that matches nothing makes the test fail here.
    await view
      .findAll('button, .q-item')
      .find(button => button.text().startsWith(text))!
      .trigger('click')
    await flushPromises()
  }
  return { view, press, chosen: () => view.props('selectedUsers').map(({ user }) => user.firstName) }
}

it.each<[presses: string[], chosen: string[], toast: string | undefined]>([
  [['Marco'], ['Marco'], undefined],
  [['Marco', 'Marco'], ['Marco'], 'user_already_associated'],
  [['Marco', 'tags', 'Turning'], ['Marco'], 'user_already_associated'],
  [['Marco', 'tags', 'Assembly'], ['Marco', 'Elena'], undefined],
  [['tags', 'Assembly', 'Assembly'], ['Marco', 'Elena'], 'users_already_associated'],
  [['tags', 'Office'], [], 'no_users_for_tag'],
])('%j chooses %j', async (presses, expected, toast) => {
  const { press, chosen } = await open()
  for (const text of presses) await press(text)
  expect(chosen()).toEqual(expected)
  // Without an expected toast this is `[[]].flat()`, an empty list, so those rows also demand that
  // no message appeared.
  expect(toasts.map(({ text }) => text)).toEqual([toast ?? []].flat())
})

it('searches again when the items change, and keeps the selected users', async () => {
  const { view, press, chosen } = await open()
  await press('Marco')
  await view.setProps({ itemsIdList: lines(4) })
  expect(chosen()).toEqual(['Marco'])

  // Forgets the searches made so far, so that the counts below belong to the change from item 4 to
  // items 4 and 5 alone.
  vi.clearAllMocks()
  await view.setProps({ itemsIdList: lines(4, 5) })
  expect(chosen()).toEqual(['Marco'])
  expect(getPrdOperators).toHaveBeenCalledExactlyOnceWith({ pag: 1, lim: 10, search: '' }, [4, 5])
  expect(searchCategories).toHaveBeenCalledOnce()
})
