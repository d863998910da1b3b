/*
 * Points a simulated camera at the code of a lathe and follows the augmented reality view in its
 * frame: it loads despite a refused request, hides while the marker is away, and closes on going
 * back.
 */
import { createRecords } from '../platform/records.ts'
import { holdCameraOverSheet } from './fakeMarker.ts'
import { expect, people, test } from './support.ts'

/**
 * These records only serve to find the lathe's id, which has to be the same in the platform of the
 * test.
 */
const { items } = createRecords()
const lathe = items.first(({ name }) => name === 'Lathe TR-40')!

test('an item lies on the marker beside its code for as long as one sees it', async ({ page, platform, signIn }) => {
  await holdCameraOverSheet(page, `vorkanta-1012-${lathe.id}`)
  await signIn(people.admin)
  // No character of a text may keep it from being drawn.
  platform.records.items.get(lathe.id).name = 'Lathe \u0007'
  // The refused recap causes the error message expected below, while the rest of the summary still
  // appears.
  platform.next('GET', `recap/${lathe.id}`, { status: 403 })
  await page.getByRole('button', { name: 'Augmented reality' }).click()

  const view = page.frameLocator('iframe')
  const modules = view.getByRole('navigation', { name: 'Modules' })
  const summary = view.locator('#dashboard')
  await expect(view.getByText('An error has occured during item loading')).toBeVisible()
  await expect(modules).toBeVisible({ timeout: 60_000 })
  await expect(summary).toContainText('Spindle runs hot')
  await modules.getByRole('button', { name: 'Telemetry' }).click()
  await expect(summary).toContainText('Spindle temperature')

  // A locator's `evaluate` runs in the frame of its element, so the flag lands on the global
  // object of the view, not on that of the page around it.
  await summary.evaluate(() => Object.assign(globalThis, { isAway: true }))
  await expect(modules).toBeHidden()
  await expect(summary).toBeEmpty()
  await summary.evaluate(() => Reflect.deleteProperty(globalThis, 'isAway'))
  await expect(modules).toBeVisible()

  await page.goBack()
  await expect(page.locator('iframe')).toHaveCount(0)
  await expect(page).toHaveURL(/#\/home/)
})
