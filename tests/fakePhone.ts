import type { Page } from '@playwright/test'

interface RangedBeacon {
  major: number
  minor: number
  accuracy: number
}
type Listener = (event: { beacons: RangedBeacon[] }) => void

/** The plugins whose native side the page would miss; all others have one for browsers that needs no permission. */
const plugins = {
  BeaconRanging: ['isBluetoothEnabled', 'startRanging', 'stopRanging', 'removeListener'],
  KeepAwake: ['keepAwake', 'allowSleep'],
  PushNotifications: ['requestPermissions', 'register'],
  ScreenOrientation: ['lock', 'unlock'],
  StatusBar: ['setBackgroundColor'],
  TextZoom: ['set'],
}

/** Lets a page run as it does in the Android app, with a radio that hears what it is told. */
export async function becomePhone(page: Page) {
  await page.addInitScript(names => {
    const listeners = new Map<string, Listener>()
    const methodsOf = (promising: string[]) => [
      { name: 'addListener', rtype: 'callback' },
      ...promising.map(name => ({ name, rtype: 'promise' })),
    ]
    Object.assign(window, {
      listeners,
      CapacitorCustomPlatform: { name: 'android' },
      Capacitor: {
        getPlatform: () => 'android',
        PluginHeaders: Object.entries(names).map(([name, promising]) => ({ name, methods: methodsOf(promising) })),
        nativePromise: () => Promise.resolve({ enabled: true }),
        nativeCallback(_plugin: string, _method: string, { eventName }: { eventName: string }, listener: Listener) {
          listeners.set(eventName, listener)
          return eventName
        },
      },
    })
  }, plugins)

  return {
    /** One round of ranging, as soon as the program listens. */
    async hear(...beacons: RangedBeacon[]) {
      const ranged = await page.waitForFunction(() => (window as unknown as { listeners: Map<string, Listener> }).listeners.get('ranged'))
      await ranged.evaluate((listener, heard) => listener!({ beacons: heard }), beacons)
    },
  }
}
