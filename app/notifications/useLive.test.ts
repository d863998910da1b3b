import type { Notification } from './records'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { catchUp, newNotificationEvent } from './NotificationService'
import { useLive } from './useLive'

vi.stubGlobal(
  'Audio',
  class {
    play = () => Promise.resolve()
  },
)

interface Line {
  speed: number
  isRunning: boolean
}
vi.stubGlobal('fetch', () => Promise.resolve(Response.json({ unreadNotificationsNumber: 0 })))
const ask = vi.fn<() => Promise<Line>>()
const concerns = ({ info }: Notification) => info.lineId === 7
let screen = effectScope()
const open = () => screen.run(() => useLive(ask, concerns, { ends: line => !line.isRunning }))!
const notify = (lineId: number) =>
  newNotificationEvent({ notification_db: { id: 1, type: { code: 'VORKANTA.PRODUCTION.X' }, info: { lineId } } })

beforeEach(() => {
  vi.useFakeTimers()
  screen = effectScope()
  ask.mockReset().mockImplementation(() => Promise.resolve({ speed: ask.mock.calls.length, isRunning: true }))
})
afterEach(() => {
  screen.stop()
  expect(vi.getTimerCount()).toBe(0)
  vi.useRealTimers()
})

it('reloads after notices, after the first connection to the broker, and every 30 seconds', async () => {
  const line = open()
  await vi.advanceTimersByTimeAsync(0)
  for (let count = 0; count < 200; count++) notify(7)
  notify(8)
  await vi.advanceTimersByTimeAsync(1000)
  expect(line.value?.speed).toBe(2)
  notify(8)
  await vi.advanceTimersByTimeAsync(1000)
  expect(line.value?.speed).toBe(2)
  catchUp()
  await vi.advanceTimersByTimeAsync(500)
  expect(line.value?.speed).toBe(3)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(line.value?.speed).toBe(4)
})

it("doesn't reload a record that has ended", async () => {
  ask.mockResolvedValue({ speed: 0, isRunning: false })
  open()
  await vi.advanceTimersByTimeAsync(0)
  notify(7)
  catchUp()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(ask).toHaveBeenCalledTimes(1)
})
