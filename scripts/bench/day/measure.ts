import { resolve } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'
import type { Browser, Page } from '@playwright/test'
import { startPlatform } from '../../../platform/server.ts'
import { build } from '../../build.ts'
import type { Measure } from '../measurement.ts'
import { storedSession } from '../start/visitor.ts'

/** Simulated time runs 120 times as fast, on the server and in the page. */
const timeFactor = 120
const hour = 3_600_000 / timeFactor

/** Runs in the page before the program: speeds up its clock and timers. */
function speedUpTime(timeFactor: number) {
  const [real, start] = [Date.now.bind(Date), Date.now()]
  Date.now = () => start + (real() - start) * timeFactor
  const [later, everySo] = [setTimeout.bind(window), setInterval.bind(window)]
  // Short delays are for rendering, which isn't faster.
  const shorten = (time = 0) => (time >= 1000 ? time / timeFactor : time)
  window.setTimeout = ((run: TimerHandler, time?: number) => later(run, shorten(time))) as typeof setTimeout
  window.setInterval = ((run: TimerHandler, time?: number) => everySo(run, shorten(time))) as typeof setInterval
}

/** Used heap in megabytes. */
async function heapOf(page: Page) {
  const session = await page.context().newCDPSession(page)
  // Objects with finalisers are only collected the second time.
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
  await page.addInitScript(speedUpTime, timeFactor)
  await page.goto(`${origin}/vorkanta-app/#${address}`)
  await page.getByText(text).first().waitFor()
  await pause(hour)
  const first = await heapOf(page)
  await pause(7 * hour)
  const last = await heapOf(page)
  await context.close()
  return { ours: last, bare: first, limit: 1.1, unit: 'MB' }
}

/** Detects memory leaks in pages that stay open for a whole shift. */
const measure: Measure = async browser => {
  await build()
  const platform = await startPlatform({ program: resolve('dist'), speed: timeFactor })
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
