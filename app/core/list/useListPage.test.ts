/*
 * Tests `useListPage` against a mocked `ask` and the real session storage entry. Opening a list
 * loads it at once, so answers and stored entries have to be in place before `open()` is called.
 */
import type { PageResult } from '../records'
import { beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from '../server/server'
import { useListPage } from './useListPage'

interface Filter { active: boolean | null }
const pageOf = (...results: string[]): PageResult<string> =>
  ({ results, paginationInfo: { numResults: 40, numPages: 3, firstResult: 1, lastResult: 15 } })

const ask = vi.fn<(page: object, filter: Filter, view: 'CARD' | 'LIST') => Promise<PageResult<string>>>()
const open = () => useListPage({ name: 'users', noFilter: { active: null }, ask, views: ['CARD', 'LIST'] })

beforeEach(() => {
  sessionStorage.clear()
  // Drops the calls and queued answers of the previous test. Tests that queue nothing get this
  // page for every load.
  ask.mockReset().mockResolvedValue(pageOf('Ann'))
})

it('comes back with its filter, search and view, on page 1', async () => {
  const first = open()
  await first.find('ann', { active: true })
  first.show('LIST')
  await first.load(2)
  expect(JSON.parse(sessionStorage.getItem('vorkanta-users-filter')!))
    .toEqual({ pagination: 2, filterObj: { active: true }, search: 'ann', viewMode: 'LIST' })

  // Forgets the loads of the first list, so that the one call expected below is the load made on
  // opening. Page 2 was stored, but the page number isn't read back.
  ask.mockClear()
  const again = open()
  expect(ask).toHaveBeenCalledExactlyOnceWith({ pag: 1, lim: 15, search: 'ann' }, { active: true }, 'LIST')
  expect(again.view).toBe('LIST')
})

// The entries are cut-off JSON, JSON that isn't a record, and a record whose fields are unusable:
// 7 is no string, and `MAP` is not among the views.
it.each(['{"filterObj":', '"text"', '{"search":7,"viewMode":"MAP"}'])('starts afresh from a broken entry: %s', (entry) => {
  sessionStorage.setItem('vorkanta-users-filter', entry)
  const { search, filter, view } = open()
  expect([search, filter, view]).toEqual(['', { active: null }, 'CARD'])
})

it('shows only the answer of the newest load, and keeps the last rows until then', async () => {
  const list = open()
  await vi.waitFor(() => expect(list.rows).toEqual(['Ann']))
  const slow = Promise.withResolvers<PageResult<string>>()
  // Queued answers are used in order of the calls: page 2 gets the pending promise, page 3 gets
  // Carl.
  ask.mockReturnValueOnce(slow.promise).mockResolvedValueOnce(pageOf('Carl'))

  const older = list.load(2)
  expect([list.rows, list.loading]).toEqual([['Ann'], true])
  await list.load(3)
  // Page 2 is answered after page 3, and its rows must not replace Carl.
  slow.resolve(pageOf('Ben'))
  await older
  expect([list.rows, list.page, list.loading]).toEqual([['Carl'], 3, false])
})

it('says that a load has failed, and can try again', async () => {
  // Only the first load fails; the second one falls back to the usual answer.
  ask.mockRejectedValueOnce(new ServerError(500))
  const list = open()
  await vi.waitFor(() => expect(list.failed).toBe(true))
  expect(list.loading).toBe(false)
  await list.load()
  expect([list.failed, list.rows]).toEqual([false, ['Ann']])
})
