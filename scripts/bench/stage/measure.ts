import { fileURLToPath } from 'node:url'
import { type Measure, median } from '../measurement.ts'
import { servePages } from '../servePages.ts'

/** In milliseconds, at 60 pictures a second. */
const frame = 16
const rounds = 5

const measure: Measure = async (browser) => {
  const { address, stop } = await servePages(fileURLToPath(new URL('.', import.meta.url)), ['ours.html'], {})
  const visits: { stage: number, cards: number }[] = []
  for (let round = 0; round < rounds; round++) {
    const page = await browser.newPage()
    await page.goto(`${address}ours.html`)
    const { stage, cards } = (await (await page.waitForFunction(() => window.reloads)).jsonValue())!
    visits.push({ stage: median(stage), cards: median(cards) })
    await page.close()
  }
  await stop()
  // Whatever else runs on the machine only ever adds time.
  const fastest = (what: 'stage' | 'cards') => Math.min(...visits.map(visit => visit[what]))
  return [
    { what: 'Reload of a stage with 20,000 samplings, against one frame', ours: fastest('stage'), bare: frame, limit: 1 },
    { what: 'Reload of 60 cards with 500 samplings each, against one frame', ours: fastest('cards'), bare: frame, limit: 1 },
  ]
}
export default measure
