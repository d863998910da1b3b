/*
 * Implements the device interface for a phone by forwarding calls to the modules with the plugins.
 * The main module starts loading as soon as phoneDevice is called, and the methods that need it
 * wait for the same promise, so they can be called before it has arrived. Saving files, beacon
 * ranging and the audio route have modules of their own, which are imported when first used.
 */
import type { Device } from './device'
import type { PhoneEvent } from './phone/phone'
import { busy } from './busy'

/** The plugins are loaded lazily, so that a browser never loads them. */
export function phoneDevice(platform: 'android' | 'ios'): Device {
  const phone = import('./phone/phone')

  const on = (event: PhoneEvent) => (callback: () => void) => {
    const listener = phone.then(({ listen }) => listen(event, callback))
    // Stops listening. It waits for the registration, so it also works if called before the
    // plugins have loaded; the listener is then removed once it exists.
    return () => void listener.then(handle => handle.remove())
  }

  return {
    isDevice: true,
    isAndroid: platform === 'android',
    isIos: platform === 'ios',
    ready: phone,
    describe: () => phone.then(({ describe }) => describe()),

    // Capacitor opens addresses of other servers in the phone's browser.
    openLink: address => location.assign(address),
    // Here and below, void drops the promise: the caller can't wait for the end of the call and
    // doesn't hear of a failure.
    openInAppBrowser: address => void phone.then(({ openInAppBrowser }) => openInAppBrowser(address)),
    saveFile: (name, content) => import('./phone/files').then(({ saveDocument }) => saveDocument(name, content)),
    alert: text => phone.then(({ alert }) => alert(text)),
    busy,

    onOffline: on('offline'),
    onOnline: on('online'),
    onPause: on('pause'),
    onResume: on('resume'),
    // Unlike the events above, this one returns nothing to stop it with.
    onBack: closeLayer => void phone.then(({ onBack }) => onBack(closeLayer)),

    allowCamera: () => phone.then(({ allowCamera }) => allowCamera()),
    scanCode: () => phone.then(({ scanCode }) => scanCode()),
    takePicture: () => phone.then(({ takePicture }) => takePicture()),
    beaconRanging: () => import('./phone/beaconRanging').then(({ beaconRanging }) => beaconRanging),

    setDefaultOrientation: () => void phone.then(({ setDefaultOrientation }) => setDefaultOrientation()),
    lockOrientation: orientation => void phone.then(({ lockOrientation }) => lockOrientation(orientation)),
    unlockOrientation: () => void phone.then(({ unlockOrientation }) => unlockOrientation()),
    setStatusBarColor: color => void phone.then(({ setStatusBarColor }) => setStatusBarColor(color)),
    ignoreTextZoom: () => void phone.then(({ ignoreTextZoom }) => ignoreTextZoom()),
    keepAwake: isNeeded => void phone.then(({ keepAwake }) => keepAwake(isNeeded)),
    setAudioRoute: route => void import('./phone/audioRoute').then(({ setAudioRoute }) => setAudioRoute(route)),

    // Gives the same object at each call, so that install finds the snapshot that an earlier fetch
    // has stored.
    contentUpdates: () => phone.then(({ contentUpdates }) => contentUpdates),
  }
}
