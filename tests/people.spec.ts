import { expect, people, test } from './support.ts'

test('the own picture fills the screen, and can be kept', async ({ page, signIn }) => {
  await signIn(people.productionManager)
  await page.getByRole('button', { name: 'User' }).click()
  await page.getByRole('button', { name: 'Multiple roles', exact: true }).click()
  await expect(page.getByRole('listitem').filter({ hasText: 'Supervisor' })).toBeVisible()

  const open = page.getByRole('button', { name: 'Fullscreen: Chiara Montesi' })
  await open.click()
  const viewer = page.getByRole('dialog')
  await expect(viewer.getByRole('button', { name: 'Close' })).toBeVisible()
  await expect(page.getByText('Multiple roles')).toHaveCount(1)

  await viewer.getByRole('button', { name: 'Options' }).click()
  const download = page.waitForEvent('download')
  await page.getByRole('link', { name: 'Download' }).click()
  expect((await download).suggestedFilename()).toBe('Chiara Montesi.svg')

  await page.keyboard.press('Escape')
  await expect(viewer).toHaveCount(0)
})

test('going back closes the picture instead of leaving its page', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/informations')
  await page.getByRole('button', { name: 'User' }).click()
  const fullscreen = page.getByRole('button', { name: 'Fullscreen' })
  await fullscreen.waitFor()
  platform.next('GET', 'file', { status: 500 })
  await fullscreen.click()
  await expect(page.getByRole('dialog').getByRole('alert')).toHaveText('An error occures during image load')

  await page.goBack()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page).toHaveURL(/#\/informations$/)
})
