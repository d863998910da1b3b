/*
 * Works the stage charts of the gallery page with mouse and keyboard, and reads the result from
 * the sliders and tabs beside the plots. One test narrows the visible part by dragging and then
 * moves its ends; the other opens a chart over the whole window and changes its count there. Each
 * signs in anew, so neither needs what the other has done.
 */
import type { Page } from '@playwright/test'
import { test } from './gallery.ts'
import { expect, people } from './support.ts'

// One worker builds the gallery once for all of them.
test.describe.configure({ mode: 'default' })

const dialog = (page: Page, name: string) => page.getByRole('dialog', { name })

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
  // Reads the last two sliders of the page afresh at each call, as the pair [start, end].
  const shown = () => ends.evaluateAll(thumbs => thumbs.slice(-2).map(thumb => Number(thumb.getAttribute('aria-valuenow'))))
  const part = await shown()
  expect(part[0]).toBeGreaterThan(60)
  expect(part[1]).toBeLessThan(150)

  await page.getByRole('button', { name: '120 samplings' }).click()
  expect(await shown()).toEqual(part)

  // Each end can be taken, however narrow the window is.
  await ends.nth(-2).press('End')
  // End pushes the left thumb as far right as it goes, which is one step short of the right one.
  const [from, until] = (await shown()) as [number, number]
  expect(until - from).toBe(1)
  // Pulls the left end 40 px to the left and the right end 40 px to the right, so both thumbs must
  // be reachable though they nearly touch.
  for (const [end, by] of [
    [ends.nth(-2), -40],
    [ends.last(), 40],
  ] as const) {
    await end.hover()
    await page.mouse.down()
    const box = (await end.boundingBox())!
    await page.mouse.move(box.x + by, box.y, { steps: 2 })
    await page.mouse.up()
  }
  const [sooner, later] = (await shown()) as [number, number]
  expect([sooner < from, later > until]).toEqual([true, true])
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
  // The count chosen in the layer stays there: the chart on the page still shows its own.
  await expect(page.getByRole('tab', { name: 'Good pieces' }).first()).toHaveAttribute('aria-selected', 'true')
})
