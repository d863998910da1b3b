import { createRecords } from '../platform/records.ts'
import { cameraOverSheet } from './fakeMarker.ts'
import { expect, people, test } from './support.ts'

const { items } = createRecords()
const lathe = items.first(({ name }) => name === 'Lathe TR-40')!

test.use({ launchOptions: cameraOverSheet(`vorkanta-1012-${lathe.id}`) })

test('an item lies on the marker beside its code for as long as one sees it', async ({ page, platform, signIn }) => {
  await signIn(people.admin)
  platform.next('GET', `recap/${lathe.id}`, { status: 403 })
  await page.getByRole('button', { name: 'Augmented reality' }).click()

  const view = page.frameLocator('iframe')
  const modules = view.getByRole('navigation', { name: 'Modules' })
  const summary = view.locator('#dashboard')
  await expect(view.getByText('An error has occured during item loading')).toBeVisible()
  await expect(modules).toBeVisible({ timeout: 30_000 })
  await expect(summary).toContainText('Spindle runs hot')
  // The camera may turn away before a busy machine has shown it.
  await expect(async () => {
    await modules.getByRole('button', { name: 'Telemetry' }).click({ timeout: 5000 })
    await expect(summary).toContainText('Spindle temperature', { timeout: 5000 })
  }).toPass({ timeout: 60_000 })

  await expect(modules).toBeHidden({ timeout: 20_000 })
  await expect(summary).toBeEmpty()
  await expect(modules).toBeVisible({ timeout: 20_000 })

  await page.goBack()
  await expect(page.locator('iframe')).toHaveCount(0)
  await expect(page).toHaveURL(/#\/home/)
})
