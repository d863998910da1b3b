// @vitest-environment node
import { expect, it } from 'vitest'
import type { SensorHub } from '../../app/items/hubs/records.ts'
import type { Sent } from '../records.ts'
import { testPlatform } from '../testing.ts'

/**
 * The tests share this platform and change the same hub, so their order matters: the sensor that
 * is bound to the oven in one is dropped in the next.
 */
const { platform, ask, signIn } = await testPlatform()
const { hubs, items, sensors } = platform.records
const staff = await signIn('irene.castaldi@vorkanta.example')
const admin = await signIn('laura.benassi@valdorsa.example')
const service = 'vorkanta-hub/v1'
const hub = hubs.first(({ serial }) => serial === 'HB-2204-0117')!
/**
 * The administrator doesn't belong to group 41, so this hub is a 404 for him, while the staff can
 * read it.
 */
const foreign = hubs.first(({ groupId }) => groupId === 41)!

const readHub = async (token: string) => (await ask('GET', `${service}/hubs/${hub.id}`, token)).body as unknown as Sent<SensorHub>

// A person who is left out of the last column isn't asked at all.
it.each<[string, string, object | undefined, Partial<Record<'staff' | 'admin' | 'operator', number>>]>([
  ['GET', 'hubs', undefined, { staff: 200, admin: 200, operator: 403 }],
  ['GET', `hubs/${foreign.id}`, undefined, { staff: 200, admin: 404, operator: 403 }],
  ['GET', 'hubs/groups/1041', undefined, { staff: 200, admin: 403 }],
  ['GET', `hubs/${hub.id}/logs`, undefined, { staff: 200, admin: 403 }],
  ['PUT', `hubs/${hub.id}`, { serial: 'X', version: '1' }, { admin: 403 }],
  ['POST', `hubs/${foreign.id}/sensors`, [], { staff: 403, admin: 404 }],
])('answers %s %s by who asks', async (method, path, body, expected) => {
  const tokens = { staff, admin, operator: await signIn('marco.pellizzari@valdorsa.example') }
  for (const [person, status] of Object.entries(expected)) {
    // The person is part of both sides only so that a failure shows whose status was wrong.
    expect([person, (await ask(method, `${service}/${path}`, tokens[person as keyof typeof tokens], body)).status]).toEqual([
      person,
      status,
    ])
  }
})

it('binds sensors to items, none faster than it can', async () => {
  const oven = items.first(({ name }) => name === 'Oven')!
  const { sensors: own } = await readHub(admin)
  // Sends back the whole list of sensors, with the first bound to the oven and the others to
  // nothing, since only index 0 is falsy.
  const bind = (samplingSpeed: number) =>
    ask(
      'POST',
      `${service}/hubs/${hub.id}/sensors`,
      admin,
      own.map((sensor, index) => ({ ...sensor, item: index ? null : { id: oven.id, name: oven.name, samplingSpeed } })),
    )
  // Set directly in the record, so that the limit is known: 4 is below it and refused, 6 is
  // accepted.
  sensors.get(own[0]!.id).minSamplingSpeed = 5
  expect((await bind(4)).body.violationReport).toHaveProperty('sampling_speed')
  // A refused list must leave the bindings as they were read before it.
  expect((await readHub(admin)).sensors).toMatchObject(own.map(({ item }) => ({ item })))

  expect((await bind(6)).body.results).toMatchObject([
    { currentSamplingSpeed: 6, item: { id: oven.id, samplingSpeed: 6 } },
    { item: null },
    { item: null },
  ])
  expect((await ask('GET', `items/${oven.id}`, admin)).body.sensors).toEqual([
    { name: 'Infeed', type: 'PHOTOCELL', active: true, currentSamplingSpeed: 6 },
  ])
  expect((await ask('GET', `${service}/sensors?itemId=${oven.id}`, admin)).body.results).toMatchObject([{ name: 'Infeed' }])
  const setSpeed = async (minutes: number) =>
    (await ask('PUT', `${service}/sensors/${own[0]!.id}/samplingSpeed`, admin, { sensorId: own[0]!.id, minutes })).status
  // The speed is read last, after both requests, so 8 shows that the second one was stored. The 4
  // is refused here by the same minimum of 5 as above.
  expect([await setSpeed(4), await setSpeed(8), sensors.get(own[0]!.id).currentSamplingSpeed]).toEqual([400, 200, 8])
})

it('numbers the sensors that are added, and drops those that are left out', async () => {
  // Takes the first sensor out of the list; saving the others without it is what drops it.
  const {
    sensors: [first, ...others],
    ...rest
  } = await readHub(staff)
  const added = { name: 'Ejector', type: 'PHOTOCELL', minSamplingSpeed: 2 }
  const save = (list: object[], changes = {}) => ask('PUT', `${service}/hubs/${hub.id}`, staff, { ...rest, ...changes, sensors: list })
  expect((await save([{ ...added, minSamplingSpeed: 0 }])).body.violationReport).toHaveProperty('min_sampling_speed')
  const { body } = await save([...others, added])
  // The hub had three sensors. The new one gets number 4 although one is dropped in the same
  // request, and starts at its minimum speed.
  expect((body.sensors as object[]).at(-1)).toMatchObject({ name: 'Ejector', sequenceOrderNumber: 4, currentSamplingSpeed: 2, item: null })
  expect(sensors.find(first!.id)).toBeUndefined()
})

it('writes a log while it works, of the levels that are wanted', async () => {
  const logs = async (query = '') => (await ask('GET', `${service}/hubs/${hub.id}/logs?lim=20&${query}`, staff)).body
  const setLog = (activeLog: boolean, logLevel: string) =>
    ask('PUT', `${service}/hubs/${hub.id}/log`, staff, { id: hub.id, activeLog, logLevel })
  // The difference counts the new lines only while the log is below its maximum of 2000; in a full
  // log each new line pushes out the oldest and the length stays the same.
  const lengthAfterMinute = () => {
    const before = hub.log.length
    platform.pass(60_000)
    return hub.log.length - before
  }
  // A step writes one line at most, so twelve lines mean that at least twelve steps passed in the
  // minute.
  expect(lengthAfterMinute()).toBe(12)
  const [latest] = (await logs('level=TRACE')).results!
  // The answer begins with the newest line, while the record keeps it at the end.
  expect(latest).toEqual(hub.log.at(-1))
  // The level is a lower bound, so WARN brings ERROR as well. Both have to occur already, though
  // they come only every 31 and 89 steps.
  expect(new Set((await logs('level=WARN')).results!.map(({ level }) => level))).toEqual(new Set(['WARN', 'ERROR']))
  // The limit is inclusive: with the time of the oldest line, just that line is left.
  expect((await logs(`until_timestamp=${hub.log[0]!.creationTime}`)).results).toEqual([hub.log[0]])

  expect((await setLog(true, 'INFO')).body).toMatchObject({ activeLog: true, logLevel: 'INFO' })
  // Among twelve steps in a row there is one multiple of 12 and at most one each of 31 and 89, so
  // no more than three lines reach INFO.
  expect(lengthAfterMinute()).toBeLessThan(4)
  // TRACE would let every line through, so the 0 below is due to the log being switched off.
  await setLog(false, 'TRACE')
  expect(lengthAfterMinute()).toBe(0)
})
