/*
 * Checks the requests that the hub and beacon services send, without a server. Each row of the
 * table makes one call, and the test compares the method, address and body that reached the
 * replaced `fetch`. What the calls return isn't checked.
 */
import type { GroupId, GroupVrkId, Id, ItemId } from '@/core/ids'
import type { HubId, Sensor } from './records'
import { afterEach, expect, it, vi } from 'vitest'
import { associateItem, getBeacons, saveBeacon } from '../beacons/BeaconsService'
import { filterOf, noChoice } from '../beacons/beaconsChoice'
import * as HubsService from './HubsService'

// With `ADMIN` held, `getBeacons` asks for the full list instead of `/accessibleStations`.
vi.mock('@/core/session/permissions', () => ({ holds: (name: string) => name === 'ADMIN' }))
/**
 * One reply has to suit all calls, lists and logs alike. It is created anew each time, because the
 * body of a `Response` can be read only once.
 */
const ask = vi
  .spyOn(window, 'fetch')
  .mockImplementation(() => Promise.resolve(Response.json({ results: [], paginationInfo: {}, levels: [] })))
// Forgets the calls but keeps the replaced implementation.
afterEach(() => ask.mockClear())

/**
 * The ids of hub, sensor, beacon, group and item all differ, so a mixed-up one shows in the
 * address or body.
 */
const hub = 3 as HubId
const sensor = 5 as Id<'sensor'>
const beacon = 9 as Id<'beacon'>
const group = { id: 7 as GroupId, vrkId: 'G1' as GroupVrkId, name: 'North' }
const page = { pag: 2, lim: 15, search: '' }
const item = { id: 4 as ItemId, name: 'Oven' }

// Each row holds a title, the call, the method with the address, and the body if one is sent.
// Saving a hub without an id gives a POST, with id 3 a PUT to `hubs/3`. A group is part of the
// path for hubs, as `G1`, but a parameter for beacons, as `groupId=7`. The battery range repeats
// its parameter, once per bound.
it.each<[string, () => Promise<unknown>, string, unknown?]>([
  ['hubs', () => HubsService.getHubs(page, {}), 'GET vorkanta-hub/v1/hubs?pag=2&lim=15'],
  ['the hubs of a group', () => HubsService.getHubs(page, { group }), 'GET vorkanta-hub/v1/hubs/groups/G1?pag=2&lim=15'],
  [
    'a new hub',
    () => HubsService.saveHub({ serial: 'H', topics: [], sensors: [] }),
    'POST vorkanta-hub/v1/hubs',
    { serial: 'H', topics: [], sensors: [] },
  ],
  ['a changed hub', () => HubsService.saveHub({ id: hub, sensors: [] }), 'PUT vorkanta-hub/v1/hubs/3', { id: 3, sensors: [] }],
  [
    'bound sensors',
    () => HubsService.saveSensors(hub, [{ id: sensor, item: null } as Sensor]),
    'POST vorkanta-hub/v1/hubs/3/sensors',
    [{ id: 5, item: null }],
  ],
  ['the sensors of an item', () => HubsService.getAvailableSensors(item.id), 'GET vorkanta-hub/v1/sensors?itemId=4'],
  [
    'a sampling speed',
    () => HubsService.editSamplingSpeed({ id: sensor, samplingSpeed: 10 }),
    'PUT vorkanta-hub/v1/sensors/5/samplingSpeed',
    { sensorId: 5, minutes: 10 },
  ],
  [
    'log lines',
    () => HubsService.getLogs(hub, { pag: 1, lim: 20 }, { level: 'TRACE' }),
    'GET vorkanta-hub/v1/hubs/3/logs?level=TRACE&pag=1&lim=20',
  ],
  [
    'the state of a log',
    () => HubsService.setLog(hub, { activeLog: false, logLevel: 'TRACE' }),
    'PUT vorkanta-hub/v1/hubs/3/log',
    { id: 3, activeLog: false, logLevel: 'TRACE' },
  ],

  [
    'beacons',
    () => getBeacons(page, filterOf(noChoice)),
    'GET vorkanta-core/v1/proximityBeacons?batteryLevel=0&batteryLevel=100&pag=2&lim=15',
  ],
  [
    'the beacons of a group',
    () => getBeacons({}, filterOf({ batteryLevel: [5, 20], group: group as never })),
    'GET vorkanta-core/v1/proximityBeacons?batteryLevel=5&batteryLevel=20&groupId=7',
  ],
  ['an empty beacon', () => saveBeacon({}), 'POST vorkanta-core/v1/proximityBeacons', {}],
  [
    'a bound beacon',
    () => associateItem(beacon, { item, triggerDistance: 20 }),
    'PUT vorkanta-core/v1/proximityBeacons/9/associateItem',
    { item, triggerDistance: 20 },
  ],
])('requests %s', async (_, call, expected, body) => {
  await call()
  const [address, { method, body: sent } = {}] = ask.mock.lastCall!
  // Cuts off the first character of the address, so the expected ones start with the service's
  // name.
  expect(`${method} ${(address as string).slice(1)}`).toBe(expected)
  // Without a body, `sent` stays undefined and matches the value missing from the row.
  expect(sent && JSON.parse(sent as string)).toEqual(body)
})
