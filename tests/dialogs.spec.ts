/*
 * Browser tests of what a dialog owes the user when its request is slow, refused or unanswered. A
 * test queues the platform's next answer to a request, works the dialog, then checks the page and
 * sometimes the stored record. An answer has to be queued before the button that sends the request
 * is pressed, or the request gets the ordinary reply.
 */
import { act, expect, people, press, test } from './support.ts'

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
  // Three seconds leave time to press Close while the save is still under way.
  platform.next('PUT', 'groups/1031', { delay: 3000 })
  await closeWhileBusy('Save')
  const card = page.getByRole('article').filter({ hasText: 'Latteria Belpiano' })
  // The new name can only come from the answer, as the dialog that held it has gone by now.
  await expect(card).toBeVisible()

  await choose('Latteria Belpiano', 'Deactivate')
  platform.next('PUT', 'groups/1031/deactivation', { delay: 3000 })
  await closeWhileBusy('Confirm')
  await expect(card).toContainText('Disabled')
})

test('a refused form says why in one place; once that is closed, its first field has the focus', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/customers')
  await page.getByRole('article').filter({ hasText: 'Pian di Rovo' }).getByRole('button', { name: 'Actions' }).click()
  await page.getByRole('menuitem', { name: 'Edit customer' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Name *').fill('Cartiera')
  platform.next('PUT', 'groups/1031', { status: 500 })
  await dialog.getByRole('button', { name: 'Save' }).click()
  // A count of exactly one fails if the form and a toast both tell of the refusal.
  await expect(page.getByText('Try again: nothing is saved twice')).toHaveCount(1)
  await dialog.getByRole('alert').getByRole('button', { name: 'Close' }).press('Enter')
  await expect(dialog.getByLabel('Name *')).toBeFocused()
})

test('the answer to a dialog that was closed leaves the next one alone', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/customers')
  const dialog = page.getByRole('dialog')
  // The first round is answered with success, the second with a refusal. Spreading undefined adds
  // nothing, so only the delay remains in round one.
  for (const refusal of [undefined, { status: 409, body: { code: 5, message: 'The name is taken' } }]) {
    await act(page, 'Caseificio Pian di Rovo', 'Edit customer')
    await dialog.getByLabel('Name *').fill('Caseificio Pian di Rovo')
    platform.next('PUT', 'groups/1031', { delay: 2000, ...refusal })
    // The wait starts before Save is pressed, so the answer can't slip by unnoticed.
    const answered = page.waitForResponse(response => response.request().method() === 'PUT')
    await press(page, 'Save')
    await press(page, 'Close')
    await press(page, 'Add')
    await dialog.getByLabel('Name *').fill('Latteria Belpiano')
    await answered
    // The refusal has lost its dialog and so appears as a toast: 1 in the second round, 0 in the
    // first.
    await expect(page.locator('.toast')).toHaveCount(refusal ? 1 : 0)
    await expect(dialog.getByLabel('Name *')).toHaveValue('Latteria Belpiano')
    await dialog.getByRole('button', { name: 'Close' }).click()
  }
})

test('a deletion can be repeated when its answers were lost, and says so', async ({ page, platform, signIn }) => {
  const { contacts } = platform.records
  const { id } = contacts.first(({ name }) => name === 'Adele')!
  await signIn(people.admin, '/contacts')
  await act(page, 'Adele Formenti', 'Delete contact')
  platform.next('DELETE', `contacts/${id}`, { lose: true })
  // Two failures in a row: the first request's answer is lost, the next gets a 502. Only then does
  // the dialog ask for another try.
  platform.next('DELETE', `contacts/${id}`, { status: 502 })
  await press(page, 'Confirm')
  await expect(page.getByRole('alert')).toContainText('Try again: nothing is saved twice')
  await press(page, 'Confirm')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(contacts.find(id)).toBeUndefined()
})
