import type { Page } from '@playwright/test'
import { test } from './gallery.ts'
import { expect, people } from './support.ts'

// One worker builds the gallery once for all of them.
test.describe.configure({ mode: 'default' })

/** Beside the chart, the last count. */
const panel = (page: Page) => page.getByRole('region', { name: 'Last detection' }).first()
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name })

test('a count is added, corrected and deleted', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/gallery?show=runningStage')
  await page.getByRole('button', { name: 'Add value' }).click()
  const form = dialog(page, 'New value')
  const save = form.getByRole('button', { name: 'Save' })
  for (const [good, scraps, isEnough] of [['0', '', false], ['0', '0', true], ['', '0', false], ['77777', '', true]] as const) {
    await form.getByLabel('Good pieces').fill(good)
    await form.getByLabel('Scrap pieces').fill(scraps)
    await expect(save).toBeEnabled({ enabled: isEnough })
  }
  platform.next('POST', 'pieceSamplings', { status: 400, body: { message: 'The stage was just closed.' } })
  await save.click()
  await expect(form.getByRole('alert')).toContainText('The stage was just closed.')
  await expect(form.getByLabel('Good pieces')).toHaveValue('77777')
  await save.click()
  await expect(form).toHaveCount(0)
  await expect(panel(page)).toContainText('77,777')

  await page.getByRole('button', { name: 'Show values' }).click()
  const list = dialog(page, 'Good pieces')
  const newest = list.getByRole('row').nth(1)
  await expect(newest).toContainText('77,777')
  // A sensor's count stays as it is.
  await expect(list.getByRole('row').nth(2).getByRole('button')).toHaveCount(0)
  await newest.getByRole('button', { name: 'Edit' }).click()
  await dialog(page, 'Edit value').getByLabel('Value').fill('88888')
  await dialog(page, 'Edit value').getByRole('button', { name: 'Save' }).click()
  await expect(newest).toContainText('88,888')

  await newest.getByRole('button', { name: 'Remove' }).click()
  await dialog(page, 'Confirm').getByRole('button', { name: 'Confirm' }).click()
  await expect(newest).not.toContainText('88,888')
  await list.getByRole('button', { name: 'Close' }).click()
  await expect(panel(page)).not.toContainText('88,888')
})

test('a part of a stage is looked at closely, and stays so when the stage is loaded again', async ({ page, signIn }) => {
  await signIn(people.admin, '/gallery?show=stageCharts')
  const chart = page.getByRole('figure', { name: 'Pieces' }).first()
  const plot = chart.locator('canvas').first()
  const { x, y, width } = (await plot.boundingBox())!
  const ends = page.getByRole('slider')
  await page.mouse.move(x + width * 0.4, y + 100)
  await page.mouse.down()
  await page.mouse.move(x + width * 0.7, y + 100, { steps: 4 })
  await page.mouse.up()
  const shown = () => ends.evaluateAll(thumbs => thumbs.slice(-2).map(thumb => Number(thumb.getAttribute('aria-valuenow'))))
  const part = await shown()
  expect(part[0]).toBeGreaterThan(60)
  expect(part[1]).toBeLessThan(150)

  await page.getByRole('button', { name: '120 samplings' }).click()
  expect(await shown()).toEqual(part)
})

test('a chart covers the window, and there shows another count', async ({ page, signIn }) => {
  await signIn(people.admin, '/gallery?show=stageCharts')
  await page.getByRole('button', { name: 'Fullscreen' }).first().click()
  const layer = dialog(page, 'Fullscreen')
  await layer.getByRole('tab', { name: '% Scraps' }).click()
  await expect(layer.getByRole('figure', { name: '% Scraps' })).toBeVisible()
  await expect(layer).toContainText('% Expected scraps')
  await page.setViewportSize({ width: 800, height: 400 })
  await expect(layer.getByRole('tab')).toHaveCount(0)
  await layer.getByRole('button', { name: 'Close' }).click()
  await expect(layer).toHaveCount(0)
  await expect(page.getByRole('tab', { name: 'Good pieces' }).first()).toHaveAttribute('aria-selected', 'true')
})
