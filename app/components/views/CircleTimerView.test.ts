/*
 * Mounts the timer under fake timers and compares its text while it counts down, after its end and
 * without one.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import CircleTimerView from './CircleTimerView.vue'

const minute = 60_000
/** 10:00 on the server; the device has a wrong clock. */
const ten = Date.UTC(2024, 1, 7, 10)
const labels = { countdownLabel: 'left', timerLabel: 'late' }

// The device is seven minutes behind, so a view that read its clock instead of the `now` prop
// would show 27 minutes left, not 20.
beforeEach(() => void vi.useFakeTimers({ now: ten - 7 * minute }))
afterEach(() => void vi.useRealTimers())

it('counts down to the end, then up, and is correct after standby', async () => {
  const timer = mount(CircleTimerView, { props: { start: ten, end: ten + 30 * minute, now: ten + 10 * minute, ...labels } })
  expect(timer.text()).toBe('20m left')

  await vi.advanceTimersByTimeAsync(5000)
  expect(timer.text()).toBe('19m 55sleft')

  // The clock jumps but no timer runs, as in standby. In all 5 s + 21 min - 6 s + 1 s = 21 minutes
  // have passed since 10:10, so it is 10:31, one minute after the end.
  vi.setSystemTime(Date.now() + 21 * minute - 6000)
  await vi.advanceTimersByTimeAsync(1000)
  expect(timer.text()).toBe('1m late')
})

it.each([
  ['only counts up', { start: ten, end: ten }, '1h 5m late'],
  ['shows dashes without an end', { start: ten }, '--'],
])('%s', (_, times, text) => {
  expect(mount(CircleTimerView, { props: { ...times, now: ten + 65 * minute, ...labels } }).text()).toBe(text)
})
