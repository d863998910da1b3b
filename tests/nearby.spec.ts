/*
 * Feeds made-up beacon readings into a page that poses as a phone and checks the notice that comes
 * of them. The notice must hide while the connection is cut, come back with it, lead to the
 * machine's dialog, and go once nothing is heard.
 */
import { becomePhone } from './fakePhone.ts'
import { expect, people, test } from './support.ts'

test.use({ viewport: { width: 390, height: 844 } })

test('a phone tells of the machine beside it, and opens it', async ({ page, context, signIn }) => {
  const phone = await becomePhone(page)
  // Set up before the sign-in, as a socket opened in its course would be missed by a later
  // listener.
  const connected = page
    .waitForEvent('websocket', socket => socket.url().includes('socket.io'))
    .then(socket => socket.waitForEvent('framereceived'))
  await signIn(people.operator)
  const notice = page.getByRole('status').filter({ hasText: 'Near item' })

  await phone.hear({ major: 1, minor: 1, accuracy: 2.5 }, { major: 1, minor: 2, accuracy: -1 })
  await expect(notice).toContainText('Near item: Lathe TR-40')

  // A connection that is just being made would fail aloud.
  await connected
  await context.setOffline(true)
  await expect(page.getByText('No internet connection')).toBeVisible()
  await expect(notice).toBeHidden()
  await context.setOffline(false)
  await notice.getByRole('button', { name: 'Actions' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog).toContainText('Lathe TR-40')
  await dialog.getByRole('button', { name: 'Close' }).click()

  await phone.hear()
  await expect(notice).toBeHidden()
})
