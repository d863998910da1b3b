/*
 * Times how long reloading charts blocks the main thread, for one large stage and for 60 cards,
 * and sets both against a frame of 1000 / 60 ms. Each visit opens a new page and yields the median
 * of 30 reloads; the lowest of three visits is reported.
 */
import type { Browser } from '@playwright/test'
import { type Measure, median, tasksBetween } from '../measurement.ts'
import { servePages } from '../servePages.ts'

const frame = 1000 / 60

/** Longest task during a reload. */
async function time(browser: Browser, address: string, drawing: string) {
  const page = await browser.newPage({ viewport: { width: 1300, height: 900 } })
  const session = await page.context().newCDPSession(page)
  await page.goto(address)
  await page.locator(drawing).first().waitFor()
  const times: number[] = []
  for (let run = 0; run < 30; run++) {
    // Creates the data before the trace starts, so that this work isn't counted. The marks
    // `answered` and `painted` are set by the page's own `reload`.
    await page.evaluate(() => window.prepare())
    times.push(Math.max(...(await tasksBetween(session, ['answered', 'painted'], () => page.evaluate(() => window.reload())))))
  }
  await page.close()
  return median(times)
}

const measure: Measure = async browser => {
  const { address, stop } = await servePages(import.meta.dirname, ['index.html'])
  const stages: number[] = []
  const cards: number[] = []
  for (let visit = 0; visit < 3; visit++) {
    stages.push(await time(browser, address, 'canvas'))
    cards.push(await time(browser, `${address}?cards=60`, 'svg'))
  }
  await stop()
  // The minimum is the least affected by other programs.
  return [
    {
      what: 'the longest task of a reload of a stage with 20,000 samplings, against the time of a frame',
      ours: Math.min(...stages),
      bare: frame,
      limit: 1,
    },
    { what: 'the longest task of a reload of 60 cards, against the time of a frame', ours: Math.min(...cards), bare: frame, limit: 1 },
  ]
}
export default measure
