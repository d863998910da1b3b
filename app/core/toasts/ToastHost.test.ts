/*
 * Mounts the toast host and checks which message shows after the newest one is closed.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import ToastHost from './ToastHost.vue'
import { closeToast, showToast, toasts } from './toasts'

// Stands in for a router, which this test doesn't install.
vi.mock('vue-router', () => ({ useRoute: () => ({ path: '/' }) }))

it('brings back a warning that was covered, but not what went well', async () => {
  vi.useFakeTimers()
  const host = mount(ToastHost, { global: { mocks: { $t: (key: string) => key }, stubs: { transition: true } } })
  for (const [kind, text] of [
    ['warning', 'Late'],
    ['success', 'Paused'],
    ['success', 'Restarted'],
  ] as const) {
    showToast(kind, text)
    await vi.advanceTimersByTimeAsync(10)
  }
  expect(host.text()).toContain('Restarted')
  // New toasts are appended, so the last one is `Restarted`.
  closeToast(toasts.at(-1)!)
  await vi.advanceTimersByTimeAsync(10)
  expect(host.text()).toContain('Late')
  vi.useRealTimers()
})
