/*
 * Measures the program's chart against a bare canvas page. Both pages are served from this folder
 * with the same series and visited in turn in one browser context. Each visit yields an opening
 * time and a median update time, and the fastest of these go into the rows returned.
 */
import { fileURLToPath } from 'node:url'
import type { BrowserContext } from '@playwright/test'
import { type Measure, median } from '../measurement.ts'
import { servePages } from '../servePages.ts'
import { makeSeries } from './series.ts'

/** Milliseconds per frame at 60 fps. */
const frame = 16
const rounds = 9

interface Visit {
  open: number
  update: number
}

async function visit(context: BrowserContext, address: string): Promise<Visit> {
  const page = await context.newPage()
  await page.goto(address)
  // `times` is set only after the last update, so waiting for it means waiting for the whole run.
  const times = await (await page.waitForFunction(() => window.times)).jsonValue()
  await page.close()
  return { open: times!.open, update: median(times!.updates) }
}

const measure: Measure = async browser => {
  const { address, stop } = await servePages(fileURLToPath(new URL('.', import.meta.url)), ['ours.html', 'bare.html'], {
    'series.json': makeSeries(1),
  })
  // Later visits have the files in the browser's cache.
  const context = await browser.newContext()
  const ours: Visit[] = []
  const bare: Visit[] = []
  // Taking turns spreads a slow spell of the machine over both pages.
  for (let round = 0; round < rounds; round++) {
    ours.push(await visit(context, `${address}ours.html`))
    bare.push(await visit(context, `${address}bare.html`))
  }
  await context.close()
  await stop()
  // The minimum is the least affected by other programs.
  const fastest = (visits: Visit[], what: keyof Visit) => Math.min(...visits.map(visit => visit[what]))
  // A limit is the highest allowed ratio of `ours` to `bare`: an update of 12 ms against a frame
  // of 16 gives 0.75 and passes.
  return [
    { what: '100,000 points: from the address to the chart', ours: fastest(ours, 'open'), bare: fastest(bare, 'open'), limit: 2.5 },
    { what: '100,000 new points, against one frame', ours: fastest(ours, 'update'), bare: frame, limit: 1 },
  ]
}
export default measure
