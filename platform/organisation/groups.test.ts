// @vitest-environment node
import { expect, it } from 'vitest'
import { testPlatform } from '../testing.ts'

/**
 * The tests share one platform, so records that one test adds, such as the third contract, are
 * still there in the next.
 */
const { platform, ask, login, signIn } = await testPlatform()
const admin = await signIn('laura.benassi@valdorsa.example')
const staff = await signIn('irene.castaldi@vorkanta.example')

it('founds a customer whose own people then work in it', async () => {
  const { body: customer } = await ask('POST', 'groups', admin, { name: 'Cantina Belriso' })
  expect(customer).toMatchObject({ name: 'Cantina Belriso', active: true, usedUsersNumber: 0, createdItemsNumber: 0 })
  // A group has two ids. The requests below send the vrkId, while the user's group comes back with
  // the numeric id.
  expect(customer.vrkId).not.toBe(String(customer.id))
  expect(customer.vrkId).not.toContain('-')

  const password = 'Strong26'
  const { body: user } = await ask('POST', 'users', admin, {
    firstName: 'Diego',
    surname: 'Test',
    email: 'diego@belriso.example',
    password,
    passwordConfirmation: password,
    vrkRoles: [{ code: 'SYSTEM_ADMINISTRATOR' }],
    categories: [{ id: 2001, description: 'Office' }],
    group: { id: customer.vrkId },
  })
  // The array must match in length too, so the platform role has brought no category of its own.
  // The tag's id isn't compared, just its text.
  expect(user).toMatchObject({ group: { id: customer.id }, categories: [{ description: 'Office' }] })
  await ask('POST', 'items', admin, { name: 'Bottling', type: 'GENERIC', ownerGroup: { id: customer.vrkId } })
  expect((await ask('GET', `groups/${String(customer.vrkId)}`, admin)).body).toMatchObject({ usedUsersNumber: 1, createdItemsNumber: 1 })

  // Signing in as the new user shows that the password sent above works, and lets the next request
  // read the group from inside.
  const { body: session } = await login('diego@belriso.example', password)
  expect((await ask('GET', 'groups/ownGroup', String(session.accessToken))).body).toMatchObject({
    name: 'Cantina Belriso',
    supplier: { name: 'Meccanica Valdorsa' },
    modules: { MNT: { usedUsersNumber: 0 } },
    contract: { latestVersion: false },
  })
})

it('asks for the agreement again when there is a newer one', async () => {
  const customer = await signIn('anna.rovaris@rovo.example')
  const accepted = async () => {
    const { body } = await ask('GET', 'groups/ownGroup', customer)
    // The pair holds the customer's own state first and its supplier's second.
    return [body, body.supplier].map(group => (group as { contract: { latestVersion: boolean } }).contract.latestVersion)
  }
  expect(await accepted()).toEqual([true, true])
  const { id } = platform.records.contracts.add({ text: { en: 'Third version', it: 'Terza versione' } })
  // Adding a contract is enough to make both acceptances outdated, since just the last contract
  // counts as the latest.
  expect(await accepted()).toEqual([false, false])
  // The administrator accepts for his own group, which is the customer's supplier, so just the
  // second value turns true again.
  await ask('POST', `q6e-auth-web/v1/groupContracts/${id}/acceptance`, admin)
  expect(await accepted()).toEqual([false, true])
})

it.each([
  ['with telemetry and SDK', { modules: { TEL: {}, MNT: {} }, sdkAccountActive: true, serviceSupplier: true }, true, 2],
  ['without them', { modules: { PRD: {}, MNT: null }, sdkAccountActive: false, serviceSupplier: true }, false, 0],
])('issues the accounts of a group %s', async (_, changes, hasBroker, accounts) => {
  // Both rows send serviceSupplier as true, but the second expects false back: the modules sent
  // along decide whether it holds.
  const { body } = await ask('PUT', 'management/groups/1077', staff, { name: 'Dalvorne', vatNumber: '1', ...changes })
  expect([body.telemetryInfo !== null, body.serviceSupplier]).toEqual([hasBroker, hasBroker])
  // The accounts are read by a user of the group itself, although staff made the change. Two are
  // expected when the SDK is active: one to read and one to write.
  const sdk = await ask('GET', 'groups/ownGroup/sdk', await signIn('helen.marwick@dalvorne.example'))
  expect(sdk.body.accounts).toHaveLength(accounts)
})
