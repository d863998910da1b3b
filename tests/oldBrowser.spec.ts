/*
 * Opens a dialog and a PDF after the newer features were taken off both the page and its worker.
 * Complaints are gathered from the console throughout, so a `TypeError` that breaks nothing
 * visible still fails the test at the end.
 */
import { forgetNewerFeatures } from './oldBrowser.ts'
import { expect, people, test, tokenOf } from './support.ts'

test('the oldest browsers can be worked with', async ({ context, page, platform, signIn }) => {
  const complaints: string[] = []
  page.on('console', message => message.text().includes('TypeError') && complaints.push(message.text()))
  await context.addInitScript(forgetNewerFeatures)
  // An init script doesn't reach into workers, so the function's source is put in front of the
  // worker's own and called there.
  await context.route('**/assets/worker-*.js', async route => {
    const response = await route.fetch()
    await route.fulfill({ response, body: `(${forgetNewerFeatures.toString()})();${await response.text()}` })
  })

  await signIn(people.admin, '/users')
  await page.getByRole('button', { name: 'Add' }).click()
  const dialog = page.getByRole('dialog', { name: 'New user' })
  await expect(dialog.getByLabel('Surname *')).toBeVisible()
  await dialog.getByRole('button', { name: 'Close' }).click()
  await expect(dialog).toHaveCount(0)

  const token = await tokenOf(page)
  await page.goto(`${platform.address}/vorkanta-app/#/pdf-viewer?pdfId=50001&token=${token}`)
  await expect(page.locator('.textLayer').first()).toContainText('Lathe')
  expect(complaints).toEqual([])
})
