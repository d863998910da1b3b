/*
 * Serves the built program and a bare page from one server, and compares how soon their first row
 * can be clicked and how much work a change to the list takes. First visits run with a throttled
 * network and CPU, in a new context for each page and round; page changes follow in one shared
 * context without throttling. The functions that run in the page set the marks from which the
 * times are taken. The server has to run first, since the stored session is fetched from it.
 */
import { cp, mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { BrowserContext } from '@playwright/test'
import { build as buildPages } from 'vite'
import { startPlatform } from '../../../platform/server.ts'
import { build, compress } from '../../build.ts'
import { type Measure, median, slowness, tasksBetween } from '../measurement.ts'
import { markUsable, storedSession } from './visitor.ts'

const rounds = 5
const pageChanges = 15
/** Pause after a page change in milliseconds, until all activity has ended. */
const settling = 1000

/** Network conditions of a phone with 4G. */
const line = { offline: false, latency: 170, downloadThroughput: 9_000_000 / 8, uploadThroughput: 9_000_000 / 8 }

/** Serves the program and a minimal page with the same framework. */
async function serveBoth() {
  // A copy, so that the bare page can be added without changing `dist`.
  const program = await mkdtemp(join(tmpdir(), 'bench-'))
  await build()
  await cp('dist', program, { recursive: true })
  // `emptyOutDir` has to stay off here, or this build would delete the program that was just
  // copied.
  await buildPages({
    root: import.meta.dirname,
    logLevel: 'error',
    configFile: 'vite.config.ts',
    build: { outDir: program, emptyOutDir: false, rolldownOptions: { input: join(import.meta.dirname, 'bare.html') } },
  })
  // Follows the second build, so that the folder already holds the files of both.
  await compress(program)
  const platform = await startPlatform({ program })
  return {
    address: platform.address,
    // The server reads from the directory, so it stops before the directory is deleted.
    stop: async () => {
      await platform.stop()
      await rm(program, { recursive: true })
    },
  }
}

/**
 * Loads the address in a new page, and returns the milliseconds from the start of the navigation
 * to the mark `usable`. Throttling and the script that sets the mark have to be in place before
 * `goto`, or they would miss part of the load.
 */
async function start(context: BrowserContext, address: string) {
  const page = await context.newPage()
  const session = await context.newCDPSession(page)
  await session.send('Network.emulateNetworkConditions', line)
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowness })
  await page.addInitScript(markUsable)
  await page.goto(address)
  // Undefined until the mark exists, so this keeps polling until the row can be clicked.
  const usable = await page.waitForFunction(() => performance.getEntriesByName('usable')[0]?.startTime)
  const time = await usable.jsonValue()
  // Waits for the remaining requests, which belong to the first visit, too.
  await page.waitForLoadState('networkidle')
  await page.close()
  return time!
}

/** Runs in the page: opens an address, and sets marks at the start and when its rows are painted. */
const goAndMark = (hash: string) =>
  new Promise<void>(resolve => {
    // Observers are called before the browser paints. The frame and the timeout move the mark
    // behind the painting of the rows, so that rendering them is counted.
    const rows = new MutationObserver(() => {
      // Earlier changes, such as removing the old page, don't count as the arrival of rows.
      if (!document.querySelector('article')) return
      rows.disconnect()
      requestAnimationFrame(() =>
        setTimeout(() => {
          performance.mark('painted')
          resolve()
        }),
      )
    })
    rows.observe(document.body, { childList: true, subtree: true })
    performance.mark('asked')
    location.hash = hash
  })

async function changePages(context: BrowserContext, address: string) {
  const page = await context.newPage()
  const session = await context.newCDPSession(page)
  await page.goto(address)
  await page.locator('article').first().click()
  // The mouse is on the menu, as after a click.
  await page.mouse.move(5, 300)
  // Four seconds, so that late work of the first load doesn't run into the first change.
  await page.waitForTimeout(4 * settling)
  const times: number[] = []
  for (let change = 0; change < pageChanges; change++) {
    await page.evaluate(() => (location.hash = '#/home'))
    // `goAndMark` takes any `article` for the new list, so the old rows have to be gone first.
    await page.locator('article').first().waitFor({ state: 'detached' })
    await page.waitForTimeout(settling)
    const tasks = await tasksBetween(session, ['asked', 'painted'], () => page.evaluate(goAndMark, '#/users'))
    // Adds up the tasks only, so idle time, such as waiting for an answer, isn't included.
    times.push(tasks.reduce((sum, time) => sum + time, 0))
  }
  await page.close()
  return median(times)
}

const measure: Measure = async browser => {
  const { address: origin, stop } = await serveBoth()
  // Local storage belongs to an origin, so one entry signs in on both pages.
  const storageState = { cookies: [], origins: [{ origin, localStorage: [await storedSession(origin)] }] }
  const pages = ['', 'bare.html'].map(path => ({
    address: `${origin}/vorkanta-app/${path}#/users`,
    first: [] as number[],
    again: [] as number[],
    change: 0,
  }))
  for (let round = 0; round < rounds; round++) {
    // The pages take turns within a round, so a slow spell of the computer is likely to affect
    // both.
    for (const { address, first, again } of pages) {
      // A new context has an empty cache: the first `start` loads everything, and the second finds
      // what the first has stored.
      const context = await browser.newContext({ storageState, viewport: { width: 390, height: 844 } })
      first.push(await start(context, address))
      again.push(await start(context, address))
      await context.close()
    }
  }
  const context = await browser.newContext({ storageState })
  for (const page of pages) page.change = await changePages(context, page.address)
  await context.close()
  await stop()

  const [ours, bare] = pages
  // The minimum is the least affected by other programs.
  return [
    { what: 'a list of users on a phone, first visit', ours: Math.min(...ours!.first), bare: Math.min(...bare!.first), limit: 2.5 },
    { what: 'the same with a filled cache', ours: Math.min(...ours!.again), bare: Math.min(...bare!.again), limit: 2.5 },
    { what: 'work of a change to that page', ours: ours!.change, bare: bare!.change, limit: 2 },
  ]
}
export default measure
