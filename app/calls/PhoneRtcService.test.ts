import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { type Platform, startPlatform } from '../../platform/server'

const facts = vi.hoisted(() => ({ browser: 'Chrome 120', vrkId: '' }))
vi.mock('@/device/browserFacts', () => ({ getBrowserVersion: () => facts.browser }))
vi.mock('@/core/session/vrkAuthenticationService', () => ({ ready: Promise.resolve(facts) }))

let platform: Platform
beforeAll(async () => {
  platform = await startPlatform()
  facts.vrkId = [...platform.records.users][0]!.vrkId
})
afterAll(() => platform.stop())
beforeEach(() => { facts.browser = 'Chrome 120' })

/** Loads the program anew, as another window does. */
async function openProgram() {
  vi.resetModules()
  const { appConfig } = await import('@/core/settings')
  appConfig.signalingPath = platform.address
  const { toasts } = await import('@/core/toasts/toasts')
  const presence = await import('./PhoneRtcService')
  await presence.startPresence()
  return { ...presence, toasts, becomes: (status: string) => vi.waitFor(() => expect(presence.getConnectionStatus()).toBe(status)) }
}

it('keeps a user present from one device at a time', async () => {
  const office = await openProgram()
  await office.becomes('CONNECTED')

  const workshop = await openProgram()
  await workshop.becomes('ERROR')
  expect(office.getConnectionStatus()).toBe('CONNECTED')

  await workshop.login(true)
  await workshop.becomes('CONNECTED')
  await office.becomes('ERROR')

  workshop.logout()
  expect(workshop.getConnectionStatus()).toBe('NOT_CONNECTED')
  await vi.waitFor(async () => {
    await office.login()
    expect(office.getConnectionStatus()).toBe('CONNECTED')
  })
  office.logout()
})

it('takes no late answer for presence', async () => {
  const phone = await openProgram()
  await phone.becomes('CONNECTED')
  phone.logout()
  await phone.login()
  phone.logout()
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(phone.getConnectionStatus()).toBe('NOT_CONNECTED')
})

it.each([['Firefox 49'], ['Opera 41'], ['Chrome 49']])('connects in %s', async (browser) => {
  facts.browser = browser
  const program = await openProgram()
  await program.becomes('CONNECTED')
  program.logout()
})

it.each([['Firefox 48'], ['Chrome 48'], ['Edge 18'], ['Safari 605']])('only warns in %s', async (browser) => {
  facts.browser = browser
  const { toasts, getConnectionStatus } = await openProgram()
  expect(toasts).toMatchObject([{ kind: 'warning' }])
  expect(getConnectionStatus()).toBe('NOT_CONNECTED')
})
