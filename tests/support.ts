import { resolve } from 'node:path'
import { test as base, type BrowserContextOptions, expect, type Locator, type Page } from '@playwright/test'
import type { EmptyMembers } from '../platform/core/interference.ts'
import { type Platform, startPlatform } from '../platform/server.ts'

export { expect } from '@playwright/test'

export const people = {
  admin: 'laura.benassi@valdorsa.example',
  italianAdmin: 'giorgio.tamburini@valdorsa.example',
  productionManager: 'chiara.montesi@valdorsa.example',
  operator: 'marco.pellizzari@valdorsa.example',
  assemblyOperator: 'elena.zanforlin@valdorsa.example',
  turner: 'nicola.vianello@valdorsa.example',
  maintenanceManager: 'valentina.orsatti@valdorsa.example',
  maintenanceAssistant: 'katarzyna.nowicka@valdorsa.example',
  maintenanceOperator: 'michela.toffanin@valdorsa.example',
  warehouseManager: 'alessia.marangon@valdorsa.example',
  customerAdmin: 'anna.rovaris@rovo.example',
  dalvorneAdmin: 'helen.marwick@dalvorne.example',
  newAdmin: 'vittorio.nardelli@arcoverde.example',
  superAdmin: 'irene.castaldi@vorkanta.example',
  salesAgent: 'tommaso.reggiani@vorkanta.example',
}

/** Waits until the shell is ready to be used. */
async function signIn(page: Page, platform: Platform, username: string, address = '') {
  await page.goto(`${platform.address}/vorkanta-app/#/login`)
  await page.getByLabel('Email', { exact: true }).fill(username)
  await page.getByLabel('Password').fill('Demo2026')
  await page.getByRole('button', { name: 'Login' }).click()
  await expect(page.getByRole('banner')).toBeVisible()
  await expect(page.locator('.splash')).toHaveCount(0)
  if (address) await page.goto(`${platform.address}/vorkanta-app/#${address}`)
}

export const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
/** Presses a button that asks before it does anything. */
export async function confirm(page: Page, name: string) {
  await press(page, name)
  await press(page, 'Confirm')
  await expect(page.getByRole('dialog')).toHaveCount(0)
}
/** Takes an action from a record's menu. */
export async function act(place: Page | Locator, name: string, action: string | RegExp) {
  await place.getByRole('button', { name: `Actions: ${name}`, exact: true }).click()
  await ('page' in place ? place.page() : place).getByRole('menuitem', { name: action }).click()
}
/** Takes the first that is found for a text. */
export async function choose(field: Locator, text: string) {
  await field.fill(text)
  await field.page().getByRole('option', { name: text }).first().click()
}

/** Lets the server do what it is asked at the address, but keeps that answer and all later ones until the test calls back. */
export async function loseAnswers(page: Page, address: string, method = 'POST') {
  let isLost = false
  const requests = /\/vorkanta-[a-z-]+\/v1\//
  await page.route(requests, async route => {
    const request = route.request()
    if (!isLost && !(request.method() === method && new URL(request.url()).pathname.endsWith(`/${address}`))) return route.fallback()
    if (!isLost) {
      isLost = true
      await route.fetch()
    }
    await route.abort()
  })
  return () => page.unroute(requests)
}

/** Of the session that a page has stored. */
export const tokenOf = (page: Page) =>
  page.evaluate(() => (JSON.parse(localStorage.getItem('vorkanta-logged-user')!) as { accessToken: string }).accessToken)

/** Collects whatever a page complains of, until the answer is called. */
function watch(page: Page, provokes: RegExp | undefined) {
  const faults: string[] = []
  page.on('pageerror', error => faults.push(error.stack ?? error.message))
  // Refused requests and cut networks are part of many a test; anything else on the console is a fault.
  page.on('console', message => {
    const text = message.text()
    if (message.type() === 'error' && !/^Failed to load resource|ERR_INTERNET_DISCONNECTED/.test(text) && !provokes?.test(text))
      faults.push(text)
  })
  return () => expect(faults).toEqual([])
}

interface Fixtures {
  /** What a test provokes on the console, beside refused requests. */
  provokes: RegExp | undefined
  /** How the platform sends members that hold nothing. */
  emptyMembers: EmptyMembers
  /** A platform of the test's own. */
  platform: Platform
  /** Signs in and opens an address of the program. */
  signIn: (username: string, address?: string) => Promise<void>
  /** Signs another person in, on a device of his own. */
  join: (username: string, address?: string, options?: BrowserContextOptions) => Promise<Page>
}

export const test = base.extend<Fixtures>({
  provokes: [undefined, { option: true }],
  emptyMembers: [(process.env.EMPTY_MEMBERS as EmptyMembers) ?? 'whole', { option: true }],
  // Started before the page and so stopped after it, which would complain of lost connections.
  platform: [
    async ({ emptyMembers }, use) => {
      const platform = await startPlatform({ program: resolve(process.env.DIST ?? 'dist'), feedable: true })
      platform.sendEmptyMembers(emptyMembers)
      await use(platform)
      await platform.stop()
    },
    { auto: true },
  ],
  signIn: ({ page, platform }, use) => use((username, address) => signIn(page, platform, username, address)),
  page: async ({ page, provokes }, use) => {
    const expectCalm = watch(page, provokes)
    await use(page)
    expectCalm()
  },
  join: async ({ browser, platform, provokes }, use) => {
    const guests: { page: Page; expectCalm: () => void }[] = []
    await use(async (username, address, options) => {
      const page = await (await browser.newContext(options)).newPage()
      guests.push({ page, expectCalm: watch(page, provokes) })
      await signIn(page, platform, username, address)
      return page
    })
    for (const { page, expectCalm } of guests) {
      await page.context().close()
      expectCalm()
    }
  },
})
