import type { Item } from '../records'
import { afterEach, expect, test, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import { ServerError } from '@/core/server/server'
import { countWrite } from '@/core/server/upToDate'
import { type TreeRules, useTree } from './useTree'

const itemOf = (id: string) => ({ id, name: id, leaf: id.length > 3 }) as unknown as Item

const scope = effectScope()
afterEach(() => vi.restoreAllMocks())

/** A root item `a` whose children are loaded in pages of ten. */
function treeOf(names: string[], rules: Partial<TreeRules> = {}) {
  const stored = [...names]
  const items = shallowRef([itemOf('a')])
  const load = vi.fn((_: Item, page: number) =>
    Promise.resolve({
      results: stored.slice(10 * (page - 1), 10 * page).map(itemOf),
      paginationInfo: { numResults: stored.length, numPages: 0, firstResult: 0, lastResult: 0 },
    }),
  )
  const tree = scope.run(() => useTree({ items: () => items.value, load, pageSize: 10, ...rules }))!
  const [root] = tree.roots.value
  const held = () => root!.children?.map(child => String(child.item.id))
  const hasMore = () => tree.rows.value.at(-1)!.isMore === true
  return { tree, items, stored, load, root: root!, held, hasMore }
}
const parts = (count: number) => Array.from({ length: count }, (_, index) => `part ${index + 1}`)

test('children come page by page', async () => {
  const { tree, root, held, hasMore } = treeOf(parts(25))
  await tree.open(root)
  expect([held()?.length, hasMore()]).toEqual([10, true])
  await tree.loadMore(root)
  await tree.loadMore(root)
  expect(held()).toEqual(parts(25))
  expect(hasMore()).toBe(false)
})

test('a deletion skips no child, and only the last one makes a leaf', async () => {
  const { tree, root, stored, held, hasMore } = treeOf(parts(12))
  await tree.open(root)
  while (stored.length) {
    stored.shift()
    await tree.dropChild(root, root.children![0]!)
    expect(held()).toEqual(stored.slice(0, 10))
    expect(tree.rows.value[0]!.isOpen).toBe(stored.length ? true : undefined)
    expect(hasMore()).toBe(stored.length > 10)
  }
})

test('nothing disappears when the rest is loaded after a failed reload', async () => {
  const { tree, root, stored, load, held } = treeOf(parts(35))
  await tree.open(root)
  await tree.loadMore(root)
  stored.shift()
  load.mockRejectedValueOnce(new ServerError(-1))
  await tree.dropChild(root, root.children![0]!)
  expect(held()).toEqual(stored.slice(0, 19))
  await tree.loadMore(root)
  expect(held()).toEqual(stored.slice(0, 30))
  await tree.loadMore(root)
  expect(held()).toEqual(stored)
})

test('after a lost request the branch can be opened again', async () => {
  const { tree, root, load, held } = treeOf(parts(3))
  load.mockRejectedValueOnce(new ServerError(-1))
  await tree.open(root)
  expect(tree.rows.value).toMatchObject([{ isOpen: false, node: { isLoading: false } }])
  await tree.open(root)
  expect(held()).toEqual(parts(3))
})

test('a list that grows or is loaded again keeps what is open, and brings it up to date', async () => {
  const { tree, items, stored, load, root } = treeOf(parts(2))
  const keys = () => tree.rows.value.map(row => row.key)
  await tree.open(root)
  items.value = [...items.value, itemOf('b')]
  await Promise.resolve()
  expect(keys()).toEqual(['a', 'part 1', 'part 2', 'b'])
  expect(load).toHaveBeenCalledOnce()

  stored.splice(0, 1, 'part 3')
  items.value = [itemOf('c'), itemOf('a')]
  await Promise.resolve()
  expect(keys()).toEqual(['c', 'a', 'part 1', 'part 2'])
  await vi.waitFor(() => expect(keys()).toEqual(['c', 'a', 'part 3', 'part 2']))
  expect(tree.roots.value[1]).toBe(root)
})

test('what was asked for before a change never undoes it', async () => {
  const { tree, items, stored, load, root, held } = treeOf(parts(25))
  await tree.open(root)
  const late = Promise.withResolvers<Awaited<ReturnType<typeof load>>>()
  load.mockReturnValueOnce(late.promise)
  items.value = [itemOf('a')]
  await Promise.resolve()
  const before = await load(itemOf('a'), 1)

  stored.shift()
  countWrite()
  await tree.dropChild(root, root.children![0]!)
  await tree.loadMore(root)
  late.resolve(before)
  await new Promise(resolve => setTimeout(resolve))
  expect(held()).toEqual(stored.slice(0, 20))
})

test('a tree that opens by itself asks for few branches at a time, and stops with its screen', async () => {
  const own = effectScope()
  const answers: (() => void)[] = []
  const ask = vi.fn(() => new Promise<never>((_, refuse) => answers.push(() => refuse(new ServerError(-1)))))
  own.run(() => useTree({ items: () => parts(20).map((_, index) => itemOf(`b${index}`)), load: ask, startsOpen: () => true }))
  await Promise.resolve()
  expect(ask).toHaveBeenCalledTimes(6)
  answers[0]!()
  await vi.waitFor(() => expect(ask).toHaveBeenCalledTimes(7))
  own.stop()
  answers[1]!()
  await new Promise(resolve => setTimeout(resolve))
  expect(ask).toHaveBeenCalledTimes(7)
})
