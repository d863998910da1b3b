/*
 * Mounts the filter tree with mocked services and checks how selection and search cope with items
 * that arrive late. The roots are the same for all tests: a hall that can have children, and a
 * leaf. Each test decides what is below the hall and, where it matters, when the answer comes, so
 * that the states before and after can be compared.
 */
import type { ItemType } from '@/core/constants'
import type { ItemId } from '@/core/ids'
import type { Item } from '../records'
import { flushPromises, mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, test, vi } from 'vitest'
import * as GroupService from '@/core/organisation/GroupService'
import * as ItemsService from '../ItemsService'
import ItemFilterTree from './ItemFilterTree.vue'

const itemOf = (id: number, type: ItemType, leaf = false) => ({ id, name: `Item ${id}`, type, leaf }) as unknown as Item
const answerWith = (...results: Item[]) => ({
  results,
  paginationInfo: { numResults: results.length, numPages: 1, firstResult: 1, lastResult: 1 },
})

const hall = itemOf(1, 'BUSINESS_UNIT')
const line = itemOf(2, 'LINE', true)
vi.spyOn(GroupService, 'getOwnGroupInfo').mockResolvedValue({ vrkId: 'own' } as never)
vi.spyOn(ItemsService, 'getRootItems').mockResolvedValue(answerWith(hall, itemOf(3, 'BUSINESS_UNIT', true)))
/**
 * Each test sets the answer before mounting, because the tree asks for children without any click.
 */
const children = vi.spyOn(ItemsService, 'getChildrenById')

/** Mounts the tree in a component that stores the selection. */
function show(props: Omit<InstanceType<typeof ItemFilterTree>['$props'], 'itemsList'>, selected: Item[] = []) {
  // The new selection is passed back as a prop, as a parent with `v-model` would do. The handler
  // uses `tree`, so it works only for updates emitted after `mount` has returned.
  const tree = mount(ItemFilterTree, {
    props: { ...props, 'itemsList': selected, 'onUpdate:itemsList': itemsList => void tree.setProps({ itemsList }) },
    global: { plugins: [Quasar] },
  })
  return { tree, selected: () => tree.props('itemsList')?.map(item => item.id) }
}

test('a destination under which a line turns up is let go', async () => {
  // Resolved by hand further down, so that the hall is first judged without knowing its children.
  const late = Promise.withResolvers<ReturnType<typeof answerWith>>()
  children.mockReturnValueOnce(late.promise)
  const { tree, selected } = show({ module: 'CORE', externalItemType: 'LINE' }, [hall])
  await flushPromises()
  expect(selected()).toEqual([1])
  late.resolve(answerWith(line))
  await flushPromises()
  // The line disables the hall as a destination for another line, so it drops out of the
  // selection.
  expect(selected()).toEqual([])
  // Only this removal counts as a change; mounting with a selection emits none.
  expect(tree.emitted('change')).toHaveLength(1)
})

test('the items of a customer are selected as they come', async () => {
  // Other ids get an empty answer, so that loading comes to an end.
  children.mockImplementation((id: ItemId) => Promise.resolve(answerWith(...(id === hall.id ? [line] : []))))
  const { tree, selected } = show({ module: 'MNT', customerId: 'C7' as never, preselectCustomerItems: true })
  await flushPromises()
  expect(selected()).toEqual([1, 3, 2])
  expect(tree.get('button').text()).toMatch(/^3 /)
})

test('nothing is found only once everything is here', async () => {
  const late = Promise.withResolvers<ReturnType<typeof answerWith>>()
  children.mockReturnValueOnce(late.promise)
  const { tree } = show({ module: 'CORE' })
  await flushPromises()
  await tree.get('input').setValue('Press')
  // No name contains "Press", but while the hall's children are pending, a status is shown; the
  // verdict comes after the answer.
  expect(tree.find('[role=status]').exists()).toBe(true)
  late.resolve(answerWith(line))
  await flushPromises()
  expect(tree.text()).toContain('no_element')
})
