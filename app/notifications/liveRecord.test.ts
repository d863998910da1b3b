import type { Notification } from './records'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import { ServerError } from '@/core/server/server'
import { liveRecord } from './liveRecord'
import { newNotificationEvent } from './NotificationService'

vi.stubGlobal(
  'Audio',
  class {
    play = () => Promise.resolve()
  },
)

interface Line {
  id: number
  speed: number
  isRunning: boolean
}

/** Between two quiet loads, with the moment in which an answer gives way to the page. */
const period = 30_010

const ask = vi.fn<(id: number, options: { quiet?: boolean }) => Promise<Line>>()
const concerns = ({ info }: Notification, line: Line) => info.lineId === line.id
let screens: EffectScope[] = []
const show = (useLine: (id: number) => ReturnType<ReturnType<typeof liveRecord<number, Line>>>, id = 7) => {
  const screen = effectScope()
  screens.push(screen)
  return screen.run(() => useLine(id))!
}
const notify = (lineId: number) =>
  newNotificationEvent({ notification_db: { id: 1, type: { code: 'VORKANTA.PRODUCTION.X' }, info: { lineId } } })

beforeEach(() => {
  vi.useFakeTimers()
  ask.mockReset().mockImplementation(id => Promise.resolve({ id, speed: ask.mock.calls.length, isRunning: true }))
})
afterEach(() => {
  screens.forEach(screen => screen.stop())
  screens = []
  expect(vi.getTimerCount()).toBe(0)
  vi.useRealTimers()
})

it('is asked for once, however many show it, again on its notices and every 30 seconds', async () => {
  const useLine = liveRecord({ ask, concerns })
  const [card, page] = [show(useLine), show(useLine)]
  await vi.advanceTimersByTimeAsync(0)
  expect([card.value?.speed, page.value?.speed]).toEqual([1, 1])

  for (let count = 0; count < 200; count++) notify(7)
  notify(8)
  await vi.advanceTimersByTimeAsync(1000)
  expect(ask).toHaveBeenCalledTimes(2)

  screens[0]!.stop()
  await vi.advanceTimersByTimeAsync(period)
  expect([ask.mock.calls.length, page.value?.speed]).toEqual([3, 3])
})

it('is asked for again after a notice that has overtaken the first answer', async () => {
  ask.mockImplementationOnce(id => new Promise(resolve => setTimeout(resolve, 50, { id, speed: 0, isRunning: true })))
  const line = show(liveRecord({ ask, concerns }))
  notify(8)
  notify(7)
  await vi.advanceTimersByTimeAsync(50)
  expect(line.value?.speed).toBe(0)
  await vi.advanceTimersByTimeAsync(1000)
  expect([ask.mock.calls.length, line.value?.speed]).toEqual([2, 2])
})

it('keeps what it shows through a failed quiet load, drops what the platform says is gone, and shows it again once it is back', async () => {
  const line = show(liveRecord({ ask, concerns }))
  await vi.advanceTimersByTimeAsync(0)
  for (const status of [503, 403, 404]) {
    ask.mockRejectedValueOnce(new ServerError(status))
    await vi.advanceTimersByTimeAsync(period)
    expect(line).toMatchObject({ failed: false, value: { speed: 1 } })
  }

  ask.mockRejectedValueOnce(new ServerError(404, { code: 40 }))
  await vi.advanceTimersByTimeAsync(period)
  expect(line).toMatchObject({ failed: true, isGone: true, value: undefined })
  await vi.advanceTimersByTimeAsync(period)
  expect(line).toMatchObject({ failed: false, isGone: false, value: { speed: 6 } })
})

it('comes by itself once the server is back, when not even the first load has succeeded', async () => {
  ask.mockRejectedValueOnce(new ServerError(503))
  const line = show(liveRecord({ ask, concerns }))
  await vi.advanceTimersByTimeAsync(0)
  expect([line.failed, line.value]).toEqual([true, undefined])
  await vi.advanceTimersByTimeAsync(period)
  expect(line).toMatchObject({ failed: false, value: { speed: 2 } })
})

it('asks aloud once the session has ended, so that the user hears of it', async () => {
  show(liveRecord({ ask, concerns }))
  await vi.advanceTimersByTimeAsync(0)
  ask.mockRejectedValue(new ServerError(401))
  await vi.advanceTimersByTimeAsync(period)
  expect(ask.mock.calls.map(([, { quiet }]) => quiet)).toEqual([false, true, false])
})

it('shows only the newest answer, and asks no more once the record is finished', async () => {
  const answers: ((line: Line) => void)[] = []
  ask.mockImplementation(() => new Promise(resolve => answers.push(resolve)))
  const line = show(liveRecord({ ask, concerns, isLive: shown => shown.isRunning }))
  void line.load()
  answers[1]!({ id: 7, speed: 2, isRunning: false })
  answers[0]!({ id: 7, speed: 1, isRunning: true })
  await vi.advanceTimersByTimeAsync(60_000)
  expect([line.value?.speed, line.loading, ask.mock.calls.length]).toEqual([2, false, 2])
})

it('lets whoever has asked again go on only once the newest answer is here', async () => {
  const answers: (() => void)[] = []
  ask.mockImplementation(id => new Promise(resolve => answers.push(() => resolve({ id, speed: answers.length, isRunning: false }))))
  const line = show(liveRecord({ ask, concerns }))
  answers[0]!()
  await vi.advanceTimersByTimeAsync(0)

  const seen: unknown[] = []
  void line.load().then(() => seen.push(line.value?.speed))
  void line.load()
  answers[1]!()
  await vi.advanceTimersByTimeAsync(0)
  expect(seen).toEqual([])
  answers[2]!()
  await vi.advanceTimersByTimeAsync(0)
  expect(seen).toEqual([3])
})
