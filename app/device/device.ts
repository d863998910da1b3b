import type { AudioRoute } from './phone/audioRoute'
import type { BeaconRanging } from './phone/beaconRanging'
import type { ContentUpdates } from './phone/updateCheck'
import { browserDevice } from './browserDevice'
import { phoneDevice } from './phoneDevice'

type Unsubscribe = () => void
type Subscribe = (callback: () => void) => Unsubscribe

/** Where the program runs. What only a phone can answer stays pending in a browser, and its events never come. */
export interface Device {
  /** True in the phone app; a phone's browser is a browser. */
  isDevice: boolean
  /** Null in a browser, like `isIos`. */
  isAndroid: boolean | null
  isIos: boolean | null
  /** Phone only. */
  ready: Promise<unknown>
  /** Names the device, or the browser, for the server's `deviceInfo`. */
  describe: () => Promise<string>

  /** Outside the program: in the system's browser, or in the window that all such links share. */
  openLink: (address: string) => void
  /** Phone only: over the program, with a button to come back. */
  openInAppBrowser: (address: string) => void
  /** Phone only: among the user's documents. */
  saveFile: (name: string, content: Blob) => Promise<void>
  /** Settles when the user has closed it. */
  alert: (alert: { title?: string; message: string; button?: string }) => Promise<void>
  /** Covers the program until hidden; the user can't close it. */
  busy: (message: string) => { hide: () => void }

  onOffline: Subscribe
  onOnline: Subscribe
  /** Phone only, like `onResume`. */
  onPause: Subscribe
  onResume: Subscribe
  /**
   * Phone only: Android's back key goes back, and from the first page out of the app, unless `closeLayer` has closed
   * what lay over the page.
   */
  onBack: (closeLayer: () => boolean) => void

  /** Asks the user when needed. A browser asks by itself as soon as the camera starts. */
  allowCamera: () => Promise<boolean>
  /** Phone only: the text of a QR code read by the phone's own scanner, nothing when the user gave up. */
  scanCode: () => Promise<string | undefined>
  /** Phone only: a new photograph; rejects when the user gave up. */
  takePicture: () => Promise<Blob>

  /** Phone only: hears the Bluetooth beacons around it; nothing when the app was packaged without this. */
  beaconRanging: () => Promise<BeaconRanging | undefined>

  /** Phone only: a small screen stays upright, a large one turns freely. */
  setDefaultOrientation: () => void
  lockOrientation: (orientation: 'portrait' | 'landscape') => void
  unlockOrientation: () => void
  /** Phone only: Android lets a program choose it. */
  setStatusBarColor: (color: string) => void
  /** Phone only: texts keep their own size. */
  ignoreTextZoom: () => void

  /** Phone only: the display doesn't go dark. */
  keepAwake: (isNeeded: boolean) => void
  /** Phone only: where sound comes from. */
  setAudioRoute: (route: AudioRoute) => void

  /** Phone only. */
  contentUpdates: () => Promise<ContentUpdates>
}

// A phone's bridge is there before the program starts.
const platform = (globalThis as { Capacitor?: { getPlatform: () => string } }).Capacitor?.getPlatform()

export let deviceUtil: Device = platform === 'android' || platform === 'ios' ? phoneDevice(platform) : browserDevice

/** For tests. */
export function replaceDevice(device: Device) {
  deviceUtil = device
}
