import type { PluginListenerHandle } from '@capacitor/core'
import { Capacitor, registerPlugin } from '@capacitor/core'

export interface RangedBeacon {
  major: number
  minor: number
  /** The estimated distance in metres. */
  accuracy: number
}

/** All beacons that share a proximity UUID. */
export interface BeaconRegion {
  identifier: string
  uuid: string
}

export interface BeaconRanging {
  /** Requests the location permission (while the app is in use). */
  allowLocation: () => void
  isBluetoothEnabled: () => Promise<boolean>
  /** Reports the beacons found in each scan, until the returned function is called. */
  range: (region: BeaconRegion, report: (beacons: RangedBeacon[]) => void) => () => void
}

/** Optional plugin of the native project. */
interface BeaconRangingPlugin {
  requestPermissions: () => Promise<unknown>
  isBluetoothEnabled: () => Promise<{ enabled: boolean }>
  startRanging: (region: BeaconRegion) => Promise<void>
  stopRanging: (region: BeaconRegion) => Promise<void>
  addListener: (event: 'ranged', listener: (round: { beacons: RangedBeacon[] }) => void) => Promise<PluginListenerHandle>
}

const plugin = registerPlugin<BeaconRangingPlugin>('BeaconRanging')

const ranging: BeaconRanging = {
  allowLocation: () => void plugin.requestPermissions(),
  isBluetoothEnabled: async () => (await plugin.isBluetoothEnabled()).enabled,

  range(region, report) {
    let isWanted = true
    const listener = plugin.addListener('ranged', ({ beacons }) => {
      // iOS reports -1 for an unknown distance, which would count as the nearest.
      if (isWanted) report(beacons.filter(({ accuracy }) => accuracy >= 0))
    })
    void plugin.startRanging(region)
    return () => {
      isWanted = false
      void listener.then(handle => handle.remove())
      void plugin.stopRanging(region)
    }
  },
}

/** Undefined if the app was packaged without the plugin. */
export const beaconRanging = Capacitor.isPluginAvailable('BeaconRanging') ? ranging : undefined
