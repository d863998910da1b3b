/*
 * Simulates a phone so that tests run without one: calls that the user would notice become lines
 * of a journal, and promises resolve at once with a plain answer. A test hands `device` to the
 * code it checks, then uses `fire` and `hear` to send events and beacon scans to the callbacks
 * registered at that moment.
 */
import type { Device } from './device'
import type { BeaconRanging, RangedBeacon } from './phone/beaconRanging'

type DeviceEvent = 'offline' | 'online' | 'pause' | 'resume'

/** A simulated phone for tests. `journal` lists what the user has seen, in order; `answers` override its methods. */
export function fakeDevice(answers: Partial<Device> = {}) {
  const journal: string[] = []
  const listeners = new Map<DeviceEvent, Set<() => void>>()
  const rangers = new Set<(beacons: RangedBeacon[]) => void>()

  // Leaves out missing parts, so an alert without title and button has just two: `alert` and its
  // message.
  const note = (...words: (string | undefined)[]) => void journal.push(words.filter(Boolean).join(' | '))
  const on = (event: DeviceEvent) => (callback: () => void) => {
    // A set, so a callback registered twice for an event is called once, and one unsubscribe
    // removes it.
    const known = listeners.get(event) ?? new Set()
    listeners.set(event, known.add(callback))
    return () => void known.delete(callback)
  }

  const ranging: BeaconRanging = {
    allowLocation: () => note('asks for location'),
    isBluetoothEnabled: () => Promise.resolve(true),
    range({ uuid }, report) {
      note('ranging', uuid)
      rangers.add(report)
      return () => {
        note('ranging ends')
        rangers.delete(report)
      }
    },
  }

  const device: Device = {
    isDevice: true,
    isAndroid: true,
    isIos: false,
    ready: Promise.resolve(),
    describe: () => Promise.resolve('Pixel 9 - android - 16'),

    openLink: address => note('link', address),
    openInAppBrowser: address => note('in-app browser', address),
    saveFile: (name, { type }) => Promise.resolve(note('file', name, type)),
    // Noted at the call and resolved at once, as if the user had closed the message immediately.
    alert: ({ title, message, button }) => Promise.resolve(note('alert', title, message, button)),
    busy(message) {
      note('busy', message)
      return { hide: () => note('busy ends') }
    },

    onOffline: on('offline'),
    onOnline: on('online'),
    onPause: on('pause'),
    onResume: on('resume'),
    onBack: () => {},

    allowCamera: () => Promise.resolve(true),
    // The answer of a cancelled scan, unless a test overrides it.
    scanCode: () => Promise.resolve(undefined),
    takePicture: () => Promise.resolve(new Blob(['picture'], { type: 'image/jpeg' })),
    beaconRanging: () => Promise.resolve(ranging),

    setDefaultOrientation: () => note('orientation', 'default'),
    lockOrientation: orientation => note('orientation', orientation),
    unlockOrientation: () => note('orientation', 'free'),
    setStatusBarColor: color => note('status bar', color),
    ignoreTextZoom: () => note('text zoom', 'ignored'),
    keepAwake: isNeeded => note('display', isNeeded ? 'stays on' : 'may sleep'),
    setAudioRoute: route => note('sound', route),

    // By default there is no update. A method given in `answers` replaces the one here completely,
    // including its journal note.
    contentUpdates: () =>
      Promise.resolve({
        configure: () => Promise.resolve('configured'),
        fetch: () => Promise.resolve('nothingToUpdate'),
        install: () => Promise.resolve('nothingToInstall'),
      }),
    ...answers,
  }
  return {
    device,
    journal,
    ranging,
    fire: (event: DeviceEvent) => listeners.get(event)?.forEach(callback => callback()),
    /** Simulates one scan that has found these beacons. */
    hear: (beacons: RangedBeacon[]) => rangers.forEach(report => report(beacons)),
  }
}
