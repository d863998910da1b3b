import { readdirSync } from 'node:fs'
import { chromium } from '@playwright/test'
import type { Measure } from './bench/measurement.ts'
import { findBrowser, wholeBrowsers } from './browser.ts'

/** Runs the benchmarks. Most compare the program with a minimal page, so the result doesn't depend on the machine. `npm run bench chart` runs one. */
const folder = new URL('./bench/', import.meta.url)
const wanted = process.argv.slice(2)
const subjects = readdirSync(folder, { withFileTypes: true })
  .filter(entry => entry.isDirectory() && (!wanted.length || wanted.includes(entry.name)))
  .map(entry => entry.name)

const browser = await chromium.launch({ executablePath: findBrowser(wholeBrowsers) })
const rows: Record<string, string>[] = []
for (const subject of subjects) {
  console.log(`Measuring: ${subject} ...`)
  const { default: measure } = (await import(new URL(`${subject}/measure.ts`, folder).href)) as { default: Measure }
  for (const { what, ours, bare, limit, unit = 'ms' } of await measure(browser)) {
    const ratio = ours / bare
    rows.push({
      'what': what,
      'ours': `${ours.toFixed(1)} ${unit}`,
      'compared with': `${bare.toFixed(1)} ${unit}`,
      'ratio': ratio.toFixed(2),
      'limit': limit.toString(),
      '': ratio <= limit ? 'within' : 'TOO SLOW',
    })
  }
}
await browser.close()
console.table(rows)
