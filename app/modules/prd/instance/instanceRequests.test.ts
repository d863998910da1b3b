import type { RequestId } from '@/requests/records'
import type { ProductionInstance } from '../records'
import { flushPromises } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import { newNotificationEvent } from '@/notifications/NotificationService'
import { PrdRequestsService } from '../PrdRequestsService'
import { useInstanceRequests } from './instanceRequests'

vi.stubGlobal(
  'Audio',
  class {
    play = () => Promise.resolve()
  },
)
const ask = vi
  .spyOn(PrdRequestsService, 'getRequestById')
  .mockImplementation(id => Promise.resolve({ id, currentStatus: 'PENDING' } as never))

let scope = effectScope()
afterEach(() => {
  scope.stop()
  scope = effectScope()
  vi.clearAllMocks()
})

function show(endTime: number | null = null) {
  const production = shallowRef({ line: { id: 7 }, endTime, requestIds: [1], currentRequestId: null } as unknown as ProductionInstance)
  const save = vi.fn((changes: Partial<ProductionInstance>) => (production.value = { ...production.value, ...changes }))
  return { production, save, ...scope.run(() => useInstanceRequests(production, save))! }
}
const notify = (event: string, itemId: number, requestId = 2) =>
  newNotificationEvent({ notification_db: { id: 1, type: { code: `VORKANTA.PRODUCTION.${event}` }, info: { itemId, requestId } } })

it('takes up a request of the line once, however often it hears of it', async () => {
  const { production, opened, current } = show()
  notify('REQUEST_OPENING', 7)
  opened(2 as unknown as RequestId)
  expect(production.value).toMatchObject({ requestIds: [1, 2], currentRequestId: 2 })
  await flushPromises()
  expect(current.value?.id).toBe(2)

  ask.mockClear()
  notify('REQUEST_ACCEPTANCE', 7)
  expect(ask).toHaveBeenCalledTimes(2)
  notify('REQUEST_CLOSURE', 7)
  expect(production.value.currentRequestId).toBeNull()
})

it('leaves alone what is asked for on other lines, or on its own after its end', async () => {
  const [running, ended] = [show(), show(5)]
  await flushPromises()
  notify('REQUEST_OPENING', 8)
  expect(running.save).not.toHaveBeenCalled()
  notify('REQUEST_OPENING', 7)
  expect([running.save.mock.calls.length, ended.save.mock.calls.length]).toEqual([1, 0])
})
