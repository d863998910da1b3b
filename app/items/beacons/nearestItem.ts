import type { RangedBeacon } from '@/device/phone/beaconRanging'
import type { Beacon, BeaconAssociation } from './records'
import { debug } from '@/core/log'

export type NearItem = NonNullable<BeaconAssociation['item']>

/** Compares as text, since some servers and phones send numbers as text. */
const isSame = (one: unknown, other: unknown) => String(one) === String(other)

/** Finds the nearest known beacon. If it has several records, the last one counts. */
function nearestOf(ranged: RangedBeacon[], known: Beacon[]) {
  const candidates = ranged.flatMap(({ major, minor, accuracy }) =>
    known
      .filter(beacon => isSame(beacon.major, major) && isSame(beacon.minor, minor))
      .flatMap(({ id, itemAssociation }) =>
        itemAssociation?.item && accuracy < itemAssociation.triggerDistance ? { id, item: itemAssociation.item, distance: accuracy } : [],
      )
      .slice(-1),
  )
  return candidates.sort((one, other) => one.distance - other.distance)[0]
}

/** Calls back when the nearest item changes, and when there is none any more. */
export function followNearest(onItemDetected: (item: NearItem) => void, onItemLost: () => void) {
  let current: Beacon['id'] | undefined

  function lose() {
    if (current === undefined) return
    debug('Item lost')
    current = undefined
    onItemLost()
  }

  function report(ranged: RangedBeacon[], known: Beacon[]) {
    const nearest = nearestOf(ranged, known)
    if (!nearest) {
      lose()
      debug('No near item')
      return
    }
    const { id, item, distance } = nearest
    debug(`Nearest item: ${item.name}(${distance}m)`)
    if (id === current) return
    debug(`New item detected: ${item.name}`)
    current = id
    onItemDetected(item)
  }

  return { report, lose }
}
