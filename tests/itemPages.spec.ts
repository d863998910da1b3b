/*
 * Drives the item pages in a browser while holding the platform's records in the same process. A
 * test reads an id from the records to open a page directly, or removes a record and sees how the
 * page copes on its next load.
 */
import { expect, people, test } from './support.ts'

test("above a customer's item, only who may enter the list of them gets a link to it", async ({ join, platform, signIn, page }) => {
  const item = platform.records.items.first(({ name }) => name === 'Brine pump')!
  await signIn(people.admin, `/items/${item.id}`)
  const trail = page.getByRole('navigation', { name: 'Hierarchy' })
  await trail.getByRole('link', { name: 'Hierarchy' }).click()
  await expect(page).toHaveURL(/customers/)
  const assistant = await join(people.maintenanceAssistant, `/items/${item.id}`)
  await expect(assistant.getByRole('navigation', { name: 'Hierarchy' })).toContainText('Brine pump')
  // An absent link proves nothing on a page still loading, so the name of the item is awaited
  // first.
  await expect(assistant.getByRole('link', { name: 'Hierarchy' })).toHaveCount(0)
})

test('an item is found in the tree, shown with what is around it, and gone with a way on', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/items')
  const main = page.getByRole('main')
  await expect(main.getByRole('treeitem', { name: /Montelago plant/ })).toBeVisible()

  // Whoever searches in the tree goes on in the table, and comes back to it.
  await main.getByRole('searchbox', { name: 'Search item...' }).fill('lathe tr-4')
  await page.keyboard.press('Enter')
  await expect(main.getByText('"lathe tr-4"')).toBeVisible()
  await expect(main.getByRole('treeitem')).toHaveCount(2)
  await main.getByRole('link', { name: 'Open details: Lathe TR-40' }).click()
  await expect(main.getByRole('heading', { name: 'Lathe TR-40', exact: true })).toBeVisible()
  await expect(main.getByRole('navigation', { name: 'Hierarchy' }).getByRole('link', { name: 'Montelago plant' })).toBeVisible()
  // Kept for the end of the test, when the item can no longer be reached through the tree.
  const address = page.url()
  await page.goBack()
  await expect(main.getByRole('treeitem')).toHaveCount(2)
  await main.getByRole('button', { name: 'Hierarchical view' }).click()
  await expect(main.getByText('"lathe tr-4"')).toHaveCount(0)
  await expect(main.getByRole('treeitem', { name: /Montelago plant/ })).toBeVisible()

  // The item goes from the records behind the page's back, so its old address now names an id that
  // nothing answers to.
  platform.records.items.remove(platform.records.items.where(({ name }) => name === 'Lathe TR-40')[0]!)
  await page.goto(address)
  await main.getByRole('alert').getByRole('link', { name: 'Items' }).click()
  await expect(page).toHaveURL(/\/items$/)
})
