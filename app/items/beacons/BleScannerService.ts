/*
 * Tells its callbacks which item with a beacon is nearest. Once the device offers ranging, `start`
 * loads the known beacons and repeats this every six hours; each load ends the previous ranging
 * and begins another, whose scans go to `followNearest` together with the loaded records. `stop`
 * runs the cleanup that the latest `start` left in `end`.
 */
import type { BeaconRanging } from '@/device/phone/beaconRanging'
import { debug } from '@/core/log'
import { reported } from '@/core/server/server'
import { t } from '@/core/texts/translationsService'
import { deviceUtil } from '@/device/device'
import { getBeacons } from './BeaconsService'
import { followNearest, type NearItem } from './nearestItem'

const reloadPeriod = 6 * 60 * 60 * 1000

async function askForBluetooth(ranging: BeaconRanging) {
  if (await ranging.isBluetoothEnabled()) return
  await deviceUtil.alert({ title: t('bluetooth_disabled'), message: t('ask_to_enable_bluetooth') })
}

let end = () => {}

/** Reports the nearest item with a Bluetooth beacon, until `stop` is called. Without effect in a browser. */
export function start(onItemDetected: (item: NearItem) => void, onItemLost: () => void) {
  debug('Start BLE scanner')
  const nearest = followNearest(onItemDetected, onItemLost)
  let isStopped = false
  let timer: ReturnType<typeof setInterval> | undefined
  let stopRanging: (() => void) | undefined

  function leaveRegion() {
    stopRanging?.()
    stopRanging = undefined
  }

  async function load(ranging: BeaconRanging) {
    leaveRegion()
    const { results } = await getBeacons()
    const first = results[0]
    // Checked after the request, since `stop` may have been called meanwhile. Without beacons
    // there is no UUID to scan for.
    if (!first || isStopped) return
    // Scans for the first record's UUID; the records are then matched by `major` and `minor`
    // alone.
    stopRanging = ranging.range({ identifier: 'Vorkanta', uuid: first.code }, ranged => nearest.report(ranged, results))
  }

  async function run() {
    const ranging = await deviceUtil.beaconRanging()
    if (!ranging || isStopped) return
    if (deviceUtil.isIos) ranging.allowLocation()
    // Not awaited, so an open alert doesn't delay loading.
    void askForBluetooth(ranging)
    const reload = () => void load(ranging).catch(reported)
    reload()
    timer = setInterval(reload, reloadPeriod)
  }
  void run()

  end = () => {
    isStopped = true
    nearest.lose()
    clearInterval(timer)
    leaveRegion()
  }
}

export function stop() {
  debug('Stop BLE scanner')
  end()
}
