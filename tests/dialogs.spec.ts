import { expect, people, test } from './support.ts'

test('what is saved or done shows on the page, though its dialog was closed meanwhile', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/customers')
  const dialog = page.getByRole('dialog')
  const choose = async (name: string, action: string) => {
    await page.getByRole('article').filter({ hasText: name }).getByRole('button', { name: 'Actions' }).click()
    await page.getByRole('menuitem', { name: action }).click()
  }
  const closeWhileBusy = async (button: string) => {
    await dialog.getByRole('button', { name: button }).click()
    await dialog.getByRole('button', { name: 'Close' }).click()
    await expect(dialog).toHaveCount(0)
  }

  await choose('Pian di Rovo', 'Edit customer')
  await dialog.getByLabel('Name *').fill('Latteria Belpiano')
  platform.next('PUT', 'groups/1031', { delay: 700 })
  await closeWhileBusy('Save')
  const card = page.getByRole('article').filter({ hasText: 'Latteria Belpiano' })
  await expect(card).toBeVisible()

  await choose('Latteria Belpiano', 'Deactivate')
  platform.next('PUT', 'groups/1031/deactivation', { delay: 700 })
  await closeWhileBusy('Confirm')
  await expect(card).not.toContainText('Disabled')
  await expect(card).toContainText('Disabled')
})
