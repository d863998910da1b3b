import type { Page } from '@playwright/test'
import { type Measure, median } from '../measurement.ts'
import { servePages } from '../servePages.ts'
import { textsToFind } from './items.ts'

/** How long the page is busy with each of some changes, drawing included. */
async function busyTimes(page: Page, changes: (() => Promise<unknown>)[]) {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable')
  const busySoFar = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000
  }
  const times: number[] = []
  for (const change of changes) {
    const before = await busySoFar()
    await change()
    await page.evaluate(() => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve))))
    times.push(await busySoFar() - before)
  }
  return times
}

const measure: Measure = async (browser) => {
  const pages = await servePages(import.meta.dirname, ['index.html', 'bare.html'])
  async function time(name: string) {
    const page = await browser.newPage({ viewport: { width: 1000, height: 800 } })
    await page.goto(pages.address + name)
    await page.getByText('Cabinet 50').or(page.getByText('Drill 1.1', { exact: true })).first().waitFor()
    await page.waitForTimeout(1000)
    console.log(name, await page.getByRole('treeitem').count())
    const caret = page.getByRole('treeitem').first().getByRole('button')
    const opening = (await busyTimes(page, Array.from({ length: 20 }, () => () => caret.evaluate((button: HTMLElement) => button.click())))).filter((_, i) => i % 2)
    const typing = await busyTimes(page, textsToFind.map(text => () => page.getByRole('searchbox').evaluate((field: HTMLInputElement, t) => { field.value = t; field.dispatchEvent(new Event('input', { bubbles: true })) }, text)))
    console.log(name, opening.map(t => t.toFixed(1)).join(' '), '|', typing.map(t => t.toFixed(1)).join(' '))
    await page.close()
    return { open: median(opening), key: median(typing) }
  }
  const ours = await time('index.html')
  const bare = await time('bare.html')
  await pages.stop()
  return [
    { what: 'a branch of 5,000 items opens', ours: ours.open, bare: bare.open, limit: 2 },
    { what: 'a key in the filter', ours: ours.key, bare: bare.key, limit: 3 },
  ]
}
export default measure
