/*
 * Browser tests of answers that the pages can't use: malformed bodies, half records, and addresses
 * of records that are missing or belong elsewhere. Each failure has to be told in one place and
 * leave the application usable, by a reload, by going back or by opening another page.
 */
import { expect, people, test } from './support.ts'

test.describe("an answer that isn't what was asked for", () => {
  test.use({ provokes: /TypeError/ })

  test('counts as failed, and can be asked for again', async ({ page, platform, signIn }) => {
    await signIn(people.admin)
    const failed = page.getByRole('main').getByRole('alert')
    const reload = failed.getByRole('button', { name: 'Reload' })

    // No body at all, then an object without the expected contents. Each answer serves one
    // request, so Reload gets the real data.
    for (const answer of [{ empty: true }, { body: {} }]) {
      platform.next('GET', 'contacts', answer)
      await page.goto(`${platform.address}/vorkanta-app/#/contacts`)
      await reload.click()
      await expect(page.getByText('1 - 10 of 36')).toBeVisible()

      platform.next('GET', 'contacts/60001', answer)
      await page.getByRole('link', { name: 'Acciai Montorfano', exact: true }).click()
      await reload.click()
      await expect(page.getByRole('heading', { name: 'Acciai Montorfano' })).toBeVisible()
    }

    // Half a record, which the page can't draw.
    platform.next('GET', 'contacts/60001', { body: { id: 60001, emails: [null] } })
    // The page still stands on this contact, so reloading it asks for the record again.
    await page.reload()
    await expect(failed).toContainText('An error has occurred')
    await page.goBack()
    await expect(page.getByText('1 - 10 of 36')).toBeVisible()
    // This answer is bound to contact 60001, so the first row of the list has to be that contact.
    platform.next('GET', 'contacts/60001', { body: { id: 60001, isCompany: true, emails: [null] } })
    await page.getByRole('button', { name: 'Actions' }).first().click()
    await page.getByText('Edit contact').click()
    await expect(page.locator('.toast')).toContainText('An error has occurred')
    await expect(page.getByRole('dialog')).toHaveCount(0)
    // The click succeeds only if no leftover layer of the failed dialog covers the page.
    await page.getByRole('link', { name: 'Acciai Montorfano', exact: true }).click()
  })
})

test('a record that is lost, or belongs to another one, is told of once', async ({ page, platform: { address, records }, signIn }) => {
  await signIn(people.admin)
  const [order, another] = records.orders
  const person = records.contacts.first(({ parentId }) => parentId !== null)!
  // A company that exists but isn't this person's parent, so both ids in the address are valid and
  // only their connection is wrong.
  const company = records.contacts.first(({ id, parentId }) => parentId === null && id !== person.parentId)!
  for (const path of [
    `/prc/admin/orders/${order!.id}/subproduction/${another!.subProductionIds[0]}`,
    `/contacts/${company.id}/subcontact/${person.id}`,
    '/sku/1',
    '/prd/admin/lines/1',
    '/dctx/admin/documents/1',
    '/mnt/admin/requests/1',
    '/rct/admin/applets/1',
    '/tel/admin/items/1',
    '/tel/admin/maps/1',
  ]) {
    await page.goto(`${address}/vorkanta-app/#${path}`)
    // The path serves as the message, to show which address failed.
    await expect(page.getByRole('main').getByRole('alert'), path).toContainText('This is no longer here')
    await expect(page.locator('.toast')).toHaveCount(0)
  }
})
