import { test } from './gallery.ts'
import { obstacles } from './obstacles.ts'
import { expect, people } from './support.ts'

// One worker builds the gallery once for all of them.
test.describe.configure({ mode: 'default' })

test("tags that don't fit on their line are counted until there is room", async ({ page, signIn }) => {
  await signIn(people.admin, '/gallery?show=smallViews')
  const tags = page.locator('.tags').nth(1)
  const last = tags.getByRole('listitem').last()
  await expect(last).toBeVisible()

  await page.setViewportSize({ width: 390, height: 844 })
  await expect(last).toBeHidden()
  await tags.getByText('5 Tags').hover()
  await expect(page.getByRole('tooltip')).toHaveText(/First shift.*Night duty/s)

  await page.setViewportSize({ width: 1400, height: 900 })
  await expect(last).toBeVisible()
  await expect(tags.getByText('5 Tags')).toHaveCount(0)
})

test('a confirmation leaves by its buttons only, and says why it was refused', async ({ page, signIn }) => {
  await signIn(people.admin, '/gallery?show=notices')
  await page.getByRole('button', { name: 'confirm' }).click()
  const dialog = page.getByRole('dialog', { name: 'Confirm' })
  await expect(dialog).toContainText('The user loses all roles')
  await page.keyboard.press('Escape')
  await page.mouse.click(5, 5)

  await dialog.getByRole('button', { name: 'Confirm' }).click()
  const refusal = dialog.getByRole('alert')
  await expect(refusal).toContainText('Already in use')
  await refusal.getByRole('button', { name: 'Close' }).click()
  await expect(refusal).toHaveCount(0)
  await dialog.getByRole('button', { name: 'Close' }).click()
  await expect(dialog).toHaveCount(0)
})

test('who fits a page in several roles chooses one of them', async ({ page, signIn }) => {
  await signIn(people.productionManager, '/gallery?show=people')
  await page.getByRole('button', { name: 'choose role' }).click()
  const dialog = page.getByRole('dialog', { name: 'Select a role' })
  const confirm = dialog.getByRole('button', { name: 'Confirm' })
  await expect(confirm).toBeDisabled()
  await page.keyboard.press('Escape')

  await dialog.getByRole('radio', { name: 'PRO - Supervisor' }).click()
  await confirm.click()
  await expect(dialog).toHaveCount(0)
  await expect(page.getByRole('status').filter({ hasText: 'USER.PRD.PRD_SUPERVISOR' })).toBeVisible()
})

test('every widget can be read and used by everybody', async ({ page, signIn }) => {
  await signIn(people.admin, '/gallery')
  // Here widgets stand beside others of their kind, and a day's short name for the long one that is spoken.
  const usual = /^(?:same-name|landmark-unique|label-content-name-mismatch)/
  for (const sample of await page.getByRole('tab').all()) {
    await sample.click()
    const found = async () => (await obstacles(page)).filter(obstacle => !usual.test(obstacle))
    await expect.soft.poll(found, { message: await sample.innerText(), timeout: 10_000 }).toEqual([])
  }
})
