import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import { ServerError } from './server'
import { usePolled } from './usePolled'

const ask = vi.fn<(options: { quiet?: boolean }) => Promise<number>>()
const period = shallowRef<number | null>(5000)
let screen = effectScope()
const open = () => screen.run(() => usePolled(ask, () => period.value))!

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 })
  screen = effectScope()
  period.value = 5000
  ask.mockReset().mockImplementation(() => Promise.resolve(ask.mock.calls.length))
})
afterEach(() => {
  screen.stop()
  expect(vi.getTimerCount()).toBe(0)
  vi.useRealTimers()
})

it('asks at once and after every period, quietly, and stops with its screen', async () => {
  const polled = open()
  await vi.advanceTimersByTimeAsync(10_000)
  expect([polled.value, ask.mock.calls.map(([{ quiet }]) => quiet)]).toEqual([3, [false, true, true]])
  period.value = null
  await vi.advanceTimersByTimeAsync(60_000)
  period.value = 30_000
  await vi.advanceTimersByTimeAsync(30_000)
  expect(ask).toHaveBeenCalledTimes(5)
  screen.stop()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(ask).toHaveBeenCalledTimes(5)
})

it('never has two turns under way, and tells from when the value is while the next is late', async () => {
  const polled = open()
  await vi.advanceTimersByTimeAsync(0)
  const slow = Promise.withResolvers<number>()
  ask.mockReturnValueOnce(slow.promise)
  await vi.advanceTimersByTimeAsync(40_000)
  expect([ask.mock.calls.length, polled.value, polled.lateSince]).toEqual([2, 1, 1_000_000])
  slow.resolve(7)
  await vi.advanceTimersByTimeAsync(0)
  expect([polled.value, polled.lateSince]).toEqual([expect.any(Number), undefined])
})

it('keeps its value through a failure, and goes on', async () => {
  const polled = open()
  await vi.advanceTimersByTimeAsync(0)
  ask.mockRejectedValueOnce(new ServerError(-1))
  await vi.advanceTimersByTimeAsync(5000)
  expect(polled).toMatchObject({ value: 1, failed: false, lateSince: 1_000_000 })
  await vi.advanceTimersByTimeAsync(5000)
  expect([polled.value, polled.lateSince]).toEqual([3, undefined])
})

it.each([
  ["keeps its value through a refusal that isn't the platform's own", undefined, { value: 1, failed: false, lateSince: 1_000_000 }],
  ['drops what the platform says is gone', { code: 40 }, { value: undefined, failed: true }],
])('%s, and shows what comes later', async (_, body, meanwhile) => {
  const polled = open()
  await vi.advanceTimersByTimeAsync(0)
  for (const status of [403, 404]) {
    ask.mockRejectedValueOnce(new ServerError(status, body))
    await vi.advanceTimersByTimeAsync(5000)
    expect(polled).toMatchObject(meanwhile)
  }
  await vi.advanceTimersByTimeAsync(5000)
  expect(polled).toMatchObject({ value: 4, failed: false, lateSince: undefined })
})

it('lets what the user asks for overtake a turn, which then changes nothing', async () => {
  const polled = open()
  await vi.advanceTimersByTimeAsync(0)
  const slow = Promise.withResolvers<number>()
  ask.mockReturnValueOnce(slow.promise)
  await vi.advanceTimersByTimeAsync(5000)
  await polled.load()
  slow.resolve(99)
  await vi.advanceTimersByTimeAsync(0)
  expect([polled.value, polled.loading]).toEqual([3, false])
})

it('asks aloud once the session has ended, so that the user hears of it', async () => {
  open()
  await vi.advanceTimersByTimeAsync(0)
  ask.mockRejectedValue(new ServerError(401))
  await vi.advanceTimersByTimeAsync(5000)
  expect(ask.mock.calls.slice(0, 3).map(([{ quiet }]) => quiet)).toEqual([false, true, false])
})

it('is up to date with what something else has brought, and goes on from there', async () => {
  const polled = screen.run(() => usePolled(ask, () => 5000, { later: true }))!
  await vi.advanceTimersByTimeAsync(4999)
  expect(ask).not.toHaveBeenCalled()
  polled.keep(50)
  await vi.advanceTimersByTimeAsync(4999)
  expect(polled.value).toBe(50)
  await vi.advanceTimersByTimeAsync(1)
  expect([polled.value, polled.lateSince]).toEqual([1, undefined])
})
