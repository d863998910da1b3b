/*
 * Checks the requests that ItemsService makes, by replacing the browser's fetch and looking at the
 * last call. A case consists of a call, the expected request written as method, path and query,
 * and the expected body if there is one. No server is needed, since the mock answers with an empty
 * result.
 */
import type { GroupVrkId, ItemId } from '@/core/ids'
import { afterEach, expect, test, vi } from 'vitest'
import * as ItemsService from './ItemsService'

/**
 * Creates a new response for each call, because the body of a response can be read only once.
 */
const ask = vi.spyOn(window, 'fetch').mockImplementation(() => Promise.resolve(Response.json({ results: [], paginationInfo: {} })))
afterEach(() => ask.mockClear())

const id = 12 as ItemId

test.each<[string, () => Promise<unknown>, string, unknown?]>([
  [
    'top items of all modules',
    () => ItemsService.getRootItems({ pag: 1, lim: 10 }, { moduleCode: 'NONE' }),
    'GET items?rootOnly=true&pag=1&lim=10',
  ],
  [
    'top items of a customer',
    () => ItemsService.getRootItems({}, { groupId: 'C7' as GroupVrkId, shortInfo: true, moduleCode: 'MNT' }, 'USER.MNT.MNT_MANAGER'),
    'GET items?rootOnly=true&groupId=C7&shortInfo=true&moduleCode=MNT&roleCode=USER.MNT.MNT_MANAGER',
  ],
  [
    'a search',
    () => ItemsService.getAllItems({ pag: 2, lim: 10, search: '' }, { type: ['LINE', 'BUSINESS_UNIT'] }),
    'GET items?type=LINE&type=BUSINESS_UNIT&pag=2&lim=10&rootOnly=false',
  ],
  ['all children', () => ItemsService.getChildrenById(id), 'GET items?parentId=12'],
  ['a new item', () => ItemsService.saveItem({ name: 'Press' }), 'POST items', { name: 'Press' }],
  ['a changed item', () => ItemsService.saveItem({ id, name: 'Press' }), 'PUT items/12', { id, name: 'Press' }],
  ['a copy at the top', () => ItemsService.cloneItem(id, null), 'POST items/12/clone', { destination: null }],
])('%s', async (_, call, expected, body) => {
  await call()
  const [address, { method, body: sent } = {}] = ask.mock.lastCall!
  // Removes the common start of the address, so that the cases only name the part that differs.
  const [path, query] = (address as string).replace('/vorkanta-core/v1/', '').split('?')
  const [wantedPath, wantedQuery] = expected.split('?')
  expect(`${method} ${path}`).toBe(wantedPath)
  // Sorted, because the order of the parameters doesn't matter. Repeated ones such as type are
  // still compared one by one, and an empty search must not appear at all.
  expect(query?.split('&').sort()).toEqual(wantedQuery?.split('&').sort())
  // Without a body, both sides are undefined, so this also checks that the reading requests send
  // none.
  expect(sent && JSON.parse(sent as string)).toEqual(body)
})
