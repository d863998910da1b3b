import { resolve } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'
import type { Browser, Page } from '@playwright/test'
import { startPlatform } from '../../../platform/server.ts'
import { build } from '../../build.ts'
import type { Measure } from '../measurement.ts'
import { storedSession } from '../start/visitor.ts'

/** Two minutes of a shift go by in a second, for the plant and for the page alike. */
const haste = 120
const hour = 3_600_000 / haste

/** Runs in the page before the program. */
function hurry(haste: number) {
  const [real, start] = [Date.now.bind(Date), Date.now()]
  Date.now = () => start + (real() - start) * haste
  const [later, everySo] = [setTimeout.bind(window), setInterval.bind(window)]
  // Short waits are for the screen, which draws as fast as ever.
  const shorten = (time = 0) => (time >= 1000 ? time / haste : time)
  window.setTimeout = ((run: TimerHandler, time?: number) => later(run, shorten(time))) as typeof setTimeout
  window.setInterval = ((run: TimerHandler, time?: number) => everySo(run, shorten(time))) as typeof setInterval
}

/** What is still in use, in megabytes. */
async function heapOf(page: Page) {
  const session = await page.context().newCDPSession(page)
  // What a finaliser held goes at the second time.
  for (let round = 0; round < 2; round++) await session.send('HeapProfiler.collectGarbage')
  const { usedSize } = await session.send('Runtime.getHeapUsage')
  await session.detach()
  return usedSize / 1e6
}

async function watchDay(browser: Browser, origin: string, address: string, text = 'Milling line') {
  const context = await browser.newContext({
    storageState: { cookies: [], origins: [{ origin, localStorage: [await storedSession(origin)] }] },
  })
  const page = await context.newPage()
  await page.addInitScript(hurry, haste)
  await page.goto(`${origin}/vorkanta-app/#${address}`)
  await page.getByText(text).first().waitFor()
  await pause(hour)
  const first = await heapOf(page)
  await pause(7 * hour)
  const last = await heapOf(page)
  await context.close()
  return { ours: last, bare: first, limit: 1.1, unit: 'MB' }
}

/** A page that stays open for a shift must not grow, while pieces are counted, stages end and notices arrive. */
const measure: Measure = async browser => {
  await build()
  const platform = await startPlatform({ program: resolve('dist'), speed: haste })
  const line = platform.records.items.first(({ name }) => name === 'Milling line')!
  const map = platform.records.telMaps.first(({ name }) => name === 'Machining hall')!
  const addresses = {
    'the lines page': '/prd/admin/lines',
    'the page of a line': `/prd/admin/lines/${line.id}`,
    'live values': `/tel/admin/items/${line.id}`,
    'live charts': `/tel/admin/items/${line.id}?pageType=GRAPHS`,
    'a map with live values': `/tel/admin/maps/${map.id}`,
  }
  const days = await Promise.all(
    Object.entries(addresses).map(async ([what, address]) => ({
      what: `eight hours of ${what}, beside the first`,
      ...(await watchDay(browser, platform.address, address, what.includes('map') ? 'Lathe TR-40' : undefined)),
    })),
  )
  await platform.stop()
  return days
}
export default measure
