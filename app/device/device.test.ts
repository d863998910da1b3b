/*
 * Checks how device.ts chooses between browser and phone, and which screens a phone locks to
 * portrait. The choice is made once, while the module loads, so the platform has to be set before
 * `startOn` imports a new copy.
 */
import { afterEach, expect, it, vi } from 'vitest'

/**
 * `vi.mock` is moved above the imports, so what its factory uses has to be hoisted too.
 */
const orientation = vi.hoisted(() => ({ lock: vi.fn(), unlock: vi.fn() }))
vi.mock('@capacitor/screen-orientation', () => ({ ScreenOrientation: orientation }))

/** Loads the module again, like a page load. */
async function startOn(platform?: string) {
  vi.resetModules()
  if (platform) vi.stubGlobal('Capacitor', { getPlatform: () => platform })
  const { deviceUtil } = await import('./device')
  return deviceUtil
}

afterEach(() => {
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})

it.each([
  [undefined, false, null, null],
  ['web', false, null, null],
  ['android', true, true, false],
  ['ios', true, false, true],
])('on %s, knows at once whether it is a phone', async (platform, isDevice, isAndroid, isIos) => {
  expect(await startOn(platform)).toMatchObject({ isDevice, isAndroid, isIos })
})

it('is never ready in a browser', async () => {
  const { ready } = await startOn()
  expect(await Promise.race([ready, new Promise(resolve => setTimeout(resolve, 50, 'pending'))])).toBe('pending')
})

// The shorter side separates these rows: 412 and 400 are locked, 480 and 768 are not.
it.each([
  [412, 732, true],
  [760, 400, true],
  [800, 480, false],
  [480, 768, false],
  [1024, 768, false],
])('keeps a screen of %i by %i upright: %s', async (width, height, isUpright) => {
  vi.stubGlobal('screen', { width, height })
  const device = await startOn('android')
  device.setDefaultOrientation()
  await device.ready
  // Exactly one of the two calls is expected, so no lock in the next line means an unlock.
  await vi.waitFor(() => expect(orientation.lock.mock.calls.length + orientation.unlock.mock.calls.length).toBe(1))
  expect(orientation.lock.mock.calls).toEqual(isUpright ? [[{ orientation: 'portrait' }]] : [])
})
