/*
 * Checks that the fullscreen layer sets the orientation only while it is mounted, and that it can
 * be closed as an overlay.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it } from 'vitest'
import { closeTopOverlay } from '@/core/dialogs/overlays'
import { replaceDevice } from '@/device/device'
import { fakeDevice } from '@/device/fakeDevice'
import FullscreenChart from './FullscreenChart.vue'

const open = () => mount(FullscreenChart, { global: { plugins: [Quasar] } })

it('switches a phone to landscape, and closes before a navigation', async () => {
  const { device, journal } = fakeDevice()
  replaceDevice(device)
  const layer = open()
  await flushPromises()
  expect(journal).toEqual(['orientation | landscape'])

  expect(closeTopOverlay()).toBe(true)
  // Closing only emits an event; the layer stays until its parent removes it, which `unmount` does
  // here.
  await expect.poll(() => layer.emitted('close')).toHaveLength(1)
  layer.unmount()
  expect(journal.at(-1)).toBe('orientation | default')
  expect(closeTopOverlay()).toBe(false)
})

it("doesn't change the orientation when closed before the device was ready", async () => {
  let becomeReady = () => {}
  // The promise callback runs at once, so `becomeReady` is already the real resolver when the
  // layer is mounted.
  const { device, journal } = fakeDevice({ ready: new Promise<void>(resolve => (becomeReady = resolve)) })
  replaceDevice(device)
  open().unmount()
  becomeReady()
  // Lets code that waited for the device run first; otherwise the check below would pass too
  // early.
  await flushPromises()
  expect(journal).not.toContain('orientation | landscape')
})
