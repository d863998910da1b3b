/*
 * Runs `useNoticeList` against a stubbed server and checks which ids its rows hold and whether it
 * offers more. The server is the array `onServer`, which `fetch` cuts into pages; `arrive` changes
 * it first and then announces the notice, so a reload caused by the event finds it. The list lives
 * in an effect scope that is stopped after each test, which also clears its timer for marking.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import { newNotificationEvent } from './NotificationService'
import { useNoticeList } from './useNoticeList'

vi.stubGlobal(
  'Audio',
  class {
    play = () => Promise.resolve()
  },
)

/** Ids, from newest to oldest. */
let onServer: number[] = []
/**
 * Not reset between tests, so a test that sets it must clear it again.
 */
let isDown = false
const view = (id: number) => ({
  id,
  type: { code: 'VORKANTA.REACT.TEL_TRIGGER_ACTIVATION' },
  info: {},
  roles: [],
  read: true,
  lastUpdateTimestamp: 0,
})

vi.stubGlobal('fetch', (address: string) => {
  if (isDown) return Promise.resolve(Response.json({}, { status: 503 }))
  const { pathname, searchParams } = new URL(address, 'http://platform')
  if (!pathname.endsWith('/notifications')) return Promise.resolve(Response.json({ unreadNotificationsNumber: 0 }))
  // Pages count from 1 and hold 10 entries, like `pageSize` of the list. With 23 ids, page 3
  // starts at index 20 and its `lastResult` is 23.
  const start = (Number(searchParams.get('pag')) - 1) * 10
  const results = onServer.slice(start, start + 10).map(view)
  return Promise.resolve(Response.json({ results, paginationInfo: { numResults: onServer.length, lastResult: start + results.length } }))
})

function arrive(id: number) {
  onServer = [id, ...onServer.filter(other => other !== id)]
  newNotificationEvent({ notification_db: view(id) })
}

const upTo = (count: number) => Array.from({ length: count }, (_, index) => count - index)

let screen: EffectScope
beforeEach(() => {
  screen = effectScope()
})
afterEach(() => screen.stop())

async function openWith(count: number) {
  onServer = upTo(count)
  const { list, hasMore } = screen.run(useNoticeList)!
  await vi.waitFor(() => expect(list.loading).toBe(false))
  return { list, hasMore, more: list.more!, ids: () => list.rows!.map(({ id }) => id) }
}

it('adds page after page', async () => {
  const { more, hasMore, ids } = await openWith(23)
  expect([ids().length, hasMore.value]).toEqual([10, true])
  await more()
  expect([ids().length, hasMore.value]).toEqual([20, true])
  await more()
  expect([ids(), hasMore.value]).toEqual([upTo(23), false])
})

it('continues with the page that could not be loaded', async () => {
  const { more, hasMore, ids } = await openWith(12)
  isDown = true
  await more()
  expect([ids().length, hasMore.value]).toEqual([10, true])
  isDown = false
  await more()
  expect([ids(), hasMore.value]).toEqual([upTo(12), false])
})

// With 10 rows, 99 pushes out id 1; the paging still says 10 of 10, so only `outdated` keeps
// `hasMore` true. 7 rows become 8 without a drop. Moving id 4 leaves 9 others, so nothing is
// dropped either.
it.each([
  ['lets go of the last one of a full page', 10, 99, [99, ...upTo(10).slice(0, 9)], true],
  ['grows while the page is not full', 7, 99, [99, ...upTo(7)], false],
  ['moves a listed one up', 10, 4, [4, 10, 9, 8, 7, 6, 5, 3, 2, 1], false],
])('%s when a notice arrives', async (_, count, id, listed, isMore) => {
  const { hasMore, more, ids } = await openWith(count)
  arrive(id)
  expect([ids(), hasMore.value]).toEqual([listed, isMore])
  await more()
  expect([ids(), hasMore.value]).toEqual([[id, ...upTo(count).filter(other => other !== id)], false])
})

it('has no duplicates when notices arrive while a page is loading', async () => {
  const { more, ids } = await openWith(25)
  arrive(26)
  const loading = more()
  arrive(27)
  await loading
  await more()
  // 27 came during loading, so it only caused a refresh, which hasn't brought it yet. It shifts
  // the server's pages by one: page 3 now starts with 7, which must not be listed twice.
  expect(ids()).toEqual(upTo(26))
})

it('has a notice that arrives while the list is loading', async () => {
  vi.useFakeTimers()
  onServer = upTo(3)
  const { list } = screen.run(useNoticeList)!
  // The answer that is under way lacks it.
  const late = onServer
  arrive(4)
  // Takes 4 back from the server, so that only the later refresh can bring it.
  onServer = late
  await vi.advanceTimersByTimeAsync(0)
  onServer = upTo(4)
  await vi.advanceTimersByTimeAsync(1000)
  expect(list.rows!.map(({ id }) => id)).toEqual(upTo(4))
  vi.useRealTimers()
})

it('reloads once to mark many notices as read', async () => {
  const { ids } = await openWith(10)
  vi.useFakeTimers()
  const asked = vi.spyOn(globalThis, 'fetch')
  // The first arrival starts the timer and the others join it. After 300 ms, 200 ids are more than
  // a page, so one reload replaces 200 single requests.
  for (let id = 11; id <= 210; id++) arrive(id)
  await vi.advanceTimersByTimeAsync(1000)
  expect(ids()).toEqual(upTo(210).slice(0, 10))
  expect(asked.mock.calls.filter(([address]) => (address as string).includes('notifications?'))).toHaveLength(1)
  expect(asked.mock.calls.length).toBeLessThan(5)
  vi.useRealTimers()
})
