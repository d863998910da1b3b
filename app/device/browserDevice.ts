/*
 * Implements `Device` with what a web page has by itself, for the case that device.ts finds
 * neither Android nor iOS. Features that need a phone either do nothing or hand out one shared
 * promise that stays pending, so code awaiting them stops there without an error.
 */
import type { Device } from './device'
import { getBrowserVersion } from './browserFacts'
import { busy } from './busy'

const never = new Promise<never>(() => {})
const nothing = () => {}

function on(event: 'offline' | 'online') {
  return (callback: () => void) => {
    addEventListener(event, callback)
    return () => removeEventListener(event, callback)
  }
}

export const browserDevice: Device = {
  isDevice: false,
  isAndroid: null,
  isIos: null,
  ready: never,
  describe: () => Promise.resolve(getBrowserVersion()),

  /** All links share one window. With `noopener`, the browser would open a new one for each. */
  openLink: address => void open(address, 'blank'),
  openInAppBrowser: nothing,
  saveFile: () => never,
  alert: ({ title, message }) => Promise.resolve(alert(title ? `${title}\n\n${message}` : message)),
  busy,

  onOffline: on('offline'),
  onOnline: on('online'),
  // Hands back a function all the same, so that callers can unsubscribe without checking.
  onPause: () => nothing,
  onResume: () => nothing,
  onBack: nothing,

  allowCamera: () => Promise.resolve(true),
  scanCode: () => never,
  takePicture: () => never,
  beaconRanging: () => never,

  setDefaultOrientation: nothing,
  lockOrientation: nothing,
  unlockOrientation: nothing,
  setStatusBarColor: nothing,
  ignoreTextZoom: nothing,
  keepAwake: nothing,
  setAudioRoute: nothing,

  contentUpdates: () => never,
}
