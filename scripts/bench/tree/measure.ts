/*
 * Runs the same actions on the program's tree and a bare one, and measures the CPU time of each
 * until it is painted. Both pages therefore need the same roles: a tree whose parent element
 * scrolls, a button to fold, and a search box. Opening and typing are compared by their medians,
 * whereas scrolling is judged by its worst step against a frame.
 */
import type { Browser } from '@playwright/test'
import { busyWith, type Measure, median, watchWork } from '../measurement.ts'
import { servePages } from '../servePages.ts'
import { textsToFind } from './items.ts'

const frame = 1000 / 60

async function time(browser: Browser, address: string) {
  const page = await browser.newPage({ viewport: { width: 1000, height: 800 } })
  const session = await page.context().newCDPSession(page)
  // Turns on the metrics that `busyWith` reads, so it comes before the first measurement.
  await watchWork(session)
  await page.goto(address)
  const tree = page.getByRole('tree')
  // Waits until the whole tree is unfolded: 5,001 rows of 36 px take 180,036 px, well above this
  // bound of 150,000.
  await page.waitForFunction(() => document.querySelector('[role=tree]')!.clientHeight > 5000 * 30)

  const busy = (change: () => Promise<unknown>) => busyWith(page, session, change)
  const opening: number[] = []
  const typing: number[] = []
  const scrolling: number[] = []
  const caret = tree.getByRole('button').first()
  // Clicks within the page, so that moving the mouse and Playwright's checks don't add work.
  const click = () => caret.evaluate((button: HTMLElement) => button.click())
  for (let run = 0; run < 10; run++) {
    // The first click folds the branch and isn't recorded; the second opens it again.
    await busy(click)
    opening.push(await busy(click))
  }
  // The empty text removes the filter, so that scrolling starts with all items.
  for (const text of [...textsToFind, '']) {
    typing.push(
      await busy(() =>
        page.getByRole('searchbox').evaluate((field: HTMLInputElement, typed) => {
          field.value = typed
          // Setting `value` by script fires no event, so the filter learns of the text only by
          // this one.
          field.dispatchEvent(new Event('input', { bubbles: true }))
        }, text),
      ),
    )
  }
  for (let step = 0; step < 60; step++) {
    scrolling.push(await busy(() => tree.evaluate(rows => rows.parentElement!.scrollBy(0, 300))))
  }
  await page.close()
  return { opening: median(opening), typing: median(typing), scrolling: Math.max(...scrolling) }
}

const measure: Measure = async browser => {
  const pages = await servePages(import.meta.dirname, ['index.html', 'bare.html'])
  const ours = await time(browser, `${pages.address}index.html`)
  const bare = await time(browser, `${pages.address}bare.html`)
  await pages.stop()
  return [
    { what: 'a branch of 5,000 items opens', ours: ours.opening, bare: bare.opening, limit: 2 },
    { what: 'a key in the filter of 5,000 items', ours: ours.typing, bare: bare.typing, limit: 3 },
    { what: 'busiest frame while scrolling, against the time of a frame', ours: ours.scrolling, bare: frame, limit: 1 },
  ]
}
export default measure
