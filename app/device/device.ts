import type { AudioRoute } from './phone/audioRoute'
import type { BeaconRanging } from './phone/beaconRanging'
import type { ContentUpdates } from './phone/updateCheck'
import { browserDevice } from './browserDevice'
import { phoneDevice } from './phoneDevice'

type Unsubscribe = () => void
type Subscribe = (callback: () => void) => Unsubscribe

/** Abstracts from browser and phone app. In a browser, the promises of "phone only" methods stay pending, and their events never occur. */
export interface Device {
  /** True only in the phone app, not in a phone's browser. */
  isDevice: boolean
  /** Null in a browser, like `isIos`. */
  isAndroid: boolean | null
  isIos: boolean | null
  /** Phone only. */
  ready: Promise<unknown>
  /** Name of the device or browser, sent to the server as `deviceInfo`. */
  describe: () => Promise<string>

  /** Opens a link in the phone's browser, or in a second browser window shared by all links. */
  openLink: (address: string) => void
  /** Phone only: opens a page above the program, with a button to close it. */
  openInAppBrowser: (address: string) => void
  /** Phone only: saves to the documents folder. */
  saveFile: (name: string, content: Blob) => Promise<void>
  /** Resolves when the user has closed the message. */
  alert: (alert: { title?: string; message: string; button?: string }) => Promise<void>
  /** Shows a spinner above the program until `hide` is called. */
  busy: (message: string) => { hide: () => void }

  onOffline: Subscribe
  onOnline: Subscribe
  /** Phone only, like `onResume`. */
  onPause: Subscribe
  onResume: Subscribe
  /**
   * Phone only: Android's back button goes to the previous page, or leaves the app on the first one, unless `closeLayer`
   * has closed a dialog or menu.
   */
  onBack: (closeLayer: () => boolean) => void

  /** Requests the camera permission. In a browser this isn't needed, since it asks when the camera starts. */
  allowCamera: () => Promise<boolean>
  /** Phone only: reads a QR code with the native scanner; undefined if the user cancels. */
  scanCode: () => Promise<string | undefined>
  /** Phone only: takes a photo; rejects if the user cancels. */
  takePicture: () => Promise<Blob>

  /** Phone only: detects Bluetooth beacons nearby; undefined if the app was packaged without the plugin. */
  beaconRanging: () => Promise<BeaconRanging | undefined>

  /** Phone only: locks small screens to portrait, and lets large ones rotate. */
  setDefaultOrientation: () => void
  lockOrientation: (orientation: 'portrait' | 'landscape') => void
  unlockOrientation: () => void
  /** Phone only: has an effect on Android. */
  setStatusBarColor: (color: string) => void
  /** Phone only: ignores the system's text size. */
  ignoreTextZoom: () => void

  /** Phone only: prevents the display from turning off. */
  keepAwake: (isNeeded: boolean) => void
  /** Phone only: selects the loudspeaker or earpiece. */
  setAudioRoute: (route: AudioRoute) => void

  /** Phone only. */
  contentUpdates: () => Promise<ContentUpdates>
}

// Capacitor defines its global before the program starts.
const platform = (globalThis as { Capacitor?: { getPlatform: () => string } }).Capacitor?.getPlatform()

export let deviceUtil: Device = platform === 'android' || platform === 'ios' ? phoneDevice(platform) : browserDevice

/** For tests. */
export function replaceDevice(device: Device) {
  deviceUtil = device
}
