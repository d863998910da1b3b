import { EventEmitter } from 'node:events'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from '@/core/server/server'
import { refreshAll } from '@/core/server/upToDate'
import { start } from './MqttService'
import { catchUp, newNotificationEvent } from './NotificationService'
import { getTopics } from './TopicsService'

const broker = vi.hoisted(() => ({ connect: vi.fn() }))
vi.mock('mqtt', () => broker)
vi.mock('./TopicsService')
vi.mock('./NotificationService')
vi.mock('@/core/server/upToDate')

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('retries until it has an account, then subscribes only to readable topics', async () => {
  const client = Object.assign(new EventEmitter(), { subscribe: vi.fn<(topics: string[], done: () => void) => void>() })
  broker.connect.mockReturnValue(client)
  const asked = vi.mocked(getTopics)
  for (let failures = 0; failures < 3; failures++) asked.mockRejectedValueOnce(new ServerError(503))
  asked.mockResolvedValue({
    username: 'u1',
    password: 'secret',
    topics: [
      { url: 'own', read: true },
      { url: 'outbox', read: false },
    ],
  })

  const started = start()
  await vi.advanceTimersByTimeAsync(89_999)
  expect([asked.mock.calls.length, broker.connect.mock.calls.length]).toEqual([3, 0])
  await vi.advanceTimersByTimeAsync(1)
  await started
  expect(asked).toHaveBeenCalledTimes(4)
  expect(broker.connect.mock.lastCall?.[1]).toMatchObject({ username: 'u1', password: 'secret' })

  // Notices sent before the subscription is confirmed are missed.
  const connect = () => {
    client.emit('connect')
    client.subscribe.mock.lastCall![1]()
  }
  connect()
  await vi.advanceTimersByTimeAsync(5000)
  const refreshed = () => [catchUp, refreshAll].map(each => vi.mocked(each).mock.calls.length)
  expect([client.subscribe.mock.lastCall![0], refreshed()]).toEqual([['own'], [1, 0]])
  connect()
  await vi.advanceTimersByTimeAsync(5000)
  expect(refreshed()).toEqual([1, 1])

  for (const body of ['{', '{}', '{"data":{"notification_db":"{}"}}']) client.emit('message', 'own', Buffer.from(body))
  await Promise.resolve()
  expect(vi.mocked(newNotificationEvent).mock.calls).toEqual([[{ notification_db: '{}' }]])
})
