/*
 * Moves a fake clock and checks that server time follows it. Effect scopes stand in for
 * components: the timer starts with the first reader and must end with the last one.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick, shallowRef } from 'vue'
import { readServerClock, serverNow, useServerNow, useServerTime } from './serverTime'

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }))
afterEach(() => void vi.useRealTimers())

it('goes on from the time of the newest answer, by the time that has really passed', async () => {
  const answered = shallowRef(5000)
  const screen = effectScope()
  // The clock stands at 1,000,000 and the answer says 5000, so the difference kept is -995,000;
  // two seconds later the result is 7000.
  const time = screen.run(() => useServerTime(() => answered.value))!
  vi.advanceTimersByTime(2000)
  expect(time.value).toBe(7000)

  // Asleep: time passes, but no timer runs.
  vi.setSystemTime(Date.now() + 60_000)
  document.dispatchEvent(new Event('visibilitychange'))
  expect(time.value).toBe(67_000)

  answered.value = 70_000
  // The watcher of the answer runs only at the next flush; without waiting, the old difference
  // would still apply.
  await nextTick()
  vi.advanceTimersByTime(1000)
  expect(time.value).toBe(71_000)

  screen.stop()
  expect(vi.getTimerCount()).toBe(0)
})

it('knows the time on a device whose clock is wrong', () => {
  const answer = (date?: string) => new Response(null, { headers: date ? { Date: date } : {} })
  vi.setSystemTime(new Date('2025-05-06T12:00:00Z'))
  readServerClock(answer('Mon, 05 May 2025 10:00:00 GMT'))
  vi.advanceTimersByTime(60_000)
  // An answer without a `Date` header must keep the known offset, here 26 hours back, instead of
  // resetting it.
  readServerClock(answer())
  const time = new Date('2025-05-05T10:01:00Z')
  expect(serverNow()).toEqual(time)
  const screen = effectScope()
  // The first reader updates the shared time at once, without waiting a second for the timer.
  expect(screen.run(useServerNow)!.value).toBe(time.getTime())
  screen.stop()
})
