/*
 * Runs the scanner against a simulated phone, with fake timers and a mocked beacon service.
 * `startOn` queues the lists that the service will answer with, starts the scanner and returns two
 * helpers: `hear` plays a scan, `since` takes the new journal entries. Calls to the phone and the
 * scanner's callbacks go into the same journal, so the tests also check their order.
 */
import type { Beacon } from './records'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from '@/core/server/server'
import { browserDevice } from '@/device/browserDevice'
import { type Device, replaceDevice } from '@/device/device'
import { fakeDevice } from '@/device/fakeDevice'
import { getBeacons } from './BeaconsService'
import { start, stop } from './BleScannerService'

vi.mock('./BeaconsService')

const hours = (count: number) => count * 60 * 60 * 1000

/**
 * Short form of a beacon record. `within` is the trigger distance, and without `item` the beacon
 * is assigned to nothing.
 */
interface Known {
  id: number
  minor: number | string
  item?: string | null
  within?: number
  code?: string
}

const beacon = ({ id, minor, item = null, within = 5, code = 'uuid-1' }: Known) =>
  ({
    id,
    major: 1,
    minor,
    code,
    itemAssociation: item === null ? null : { item: { id: id + 100, name: item }, triggerDistance: within },
  }) as unknown as Beacon

const lathe = { id: 1, minor: 1, item: 'Lathe' }
const press = { id: 2, minor: 2, item: 'Press', within: 3 }

/**
 * Answers for the coming calls of `getBeacons`, one per load; `failure` makes that load fail.
 */
const answers: (Known[] | 'failure')[] = []

/** Starts the scanner on a simulated phone; the journal also contains the callbacks. */
async function startOn({ bluetooth = true, ...changes }: Partial<Device> & { bluetooth?: boolean }, ...lists: typeof answers) {
  answers.push(...lists)
  const phone = fakeDevice(changes)
  phone.ranging.isBluetoothEnabled = () => Promise.resolve(bluetooth)
  replaceDevice(phone.device)
  start(
    item => phone.journal.push(`near ${item.name}`),
    () => phone.journal.push('lost'),
  )
  // Advancing by zero lets pending promises settle, so the first load is over before a test reads
  // the journal.
  await vi.advanceTimersByTimeAsync(0)
  return {
    /** New entries of the journal since the last call. */
    since: () => phone.journal.splice(0),
    /** Simulates a scan with these beacons. */
    hear: (...heard: [minor: number, accuracy: number][]) => phone.hear(heard.map(([minor, accuracy]) => ({ major: 1, minor, accuracy }))),
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  // The reset also drops recorded calls, since some tests count them.
  vi.mocked(getBeacons)
    .mockReset()
    .mockImplementation(() => {
      const list = answers.shift()
      // Reached if the scanner loads more often than the test has prepared for.
      if (!list) throw new Error('Asked too often')
      return list === 'failure' ? Promise.reject(new ServerError(500)) : Promise.resolve({ results: list.map(beacon) } as never)
    })
})
afterEach(() => {
  // Ends the scanner while the fake timers that hold its reload interval are still in place.
  stop()
  // Every prepared answer must have been used; `splice` also empties the queue for the next test.
  expect(answers.splice(0)).toEqual([])
  vi.useRealTimers()
})

type Rounds = [heard: [minor: number, accuracy: number][], tells: string[]][]

// Lathe counts below a distance of 5, Press below 3. In the first case both are in range at 4 and
// 2.5, so Press wins; Lathe takes over at 2, and hearing it again at 1.8 tells nothing new. Where
// two records share a beacon, the last one in range counts: at 2 that is Press, but at 4 only
// Lathe is left.
it.each<[string, Known[], Rounds]>([
  [
    'the nearest of several, once, until it is another one or none',
    [lathe, press],
    [
      [
        [
          [1, 4],
          [2, 2.5],
        ],
        ['near Press'],
      ],
      [
        [
          [1, 2],
          [2, 2.5],
        ],
        ['near Lathe'],
      ],
      [[[1, 1.8]], []],
      [[], ['lost']],
      [[], []],
    ],
  ],
  [
    'nothing at the trigger distance itself',
    [lathe],
    [
      [[[1, 5]], []],
      [[[1, 4.99]], ['near Lathe']],
      [[[1, 5]], ['lost']],
    ],
  ],
  [
    'the one heard first of two equally near',
    [lathe, press],
    [
      [
        [
          [2, 1],
          [1, 1],
        ],
        ['near Press'],
      ],
    ],
  ],
  [
    'the last of two records for one beacon',
    [lathe, { ...press, minor: 1 }],
    [
      [[[1, 2]], ['near Press']],
      [[[1, 4]], ['near Lathe']],
    ],
  ],
  [
    'the same item again at its other beacon',
    [lathe, { ...lathe, id: 3, minor: 3 }],
    [
      [[[1, 1]], ['near Lathe']],
      [[[3, 1]], ['near Lathe']],
    ],
  ],
  ['a beacon whatever its own UUID', [press, { ...lathe, code: 'uuid-2' }], [[[[1, 1]], ['near Lathe']]]],
  ['a beacon whose numbers come as texts', [{ ...lathe, minor: '1' }], [[[[1, 1]], ['near Lathe']]]],
  [
    'no noAssociation or unknown beacon',
    [{ id: 1, minor: 1 }],
    [
      [
        [
          [1, 1],
          [9, 0.1],
        ],
        [],
      ],
    ],
  ],
])('reports %s', async (_, known, rounds) => {
  const { hear, since } = await startOn({}, known)
  expect(since()).toEqual(['ranging | uuid-1'])
  // The rounds share one scanner, so each starts with the nearest item that the previous one left.
  for (const [heard, tells] of rounds) {
    hear(...heard)
    expect(since()).toEqual(tells)
  }
})

// The five answers are used at 0, 6, 12, 18 and 24 hours.
it("reloads the beacons every six hours, and doesn't scan without any", async () => {
  const { hear, since } = await startOn({}, [lathe], [{ ...press, code: 'uuid-2' }], 'failure', [], [lathe])
  expect(since()).toEqual(['ranging | uuid-1'])
  // One millisecond before the period ends, nothing may have happened yet.
  await vi.advanceTimersByTimeAsync(hours(6) - 1)
  expect(since()).toEqual([])

  await vi.advanceTimersByTimeAsync(1)
  expect(since()).toEqual(['ranging ends', 'ranging | uuid-2'])
  // Lathe is missing from the new list, so its beacon is now unknown.
  hear([1, 1])
  expect(since()).toEqual([])
  hear([2, 1])
  expect(since()).toEqual(['near Press'])

  // Covers the failed load and the empty one. Ranging ends once, at the start of the failed load;
  // the empty one finds nothing left to end.
  await vi.advanceTimersByTimeAsync(hours(12))
  hear()
  expect(since()).toEqual(['ranging ends'])
  await vi.advanceTimersByTimeAsync(hours(6))
  expect(since()).toEqual(['ranging | uuid-1'])
  hear()
  // Press was still the current item: reloading doesn't report a loss, only the next scan without
  // it does.
  expect(since()).toEqual(['lost'])
})

it('hides the notice and stops scanning after `stop`', async () => {
  const { hear, since } = await startOn({}, [lathe])
  hear([1, 1])
  // Drops the entries from starting and detecting, so that the next check sees only what `stop`
  // causes.
  since()
  stop()
  expect(since()).toEqual(['lost', 'ranging ends'])
  hear([1, 1])
  await vi.advanceTimersByTimeAsync(hours(12))
  // A second `stop` must find nothing left to report or end.
  stop()
  expect(since()).toEqual([])
  expect(getBeacons).toHaveBeenCalledOnce()
})

it("doesn't start scanning if it was stopped while the beacons were loading", async () => {
  // Keeps the first load pending until the test resolves it, after `stop`.
  const { promise, resolve } = Promise.withResolvers<never>()
  vi.mocked(getBeacons).mockReturnValueOnce(promise)
  const { since } = await startOn({})
  stop()
  resolve({ results: [beacon(lathe)] } as never)
  await vi.advanceTimersByTimeAsync(hours(6))
  expect(since()).toEqual([])
})

// The third value tells whether the beacons are requested at all: without ranging, the scanner
// gives up before loading. With Bluetooth off, it shows the alert but still starts ranging.
it.each<[string, Parameters<typeof startOn>[0], boolean, string[]]>([
  ['an iPhone', { isAndroid: false, isIos: true }, true, ['asks for location', 'ranging | uuid-1']],
  [
    'a phone whose Bluetooth is off',
    { bluetooth: false },
    true,
    ['alert | bluetooth_disabled | ask_to_enable_bluetooth', 'ranging | uuid-1'],
  ],
  ['an app that was packaged without ranging', { beaconRanging: () => Promise.resolve(undefined) }, false, []],
  ['a browser', browserDevice, false, []],
])('on %s', async (_, changes, asks, sees) => {
  // Queues a list only where a request is expected, as leftover answers fail the test.
  const { since } = await startOn(changes, ...(asks ? [[lathe]] : []))
  expect(since()).toEqual(sees)
  expect(getBeacons).toHaveBeenCalledTimes(asks ? 1 : 0)
})
