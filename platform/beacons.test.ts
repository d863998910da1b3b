// @vitest-environment node
import { expect, it } from 'vitest'
import { testPlatform } from './testing.ts'

const { ask, signIn } = await testPlatform()

const turning = ['Lathe TR-40', 'Lathe TR-42', 'Lathe TR-60', 'Machining centre MC-5']
const all = [...turning, 'Press PR-12', 'Test bench A', 'Oven', 'Compressor 1', 'Chiller', null, null]

it.each<[string, string, string, (string | null)[] | 403]>([
  ['an administrator', 'laura.benassi@valdorsa.example', 'proximityBeacons', all],
  ['a super administrator', 'irene.castaldi@vorkanta.example', 'proximityBeacons', all],
  ['another group', 'helen.marwick@dalvorne.example', 'proximityBeacons', []],
  ['an operator', 'marco.pellizzari@valdorsa.example', 'proximityBeacons', 403],
  ['an operator', 'marco.pellizzari@valdorsa.example', 'proximityBeacons/accessibleStations', turning],
  ['a customer', 'anna.rovaris@rovo.example', 'proximityBeacons/accessibleStations', []],
])('gives %s (%s) the beacons of %s that he may see', async (_, username, path, expected) => {
  const { status, body } = await ask('GET', path, await signIn(username))
  const places = body.results?.map(({ itemAssociation }) => (itemAssociation as { item: { name: string } } | null)?.item.name ?? null)
  expect(places ?? status).toEqual(expected)
})
