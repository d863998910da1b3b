// @vitest-environment node
import { expect, it } from 'vitest'
import { testPlatform } from '../testing.ts'

/**
 * Asks for the recap of single items as three users, and checks that it joins the parts of several
 * modules. A part is null if the module has nothing to tell or the user doesn't work in it.
 */
const {
  platform: { records },
  ask,
  signIn,
} = await testPlatform()
const idOf = (name: string) => records.items.first(item => item.name === name)!.id
/**
 * `map` gives an array of unknown length, so the cast promises the three tokens.
 */
const [admin, operator, customer] = (await Promise.all(
  ['laura.benassi@valdorsa.example', 'marco.pellizzari@valdorsa.example', 'anna.rovaris@rovo.example'].map(signIn),
)) as [string, string, string]

it('joins what the modules know of an item, as far as the user works in them', async () => {
  const line = await ask('GET', `recap/${idOf('Turning line 1')}?max=4`, admin)
  expect(line.body).toMatchObject({
    item: { name: 'Turning line 1', type: 'LINE' },
    modulesInfo: {
      mnt: { planned: { activities: [] } },
      prd: { totalStagesNumber: 3, currentStage: { name: 'Turning', status: 'ACTIVE' } },
      prc: null,
    },
  })
  const lathe = await ask('GET', `recap/${idOf('Lathe TR-40')}?max=2`, admin)
  expect(lathe.body).toMatchObject({
    modulesInfo: {
      mnt: { unplanned: { requests: [{ title: 'Spindle runs hot' }] } },
      prd: null,
      tel: { telemetrized: true, furtherProperties: true },
    },
  })

  // The administrator got maintenance data for this same line, so the null here comes from the
  // user's roles.
  const seen = await ask('GET', `recap/${idOf('Turning line 1')}`, operator)
  expect(seen.body).toMatchObject({ modulesInfo: { mnt: null, prd: { totalStagesNumber: 3 } } })
})

it.each([
  ['of another company', customer, 'Turning line 1', 403, 31],
  ['on which the user has no role', operator, 'Chiller', 403, 32],
  ['that is none', admin, '', 404, 40],
])('refuses an item %s', async (_, token, name, status, code) => {
  // An empty name asks for the id "sku", which isn't a number and must give 404.
  expect(await ask('GET', `recap/${name ? idOf(name) : 'sku'}`, token)).toMatchObject({ status, body: { code } })
})
