import type { Page } from '@playwright/test'

interface RangedBeacon {
  major: number
  minor: number
  accuracy: number
}
/** In pixels. */
interface Bars {
  top?: number
  right?: number
  bottom?: number
  left?: number
}
type Listener = (event: object) => void

/** The plugins whose native side the page would miss; all others have one for browsers that needs no permission. */
const plugins = {
  App: ['minimizeApp', 'removeListener'],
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
    const calls: string[] = []
    const methodsOf = (promising: string[]) => [
      { name: 'addListener', rtype: 'callback' },
      ...promising.map(name => ({ name, rtype: 'promise' })),
    ]
    Object.assign(window, {
      listeners,
      calls,
      CapacitorCustomPlatform: { name: 'android' },
      Capacitor: {
        getPlatform: () => 'android',
        PluginHeaders: Object.entries(names).map(([name, promising]) => ({ name, methods: methodsOf(promising) })),
        nativePromise(_plugin: string, method: string) {
          calls.push(method)
          return Promise.resolve({ enabled: true })
        },
        nativeCallback(_plugin: string, _method: string, { eventName }: { eventName: string }, listener: Listener) {
          listeners.set(eventName, listener)
          return eventName
        },
      },
    })
  }, plugins)

  /** Reports an event, as soon as the program listens. */
  async function tell(name: string, event: object) {
    const listener = await page.waitForFunction(
      name => (window as unknown as { listeners: Map<string, Listener> }).listeners.get(name),
      name,
    )
    await listener.evaluate((listener, event) => listener!(event), event)
  }

  return {
    /** One round of ranging. */
    hear: (...beacons: RangedBeacon[]) => tell('ranged', { beacons }),
    /** Android's back key. */
    pressBack: (canGoBack = true) => tell('backButton', { canGoBack }),
    /** What the program has asked of the phone, by the names of the methods. */
    calls: () => page.evaluate(() => (window as unknown as { calls: string[] }).calls),
    /**
     * Lays the system's bars over a screen of this size, as the app does: a page that asks for `viewport-fit=cover` lies below
     * them and is told their size, any other is made smaller. Answers where the page isn't covered.
     */
    async turnOn(screen: { width: number; height: number }, { top = 0, right = 0, bottom = 0, left = 0 }: Bars) {
      const free = { width: screen.width - left - right, height: screen.height - top - bottom }
      if (await page.locator('meta[name=viewport][content*="viewport-fit=cover"]').count()) {
        const devTools = await page.context().newCDPSession(page)
        await devTools.send('Emulation.setSafeAreaInsetsOverride', { insets: { top, right, bottom, left } })
        await page.setViewportSize(screen)
        return { left, top, ...free }
      }
      await page.setViewportSize(free)
      return { left: 0, top: 0, ...free }
    },
  }
}

/** For `test.use`. */
export const phoneBrowser = {
  userAgent: 'Mozilla/5.0 (Linux; Android 16; Pixel 9) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0 Mobile Safari/537.36',
  viewport: { width: 390, height: 844 },
  isMobile: true,
  hasTouch: true,
}
