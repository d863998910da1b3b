import type { PageResult } from '../records'
import { beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from '../server/server'
import { toasts } from '../toasts/toasts'
import { useList } from './useList'

interface Filter {
  active: boolean | null
  since?: Date
}
const pageOf = (...results: string[]): PageResult<string> => ({
  results,
  paginationInfo: { numResults: 40, numPages: 3, firstResult: 1, lastResult: 15 },
})

const ask = vi.fn<(page: { pag: number }, filter: Filter, view: 'CARD' | 'LIST') => Promise<PageResult<string>>>()
const open = (name?: string) => useList({ name, noFilter: { active: null }, ask, views: ['CARD', 'LIST'] })
const opened = async () => {
  const list = open('users')
  await vi.waitFor(() => expect(list.rows).toEqual(['Ann']))
  return list
}
const stored = () => JSON.parse(sessionStorage.getItem('vorkanta-users-filter')!) as object

beforeEach(() => {
  sessionStorage.clear()
  ask.mockReset().mockResolvedValue(pageOf('Ann'))
})

it('comes back with its filter, search and view, on page 1', async () => {
  const since = new Date(2024, 4, 1)
  const first = open('users')
  await first.find('ann', { active: true, since })
  first.show('LIST')
  await first.load(2)
  expect(stored()).toEqual({ pagination: 2, filterObj: { active: true, since: since.toISOString() }, search: 'ann', viewMode: 'LIST' })

  ask.mockClear()
  const again = open('users')
  expect(ask).toHaveBeenCalledExactlyOnceWith({ pag: 1, lim: 15, search: 'ann' }, { active: true, since }, 'LIST')
  expect(again.view).toBe('LIST')
})

it.each([
  [2, 2],
  ['2', 1],
  [-1, 1],
  [undefined, 1],
])('comes back on its page where that is wanted: after %j on %i', (pagination, page) => {
  sessionStorage.setItem('vorkanta-users-filter', JSON.stringify({ pagination }))
  useList({ name: 'users', keepsPage: true, ask: ({ pag }) => ask({ pag }, { active: null }, 'CARD') })
  expect(ask.mock.calls.map(([{ pag }]) => pag)).toEqual([page])
})

it('keeps nothing without a name', async () => {
  await open().find('ann', { active: true })
  expect(sessionStorage).toHaveLength(0)
})

it.each(['{"filterObj":', '"text"', '{"search":7,"viewMode":"MAP"}'])('starts afresh from a broken entry: %s', entry => {
  sessionStorage.setItem('vorkanta-users-filter', entry)
  const { search, filter, view } = open('users')
  expect([search, filter, view]).toEqual(['', { active: null }, 'CARD'])
})

it.each(['5', '[null]'])('forgets what is no choice of a filter: %s', choice => {
  sessionStorage.setItem('vorkanta-users-filter', `{"filterObj":{"tags":${choice},"active":true}}`)
  expect(
    useList({ name: 'users', noFilter: { tags: [], active: null }, ask: () => ask({ pag: 1 }, { active: null }, 'CARD') }).filter,
  ).toEqual({ tags: [], active: true })
})

it('shows only the answer of the newest load, and keeps the last rows until then', async () => {
  const list = await opened()
  const slow = Promise.withResolvers<PageResult<string>>()
  ask.mockReturnValueOnce(slow.promise).mockResolvedValueOnce(pageOf('Carl'))

  const older = list.load(2)
  expect([list.rows, list.loading]).toEqual([['Ann'], true])
  await list.load(3)
  slow.resolve(pageOf('Ben'))
  await older
  expect([list.rows, list.page, list.loading]).toEqual([['Carl'], 3, false])
})

it.each([
  ['a search', list => list.find('ben', { active: null })],
  ['another filter', list => list.find('', { active: true })],
  ['no filter', list => list.reset()],
  ['a tab', list => list.switchTo('LIST')],
] satisfies [string, (list: ReturnType<typeof open>) => Promise<void>][])(
  'starts empty with %s, and stays so when that fails',
  async (_, change) => {
    const list = await opened()
    ask.mockRejectedValueOnce(new ServerError(500))
    const changed = change(list)
    expect([list.rows, list.paging, list.failed]).toEqual([undefined, undefined, false])
    await changed
    expect([list.rows, list.paging, list.failed, list.loading]).toEqual([undefined, undefined, true, false])
    await list.load()
    expect([list.failed, list.rows]).toEqual([false, ['Ann']])
  },
)

it("stays on its page when another one can't be had", async () => {
  const list = await opened()
  await list.load(2)
  ask.mockRejectedValueOnce(new ServerError(500))
  await list.load(3)
  expect([list.rows, list.page, list.failed, list.loading]).toEqual([['Ann'], 2, false, false])
  expect(stored()).toMatchObject({ pagination: 2 })
})

it.each([500, 409])('asks again only 30 seconds after a page failed, so that its message stays: status %i', async status => {
  vi.useFakeTimers()
  toasts.length = 0
  const list = open()
  await vi.advanceTimersByTimeAsync(0)
  ask.mockRejectedValueOnce(new ServerError(status, { message: 'No' }))
  await list.load(3)
  await vi.advanceTimersByTimeAsync(29_000)
  expect([ask.mock.calls.length, toasts.length]).toEqual([2, 1])
  await vi.advanceTimersByTimeAsync(1000)
  expect(ask.mock.lastCall![0]).toMatchObject({ pag: 1 })
  vi.useRealTimers()
})

it.each([
  [2, 2],
  [0, 1],
])('turns to the last page when its own is no more: %i pages are left', async (numPages, last) => {
  const list = await opened()
  ask.mockClear().mockResolvedValueOnce({ results: [], paginationInfo: { numResults: 0, numPages, firstResult: 0, lastResult: 0 } })
  await list.load(3)
  expect(ask.mock.calls.map(([page]) => page.pag)).toEqual([3, last])
  expect([list.rows, list.page]).toEqual([['Ann'], last])
})

it('grows by further pages, takes no row twice, and comes again as one', async () => {
  const people = [{ id: 1 }, { id: 2 }, { id: 3 }]
  const find = vi.fn(({ pag, lim }: { pag: number; lim: number }) =>
    Promise.resolve({ ...pageOf(), results: lim > 2 ? people : people.slice(pag - 1, pag + 1) }),
  )
  const list = useList({ rowsPerPage: 2, ask: find, growsBy: person => person.id })
  await vi.waitFor(() => expect(list.rows).toEqual(people.slice(0, 2)))
  await list.more!()
  expect(list.rows).toEqual(people)
  await list.load()
  expect(find.mock.lastCall?.[0]).toMatchObject({ pag: 1, lim: 4 })
  expect(list.rows).toEqual(people)
})

it('reloads the rows that were added on top as well, and knows an empty page as the end', async () => {
  const all = Array.from({ length: 7 }, (_, id) => ({ id }))
  const find = vi.fn(({ pag, lim }: { pag: number; lim: number }) => {
    const results = all.slice((pag - 1) * lim, pag * lim)
    const lastResult = results.length && (pag - 1) * lim + results.length
    return Promise.resolve({ results, paginationInfo: { numResults: all.length, numPages: 4, firstResult: 1, lastResult } })
  })
  const list = useList({ rowsPerPage: 2, ask: find, growsBy: row => row.id })
  await vi.waitFor(() => expect(list.rows).toHaveLength(2))
  for (let id = -1; id >= -5; id--) {
    all.unshift({ id })
    list.rows = [{ id }, ...list.rows!]
  }
  await list.load()
  expect(find.mock.lastCall?.[0]).toMatchObject({ pag: 1, lim: 8 })
  expect(list.rows).toEqual(all.slice(0, 8))
  all.length = 8
  await list.more!()
  expect([list.rows!.length, list.paging!.lastResult]).toEqual([8, 8])
})
