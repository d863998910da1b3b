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
  /** Asks the user to let the program know where the phone is while it is in use. */
  allowLocation: () => void
  isBluetoothEnabled: () => Promise<boolean>
  /** Reports the beacons heard in each round, until stopped. */
  range: (region: BeaconRegion, report: (beacons: RangedBeacon[]) => void) => () => void
}

/** What the native project brings under the name `BeaconRanging`. */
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
      // An iPhone gives -1 for a distance that it can't estimate, which would be nearer than any other.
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

/** Nothing in an app that was packaged without the plugin. */
export const beaconRanging = Capacitor.isPluginAvailable('BeaconRanging') ? ranging : undefined
