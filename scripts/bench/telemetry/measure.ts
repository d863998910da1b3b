/*
 * Measures a chart of many stored values and a map of markers, each opened anew in every round,
 * and sets the results against fixed times: a second for opening, a frame for a change. The values
 * are served as a file beside the page, whose query decides between chart and map. The page itself
 * provides `change` and its marks; here they are only called and read.
 */
import type { Browser } from '@playwright/test'
import { type Measure, median, tasksBetween } from '../measurement.ts'
import { servePages } from '../servePages.ts'
import { makeValues } from './values.ts'

const frame = 1000 / 60
const rounds = 3

/** Time to open the page, and the longest task during a change. */
async function visit(browser: Browser, address: string, drawing: string) {
  const page = await browser.newPage({ viewport: { width: 1920, height: 1080 } })
  const session = await page.context().newCDPSession(page)
  await page.goto(address)
  await page.locator(drawing).first().waitFor()
  // The canvas appears before the page has set `change`, so waiting for the drawing alone isn't
  // enough.
  await page.waitForFunction(() => 'change' in window)
  const times: number[] = []
  for (let step = 0; step < 30; step++) {
    // The longest task counts and not the sum, since a single task of more than 16.7 ms is enough
    // to miss a frame. `step` is passed on because the function runs in the page, where this
    // loop's variables don't exist.
    times.push(Math.max(...(await tasksBetween(session, ['changed', 'painted'], () => page.evaluate(step => window.change(step), step)))))
  }
  // Only the chart sets `opened`. For the map it is 0, which isn't reported.
  const opened = await page.evaluate(() => window.opened ?? 0)
  await page.close()
  return { opened, change: median(times) }
}

const measure: Measure = async browser => {
  const { address, stop } = await servePages(import.meta.dirname, ['index.html'], { 'values.json': makeValues() })
  const charts: Awaited<ReturnType<typeof visit>>[] = []
  const maps: typeof charts = []
  for (let round = 0; round < rounds; round++) {
    charts.push(await visit(browser, address, 'canvas'))
    maps.push(await visit(browser, `${address}?map`, '.marker-label'))
  }
  await stop()
  // The minimum is the least affected by other programs.
  const fastest = (visits: typeof charts, what: 'opened' | 'change') => Math.min(...visits.map(visit => visit[what]))
  return [
    {
      what: 'a chart of 200,000 stored values, from the question on, against a second',
      ours: fastest(charts, 'opened'),
      bare: 1000,
      limit: 1,
    },
    {
      what: 'the longest task of looking at another part of it, against the time of a frame',
      ours: fastest(charts, 'change'),
      bare: frame,
      limit: 1,
    },
    {
      what: 'the longest task of a refresh of 200 markers, against the time of a frame',
      ours: fastest(maps, 'change'),
      bare: frame,
      limit: 1,
    },
  ]
}
export default measure
