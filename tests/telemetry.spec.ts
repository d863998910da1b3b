/*
 * Drives the telemetry pages of items in a browser and checks what they show and what the platform
 * then holds. A test signs in at a path, changes platform.records directly or queues an answer
 * with platform.next, and asserts once the page has caught up. Where time matters, page.clock is
 * installed before signing in, so that the page's own timers start under the test's control and
 * runFor can bring on the next poll at once.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { expect, people, test } from './support.ts'

/**
 * Matches the whole name, so an article that only holds a longer text around it is not taken.
 */
const card = (page: Page, name: string) => page.getByRole('article').filter({ has: page.getByText(name, { exact: true }) })
/**
 * The non-null assertion checks nothing at run time: if no item has the name, reading id throws
 * and the test fails there.
 */
const itemNamed = (
  platform: { records: { items: { first: (test: (item: { name: string }) => boolean) => { id: number } | undefined } } },
  name: string,
) => platform.records.items.first(item => item.name === name)!.id

test('the items tell their latest values, which go on while one looks', async ({ page, platform, signIn }) => {
  await page.clock.install()
  await signIn(people.admin, '/tel/admin/items')
  const lathe = card(page, 'Lathe TR-40')
  await expect(lathe.getByRole('listitem')).toHaveCount(4)
  await expect(lathe.getByRole('listitem').first()).toContainText('Spindle temperature')
  await lathe.getByRole('button', { name: 'Next' }).click()
  await expect(lathe.getByRole('listitem').first()).toContainText('Vibration')

  const press = platform.records.sensorProperties.first(
    ({ name, itemId }) => name === 'Vibration' && itemId === itemNamed(platform, 'Lathe TR-40'),
  )!
  // Stamped a second ahead, so that it is later than values fed up to now. The long fraction tests
  // the rounding: 3.141592653 must be shown as 3.1416.
  platform.records.fedValues.add({ propertyId: press.id, value: 3.141592653, timestamp: Date.now() + 1000 })
  // Leaves the requests of loading and paging out of the count. The new text is awaited before
  // counting, so the one request expected in these fifteen seconds has been answered by then.
  const before = platform.requests.length
  await page.clock.runFor(15_000)
  await expect(lathe).toContainText('3.1416')
  expect(platform.requests.slice(before).filter(({ path }) => path.includes('telemetrizedItems'))).toHaveLength(1)

  await lathe.getByRole('link', { name: 'Lathe TR-40' }).click()
  await expect(page).toHaveURL(/tel\/admin\/items\/\d+$/)
})

test.describe('off the network', () => {
  // test.use holds for the enclosing describe block, so this option does not reach the other
  // tests.
  test.use({ provokes: /WebSocket|MQTT/ })

  test('without the network the figures are called old, and come anew once it is back', async ({ context, page, platform, signIn }) => {
    await page.clock.install()
    await signIn(people.admin, `/tel/admin/items/${itemNamed(platform, 'Lathe TR-40')}`)
    const rows = page.getByRole('table').getByRole('row')
    await expect(rows).toHaveCount(16)
    await context.setOffline(true)
    // Timers go on while requests fail, which brings up the notice; the rows already loaded must
    // stay.
    await page.clock.runFor(15_000)
    await expect(page.getByText('No new data arrives')).toBeVisible()
    await expect(rows).toHaveCount(16)
    await context.setOffline(false)
    await page.clock.runFor(5000)
    await expect(page.getByText('No new data arrives')).toHaveCount(0)
  })
})

test('the values of an item are filtered, paged, exported and starred', async ({ page, platform, signIn }) => {
  const id = itemNamed(platform, 'Press PR-12')
  await signIn(people.admin, `/tel/admin/items/${id}`)
  // The limit agrees with the paging below: 15 rows a page times 1000 pages is 15000 values.
  await expect(page.getByText('so the first 15000 values are shown')).toBeVisible()
  const filter = page.getByRole('complementary', { name: 'Filter' })
  await filter.getByRole('radio', { name: 'Disabled' }).check()
  await filter.getByRole('checkbox', { name: /Cycle time/ }).click()
  await filter.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Live disabled')).toBeVisible()
  const rows = page.getByRole('table').getByRole('row')
  await expect(rows.filter({ hasText: 'Cycle time' })).toHaveCount(15)

  await page.getByLabel('Page', { exact: true }).fill('1000')
  await page.keyboard.press('Enter')
  await expect(page.getByText('1000 of 1000')).toBeVisible()

  // The locator is resolved anew here, so index 1 is the second row of page 1000, not of the page
  // shown when rows was declared.
  await rows.nth(1).getByRole('button', { name: 'Add to favorites: Cycle time' }).click()
  await expect(page.getByRole('button', { name: 'Remove from favorites: Cycle time' }).first()).toBeVisible()

  await page.getByRole('button', { name: 'Export' }).click()
  // The wait is set up before the click; begun afterwards, it could miss the download event.
  const [file] = await Promise.all([page.waitForEvent('download'), page.getByText('CSV', { exact: true }).click()])
  expect(file.suggestedFilename()).toBe('sensor_data_log.csv')
  const lines = (await readFile(await file.path())).toString().split('\n')
  expect(lines[1]).toMatch(/"\d{4}-\d\d-\d\d \d\d:\d\d:\d\d";"Cycle time";"NUMERIC"/)

  await page.getByRole('button', { name: 'Graphs' }).click()
  await expect(page).toHaveURL(/pageType=GRAPHS/)
  await expect(page.getByRole('figure', { name: 'NUM - Cycle time' })).toBeVisible()
  // A single figure after the reload means that the graph view and the choice of one property both
  // outlast it.
  await page.reload()
  await expect(page.getByRole('figure')).toHaveCount(1)
})

test('a filter longer than a phone is confirmed all the same', async ({ page, platform, signIn }) => {
  // At this size the filter is a dialog behind a button, not the complementary region of the test
  // above. Playwright's click must scroll Confirm into view and hit it, so a button out of reach
  // fails the test.
  await page.setViewportSize({ width: 360, height: 560 })
  await signIn(people.admin, `/tel/admin/items/${itemNamed(platform, 'Machining centre MC-5')}`)
  await page.getByRole('button', { name: 'Filter' }).click()
  const filter = page.getByRole('dialog', { name: 'Filter' })
  await filter.getByRole('checkbox', { name: /Lubrication/ }).click()
  await filter.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Active filter')).toBeVisible()
})

test('an arrow key moves each end of a chart by one value, also where there are few', async ({ page, platform, signIn }) => {
  const itemId = itemNamed(platform, 'Compressor 1')
  const property = platform.records.sensorProperties.first(entry => entry.name === 'Pressure' && entry.itemId === itemId)!
  property.simulation = null
  // Twenty values a minute apart: index 0 lies 60 minutes back and index 19 lies 41 minutes back.
  const start = Date.now() - 3_600_000
  for (let index = 0; index < 20; index++)
    platform.records.fedValues.add({ propertyId: property.id, value: index, timestamp: start + index * 60_000 })
  await signIn(people.admin, `/tel/admin/items/${itemId}?pageType=GRAPHS`)
  const pressure = page.getByRole('region', { name: 'Pressure' })
  for (const [end, key, back] of [
    ['Until', 'ArrowLeft', 'ArrowRight'],
    ['Since', 'ArrowRight', 'ArrowLeft'],
  ] as const) {
    const handle = pressure.getByRole('slider', { name: end })
    const place = (await handle.getAttribute('aria-valuetext'))!
    await handle.press(key)
    // The change is awaited before the key back; otherwise the last check could pass on the text
    // from before either press took effect.
    await expect(handle).not.toHaveAttribute('aria-valuetext', place)
    await handle.press(back)
    await expect(handle).toHaveAttribute('aria-valuetext', place)
  }
  const [since, until] = ['Since', 'Until'].map(name => pressure.getByRole('slider', { name }))
  const first = (await since!.getAttribute('aria-valuetext'))!
  // Home sends a slider to its minimum. Until stops at 11 while the text of Since stays the same,
  // so one end does not push the other.
  await until!.press('Home')
  await expect(until!).toHaveAttribute('aria-valuenow', '11')
  await expect(since!).toHaveAttribute('aria-valuetext', first)
})

test('thresholds are saved only once they are known, and then colour the chart', async ({ page, platform, signIn }) => {
  await signIn(people.admin, `/tel/admin/items/${itemNamed(platform, 'Compressor 1')}?pageType=GRAPHS`)
  const pressure = page.getByRole('region', { name: 'Pressure' })
  const property = platform.records.sensorProperties.first(
    ({ name, itemId }) => name === 'Pressure' && itemId === itemNamed(platform, 'Compressor 1'),
  )!
  const dialog = page.getByRole('dialog', { name: 'Edit thresholds' })
  const save = dialog.getByRole('button', { name: 'Save' })

  // Queued before the click, because opening the dialog sends the request. Save must stay disabled
  // while the stored thresholds could not be read.
  platform.next('GET', `properties/${property.id}/thresholds`, { status: 500 })
  await pressure.getByRole('button', { name: 'Edit thresholds' }).click()
  await expect(dialog.getByRole('alert')).toBeVisible()
  await expect(save).toBeDisabled()
  await dialog.getByRole('button', { name: 'Close' }).click()

  platform.next('GET', `properties/${property.id}/thresholds`, { delay: 3000 })
  await pressure.getByRole('button', { name: 'Edit thresholds' }).click()
  await expect(save).toBeDisabled()
  await expect(dialog.getByLabel('Name *')).toHaveCount(3)
  await dialog.getByRole('button', { name: 'Add threshold' }).click()
  const added = dialog.getByRole('group').last()
  await added.getByLabel('Name *').fill('Normal')
  await added.getByLabel('Min', { exact: false }).fill('9')
  await added.getByLabel('Max', { exact: false }).fill('8.5')
  await added.getByRole('radio', { name: 'Brown' }).check()
  await expect(dialog.getByText('Invalid range')).toBeVisible()
  await expect(dialog.getByText('thresholds with the same name')).toBeVisible()
  // A decimal comma is accepted: -2,5 is stored as -2.5, which lies below 8.5. Names that differ
  // only in case count as different, so normal passes where Normal was refused.
  await added.getByLabel('Min', { exact: false }).fill('-2,5')
  await added.getByLabel('Name *').fill('normal')
  await save.click()
  await expect(dialog).toHaveCount(0)
  // Reads the platform's own record and does not retry, so it has to follow the closing of the
  // dialog.
  expect(property.thresholds.at(-1)).toEqual({ description: 'normal', min: -2.5, max: 8.5, color: '#795548' })
})

test('the chart of a property that is deleted meanwhile says that there is none', async ({ page, platform, signIn }) => {
  await page.clock.install()
  await signIn(people.admin, '/tel/admin/items')
  await page.getByRole('button', { name: 'Show graph: Chiller, Supply temperature' }).click()
  const dialog = page.getByRole('dialog', { name: 'Graph' })
  await expect(dialog.locator('canvas').first()).toBeVisible()
  const property = platform.records.sensorProperties.first(({ name }) => name === 'Supply temperature')!
  // The tags must appear as characters; read as markup, they would be missing from the heading's
  // name.
  property.name = 'Flow <b>temperature</b>'
  await page.clock.runFor(5000)
  await expect(dialog.getByRole('heading', { name: 'Flow <b>temperature</b>' })).toBeVisible()
  platform.records.sensorProperties.remove(property)
  await page.clock.runFor(5000)
  await expect(dialog.getByText('No element')).toBeVisible()
})

test('telemetry is switched on and off on the page of an item', async ({ page, platform, signIn }) => {
  await signIn(people.admin, `/items/${itemNamed(platform, 'Test bench A')}?moduleTab=TEL`)
  await page.getByRole('tab', { name: 'TEL' }).click()
  await expect(page.getByText('Telemetry is not active')).toBeVisible()
  await page.getByRole('button', { name: 'Activate' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Temperature', { exact: true })).toBeVisible()
  await page.getByRole('tab', { name: 'PRO Production', exact: true }).click()
  await page.getByRole('tab', { name: 'TEL' }).click()
  await expect(page.getByText('Temperature', { exact: true })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Deactivate' })).toBeVisible()
})
