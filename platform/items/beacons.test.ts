// @vitest-environment node
import { expect, it } from 'vitest'
import { testPlatform } from '../testing.ts'

/**
 * Both tests use this one platform. The lists of the first are exact, so it has to run before the
 * second, which registers another beacon for group 12.
 */
const { platform, ask, signIn } = await testPlatform()
const admin = 'laura.benassi@valdorsa.example'
const staff = 'irene.castaldi@vorkanta.example'

const turning = ['Lathe TR-40', 'Lathe TR-42', 'Lathe TR-60', 'Machining centre MC-5']
/**
 * The nulls stand for beacons that aren't bound to an item.
 */
const all = [...turning, 'Press PR-12', 'Test bench A', 'Oven', 'Compressor 1', 'Chiller', null, null]

it.each<[string, string, string, (string | null)[] | 403]>([
  ['an administrator', admin, 'proximityBeacons', all],
  ['a super administrator', staff, 'proximityBeacons?groupId=12', all],
  ['a super administrator', staff, 'proximityBeacons?groupId=41&batteryLevel=10&batteryLevel=70', [null, null]],
  ['another group', 'helen.marwick@dalvorne.example', 'proximityBeacons', []],
  ['an operator', 'marco.pellizzari@valdorsa.example', 'proximityBeacons', 403],
  ['an operator', 'marco.pellizzari@valdorsa.example', 'proximityBeacons/accessibleStations', turning],
  ['a customer', 'anna.rovaris@rovo.example', 'proximityBeacons/accessibleStations', []],
])('gives %s (%s) the beacons of %s that he may see', async (_, username, path, expected) => {
  const { status, body } = await ask('GET', path, await signIn(username))
  const places = body.results?.map(({ itemAssociation }) => (itemAssociation as { item: { name: string } } | null)?.item.name ?? null)
  // A refusal has no results, so its status is compared instead. An empty list stays a list, which
  // keeps "may ask but sees nothing" apart from 403.
  expect(places ?? status).toEqual(expected)
})

it('lets the staff register beacons and the administrator bind them, which a new owner undoes', async () => {
  const [asStaff, asAdmin] = [await signIn(staff), await signIn(admin)]
  const { items, beacons, groups } = platform.records
  const form = { description: 'Gate', major: 2, minor: 7, code: '6a1f', group: { vrkId: groups.get(12).vrkId } }
  // The form is complete, so the 403 is due to who asks and not to what is sent.
  expect((await ask('POST', 'proximityBeacons', asAdmin, form)).status).toBe(403)
  expect((await ask('POST', 'proximityBeacons', asStaff, {})).body.violationReport).toHaveProperty('uuid')
  // 65,535 is the largest number that fits into 16 bits, and this is one more. toEqual also makes
  // sure that no other field is reported.
  expect((await ask('POST', 'proximityBeacons', asStaff, { ...form, major: 65_536 })).body.violationReport).toEqual({
    major: [expect.any(String)],
  })
  const { body: saved } = await ask('POST', 'proximityBeacons', asStaff, form)
  // This is the stored record, not an answer, so the checks below see what each request has
  // changed in it.
  const beacon = beacons.get(saved.id)

  const lathe = items.first(({ name }) => name === 'Lathe TR-40')!
  const foreign = items.first(({ groupId }) => groupId !== 12)!
  const bind = async (item: object | null, triggerDistance = 3) =>
    (await ask('PUT', `proximityBeacons/${beacon.id}/associateItem`, asAdmin, { item, triggerDistance })).status
  // The elements are evaluated in order, so itemId is read after both requests and shows that
  // neither refusal has bound anything. An item of another group answers 404, as if it didn't
  // exist.
  expect([await bind(foreign), await bind(lathe, 21), beacon.itemId]).toEqual([404, 400, null])
  expect([await bind(lathe), beacon.itemId]).toEqual([200, lathe.id])
  expect([await bind(null), beacon.itemId]).toEqual([200, null])

  // The beacon was released just above, so it is bound again; otherwise the null at the end would
  // prove nothing.
  await bind(lathe)
  await ask('PUT', `proximityBeacons/${beacon.id}`, asStaff, { ...form, group: { vrkId: groups.get(41).vrkId } })
  expect(beacon).toMatchObject({ groupId: 41, itemId: null })
})
