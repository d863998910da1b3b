import { resolve } from 'node:path'
import type { Browser, Page } from '@playwright/test'
import { accounts } from '../../../platform/demo/accounts.ts'
import { startPlatform } from '../../../platform/server.ts'
import { build } from '../../build.ts'
import { type Measure, slowness, type Stretch, stretchBetween } from '../measurement.ts'
import { storedSession } from '../start/visitor.ts'

/** In milliseconds, with the CPU throttled to the speed of a phone. */
const limits = { stands: 700, holds: 200 }
const rounds = 3
/** Number of slowest pages that are always reported. */
const worst = 3

/** Accounts with different menus. */
const visitors = accounts.filter(({ role }) =>
  /^(?:system administrator|production .*|maintenance assistant|warehouse manager)$/.test(role),
)

/** Runs in the page: opens an address, and sets a mark at its last change, once nothing has changed for a while. */
async function goAndSettle(address: string) {
  let last = 0
  const observer = new MutationObserver(() => requestAnimationFrame(() => setTimeout(() => (last = performance.now()))))
  observer.observe(document.body, { childList: true, subtree: true, characterData: true })
  performance.mark('asked')
  const start = performance.now()
  location.hash = address
  // Ignores `LazyArticle`s, which are rendered later.
  const isWaiting = () =>
    !last || performance.now() < last + 400 || document.querySelector('main :is([aria-busy=true]:not(article), .q-spinner)') !== null
  do await new Promise(resolve => setTimeout(resolve, 50))
  while (isWaiting() && performance.now() < start + 8000)
  observer.disconnect()
  performance.mark('stands', { startTime: last })
}

/** Addresses in the side menu. Only one of its groups can be expanded at a time. */
async function readMenu(page: Page) {
  const menu = page.getByRole('navigation')
  const read = () => menu.getByRole('link').evaluateAll(links => links.map(link => (link as HTMLAnchorElement).hash))
  const addresses = await read()
  for (const group of await menu.locator('button[aria-expanded]').all()) {
    if ((await group.getAttribute('aria-expanded')) === 'false') await group.click()
    await page.waitForTimeout(500)
    addresses.push(...(await read()))
  }
  return [...new Set(addresses)]
}

async function visitAll(browser: Browser, origin: string, { email, role }: (typeof accounts)[number]) {
  const context = await browser.newContext({
    storageState: { cookies: [], origins: [{ origin, localStorage: [await storedSession(origin, email)] }] },
    viewport: { width: 1400, height: 900 },
  })
  const page = await context.newPage()
  const session = await context.newCDPSession(page)
  await page.goto(`${origin}/vorkanta-app/`)
  await page.getByRole('navigation').getByRole('link').first().waitFor()
  await page.waitForLoadState('networkidle')
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowness })
  const visits = new Map((await readMenu(page)).map(address => [address, [] as Stretch[]]))
  // The first round isn't counted: it loads the code, which the program normally prefetches.
  for (let round = 0; round <= rounds; round++) {
    for (const [address, stretches] of visits) {
      const stretch = await stretchBetween(session, ['asked', 'stands'], () => page.evaluate(goAndSettle, address))
      if (round) stretches.push(stretch)
    }
  }
  await context.close()
  return [...visits].map(([address, stretches]) => ({
    page: `${address.slice(1)} as ${role}`,
    // The minimum is the least affected by other programs.
    stands: Math.min(...stretches.map(({ tasks, idle }) => tasks.reduce((sum, time) => sum + time, idle))),
    holds: Math.min(...stretches.map(({ tasks }) => Math.max(...tasks))),
  }))
}

/** Measures all pages of the side menu at the speed of a phone. Reports those beyond the limits, and the slowest ones. */
const measure: Measure = async browser => {
  await build()
  const platform = await startPlatform({ program: resolve('dist') })
  const pages: Awaited<ReturnType<typeof visitAll>> = []
  for (const visitor of visitors) pages.push(...(await visitAll(browser, platform.address, visitor)))
  await platform.stop()
  const slowest = (kind: keyof typeof limits, what: string) =>
    pages
      .toSorted((first, second) => second[kind] - first[kind])
      .filter((page, place) => place < worst || page[kind] > limits[kind])
      .map(page => ({ what: `${page.page}: ${what}`, ours: page[kind], bare: limits[kind], limit: 1 }))
  return [...slowest('stands', 'from the click until it stands'), ...slowest('holds', 'the longest task')]
}
export default measure
