/*
 * Drives the gallery's charts in a browser: their values are read by mouse and keyboard,
 * downloaded as files, shown full screen, and drawn at a second try when a script failed to load.
 * The clock is set before a test opens its page, so labels such as "W12 2024" hold on whatever day
 * the tests run. `chart` takes the first figure of a given name, and lookups inside it can't hit
 * another chart.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { test } from './gallery.ts'
import { expect, people } from './support.ts'

// One worker builds the gallery once for all of them.
test.describe.configure({ mode: 'default' })

test.beforeEach(({ page }) => page.clock.install({ time: new Date('2024-03-20T09:00:00+01:00') }))

const chart = (page: Page, name: string) => page.getByRole('figure', { name }).first()

test('a chart is read, by mouse and by keyboard, and its graphs are switched off and on', async ({ page, signIn }) => {
  await signIn(people.admin, '/gallery?show=charts')
  const requests = chart(page, 'Opening-Closure Requests')
  await expect(requests.getByText('Mar 2024')).toBeVisible()
  await expect(requests.getByText('70', { exact: true })).toBeVisible()

  const plot = requests.locator('.chart-plot')
  await plot.hover()
  await expect(plot.getByText('Valid Closure', { exact: true })).toBeVisible()

  await plot.press('ArrowRight')
  await plot.press('ArrowRight')
  await expect(requests.getByRole('status')).toHaveText('Apr 2023, Opening 38, Valid Closure 33, Invalid Closure 3, Active requests 21')

  await requests.getByRole('button', { name: 'Opening', exact: true }).click()
  await plot.press('ArrowLeft')
  // One step left of April 2023 is March 2023. With Opening switched off, its number drops out of
  // the status text while the other three stay.
  await expect(requests.getByRole('status')).toHaveText('Mar 2023, Valid Closure 36, Invalid Closure 2, Active requests 14')
})

test('a chart is taken along as a picture and as data', async ({ page, signIn }) => {
  await signIn(people.admin, '/gallery?show=charts')
  async function download(format: string, name = 'OEE') {
    await chart(page, name).getByRole('button', { name: 'Download' }).click()
    // Listening starts together with the click, because a download that begins at once would
    // otherwise be missed.
    const [file] = await Promise.all([page.waitForEvent('download'), page.getByText(format, { exact: true }).click()])
    // The entry has to be gone before the next call opens the choice of formats again.
    await expect(page.getByText(format, { exact: true })).toHaveCount(0)
    return { name: file.suggestedFilename(), content: await readFile(await file.path()) }
  }
  const picture = await download('PNG')
  expect(picture.name).toBe('OEE 202406-202412 Week.png')
  // A PNG tells its width behind its first 16 bytes.
  expect(picture.content.readUInt32BE(16)).toBe(2400)
  // A hundred thousand rows.
  expect((await download('XLSX', 'Temperature')).content.toString('latin1')).toContain('xl/worksheets/sheet1.xml')
  expect((await download('CSV')).content.toString()).toContain('"202412",64,71,58')
})

test('a full-screen chart closes by key and by a page change, and leaves nothing behind', async ({ page, signIn }) => {
  await signIn(people.admin, '/home')
  await page.evaluate(() => (location.hash = '#/gallery?show=charts'))
  const open = () => page.getByRole('button', { name: 'Fullscreen' }).click()
  await open()
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByText('W12 2024')).toBeVisible()
  // A WeakRef doesn't keep the element alive, so it can tell later whether anything else still
  // holds it.
  const kept = await page.evaluateHandle(() => new WeakRef(document.querySelector('.fullscreen-chart')!))
  await page.keyboard.press('Escape')
  await expect(dialog).toHaveCount(0)
  const browser = await page.context().newCDPSession(page)
  await expect
    .poll(async () => {
      // An element that nothing holds stays in memory until a collection runs, so each round
      // forces one before it looks.
      await browser.send('HeapProfiler.collectGarbage')
      return kept.evaluate(ref => ref.deref() === undefined)
    })
    .toBe(true)
  await open()
  await expect(dialog).toBeVisible()
  await page.goBack()
  await expect(dialog).toHaveCount(0)
  // Going back closes the full-screen view but stays in the gallery, instead of leading on to
  // /home.
  await expect(page).toHaveURL(/gallery/)
})

test('a chart whose drawing program did not come asks again', async ({ page, signIn }) => {
  // Blocked before signing in, since that already opens the gallery, which loads the script.
  await page.route('**/echarts-*.js', route => route.abort())
  await signIn(people.admin, '/gallery?show=charts')
  const failed = chart(page, 'OEE').getByRole('alert')
  await expect(failed).toBeVisible()
  await page.unroute('**/echarts-*.js')
  await failed.getByRole('button', { name: 'Reload' }).click()
  await expect(chart(page, 'OEE').getByText('W12 2024')).toBeVisible()
})
