/*
 * Puts the Capacitor plugins behind small functions with plain arguments and results. Many only
 * pass a call on; others turn raw network reports into single online and offline events, decide
 * what the back button does, or settle camera permission and cancelled scans. Functions that
 * register a listener return the plugin's promise of a handle, which the caller needs to stop
 * listening. The module also creates one contentUpdates object, whose steps share their state
 * while the module is loaded.
 */
import type { PermissionStatus } from '@capacitor/camera'
import type { ConnectionStatus } from '@capacitor/network'
import { KeepAwake } from '@capacitor-community/keep-awake'
import { App } from '@capacitor/app'
import { Browser } from '@capacitor/browser'
import { Camera } from '@capacitor/camera'
import { Device } from '@capacitor/device'
import { Dialog } from '@capacitor/dialog'
import { Network } from '@capacitor/network'
import { ScreenOrientation } from '@capacitor/screen-orientation'
import { StatusBar } from '@capacitor/status-bar'
import { TextZoom } from '@capacitor/text-zoom'
import { createContentUpdates } from './contentUpdates'
import { contentStore } from './contentStore'

export async function describe() {
  const { model, platform, osVersion } = await Device.getInfo()
  return `${model} - ${platform} - ${osVersion}`
}

export const openInAppBrowser = (url: string) => Browser.open({ url })

export const alert = ({ title, message, button }: { title?: string; message: string; button?: string }) =>
  Dialog.alert({ title, message, buttonTitle: button })

/** Android reports a network without Internet access as not connected, but a server in the plant can still be reachable. */
const isOnline = ({ connectionType }: ConnectionStatus) => connectionType !== 'none'

async function onNetwork(wanted: 'online' | 'offline', callback: () => void) {
  // Starts from the current state, so that only changes are told: a listener registered while the
  // phone is offline doesn't hear of that. Each registration keeps its own state.
  let wasOnline = isOnline(await Network.getStatus())
  return Network.addListener('networkStatusChange', status => {
    const isChanged = isOnline(status) !== wasOnline
    // Also updated for changes that this listener doesn't tell. An offline listener has to notice
    // the return to online, or it would stay silent at the next loss.
    wasOnline = isOnline(status)
    // Android also reports other changes, such as the signal strength.
    if (isChanged && wasOnline === (wanted === 'online')) callback()
  })
}

const listeners = {
  offline: (callback: () => void) => onNetwork('offline', callback),
  online: (callback: () => void) => onNetwork('online', callback),
  pause: (callback: () => void) => App.addListener('pause', callback),
  resume: (callback: () => void) => App.addListener('resume', callback),
}
export type PhoneEvent = keyof typeof listeners
export const listen = (event: PhoneEvent, callback: () => void) => listeners[event](callback)

/**
 * A listener for this button replaces Capacitor's own handling, so going back has to be done here.
 */
export const onBack = (closeLayer: () => boolean) =>
  App.addListener('backButton', ({ canGoBack }) => {
    // A result of true uses up the press, so that closing a layer doesn't also leave the page.
    if (closeLayer()) return
    if (canGoBack) history.back()
    else void App.minimizeApp()
  })

export async function allowCamera() {
  const isGranted = ({ camera }: PermissionStatus) => camera === 'granted'
  try {
    // Asks the user only if the permission hasn't been granted yet. A refusal gives false, just
    // like an error.
    return isGranted(await Camera.checkPermissions()) || isGranted(await Camera.requestPermissions({ permissions: ['camera'] }))
  } catch (error) {
    // The app was packaged without this permission.
    console.warn('Camera permission', error)
    return false
  }
}

export async function scanCode() {
  // Imported here, so that the scanner's code isn't loaded before the first scan.
  const { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHint } = await import('@capacitor/barcode-scanner')
  try {
    const { ScanResult } = await CapacitorBarcodeScanner.scanBarcode({ hint: CapacitorBarcodeScannerTypeHint.QR_CODE })
    return ScanResult
  } catch (error) {
    const cancelled = 'OS-PLUG-BARC-0006'
    // Cancelling gives undefined instead of an error, so callers have to expect a scan without a
    // result.
    if ((error as { code?: string }).code === cancelled) return
    throw error
  }
}

export async function takePicture() {
  const { webPath } = await Camera.takePhoto({ quality: 80, editable: 'in-app' })
  // The plugin returns an address of the picture rather than its data, so the data is read from
  // there.
  const picture = await fetch(webPath!)
  return picture.blob()
}

export const lockOrientation = (orientation: 'portrait' | 'landscape') => ScreenOrientation.lock({ orientation })

export const unlockOrientation = () => ScreenOrientation.unlock()

export const setDefaultOrientation = () => (screen.width < 768 && screen.height < 768 ? lockOrientation('portrait') : unlockOrientation())

export const setStatusBarColor = (color: string) => StatusBar.setBackgroundColor({ color })

/**
 * The value is a factor, so 1 shows text at its normal size whatever font size is set on the
 * phone.
 */
export const ignoreTextZoom = () => TextZoom.set({ value: 1 })

export const keepAwake = (isNeeded: boolean) => (isNeeded ? KeepAwake.keepAwake() : KeepAwake.allowSleep())

export const contentUpdates = createContentUpdates(contentStore)
