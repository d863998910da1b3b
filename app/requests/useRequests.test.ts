/*
 * Runs `useRequests` in an effect scope with fake timers and a mocked `ask`. The tests change the
 * shared `record` or send notices, advance the clock, and then look at the loaded ids or the
 * number of calls.
 */
import type { Request, RequestId } from './records'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import { ServerError } from '@/core/server/server'
import { newNotificationEvent } from '@/notifications/NotificationService'
import { useRequests } from './useRequests'

vi.stubGlobal(
  'Audio',
  class {
    play = () => Promise.resolve()
  },
)

const ask = vi.fn<(id: RequestId) => Promise<Request>>()
/**
 * A shallow ref only notices a new object, so tests replace the whole record instead of changing
 * its `requestIds`.
 */
const record = shallowRef({ id: 1, requestIds: [] as RequestId[] })
let screen = effectScope()
/**
 * Sets the record before the composable starts, so the first load already sees these ids. Running
 * it in `screen` lets `afterEach` stop its watchers.
 */
const show = (...ids: number[]) => {
  record.value = { id: 1, requestIds: ids as unknown as RequestId[] }
  return screen.run(() => useRequests(() => record.value, ask))!
}
const idsOf = (requests: ReturnType<typeof useRequests>) => requests.value?.map(({ id }) => id)

beforeEach(() => {
  vi.useFakeTimers()
  // A stopped scope can't run anything again, so each test needs a new one.
  screen = effectScope()
  ask.mockReset().mockImplementation(id => Promise.resolve({ id } as Request))
})
afterEach(() => {
  screen.stop()
  vi.useRealTimers()
})

it('omits requests that the user may not read, and retries after failures', async () => {
  ask.mockRejectedValueOnce(new ServerError(403, { message: 'Not yours' }))
  const some = show(1, 2)
  await vi.advanceTimersByTimeAsync(0)
  expect(idsOf(some)).toEqual([2])

  // Unlike the 403 above, this failure isn't skipped: the list stays undefined until the retry,
  // which succeeds because the mock rejects only once.
  ask.mockRejectedValueOnce(new ServerError(-1))
  const all = show(3, 4)
  await vi.advanceTimersByTimeAsync(0)
  expect([all.value, all.failed]).toEqual([undefined, true])
  await vi.advanceTimersByTimeAsync(30_000)
  expect(idsOf(all)).toEqual([3, 4])
})

it('reloads when the record changes, and after notices about its requests', async () => {
  const requests = show(1)
  await vi.advanceTimersByTimeAsync(0)
  record.value = { id: 1, requestIds: [1, 2] as unknown as RequestId[] }
  await vi.advanceTimersByTimeAsync(500)
  expect(idsOf(requests)).toEqual([1, 2])

  ask.mockClear()
  for (const requestId of [9, 2])
    newNotificationEvent({ notification_db: { id: 1, type: { code: 'VORKANTA.PRODUCTION.REQUEST_CLOSURE' }, info: { requestId } } })
  await vi.advanceTimersByTimeAsync(500)
  // The notice about 9 is ignored. The one about 2 reloads the whole list, which asks once for 1
  // and once for 2.
  expect(ask).toHaveBeenCalledTimes(2)

  record.value = { id: 2, requestIds: [] }
  await vi.advanceTimersByTimeAsync(0)
  expect(requests.value).toEqual([])
})
