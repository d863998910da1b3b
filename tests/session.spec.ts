import { appConfig } from '../app/core/settings.ts'
import { expect, people, test, tokenOf } from './support.ts'

test('each of two tabs keeps the session alive', async ({ context, page, platform, signIn }) => {
  await signIn(people.admin)
  const renewals = () => platform.requests.filter(({ path }) => path.endsWith('/refreshToken')).length
  const other = await context.newPage()
  await other.clock.install()
  // Its answer finds that this tab has renewed the session, too.
  platform.next('POST', 'refreshToken', { delay: 2000 })
  const late = other.waitForResponse('**/refreshToken')
  await other.goto(`${platform.address}/vorkanta-app/`)
  await expect.poll(renewals).toBe(1)
  await page.reload()
  await expect.poll(renewals).toBe(2)
  await late
  await page.close()

  await other.clock.fastForward(appConfig.refreshTokenTimer)
  await expect.poll(renewals).toBe(3)
})

test('a tab starts afresh when somebody else has signed in beside it', async ({ context, page, platform, signIn }) => {
  await signIn(people.admin)
  const other = await context.newPage()
  await other.goto(`${platform.address}/vorkanta-app/#/users`)
  await expect(other.getByText('Laura Benassi').first()).toBeVisible()

  // Neither a renewed session nor the same user's next one takes his work away.
  await other.getByRole('searchbox').fill('half a na')
  await page.reload()
  await page.getByRole('button', { name: 'User' }).click()
  await page.getByText('Logout').click()
  await signIn(people.admin)
  await expect(other.getByRole('searchbox')).toHaveValue('half a na')

  await page.getByRole('button', { name: 'User' }).click()
  await page.getByText('Logout').click()
  await signIn(people.customerAdmin)
  await expect(other.getByText('Anna Rovaris').first()).toBeVisible()
  await expect(other.getByText('Laura Benassi')).toHaveCount(0)
})

test('a tab hides its page when its user has signed out beside it, and gives it back to him', async ({
  context,
  page,
  platform,
  signIn,
}) => {
  await signIn(people.maintenanceAssistant)
  const other = await context.newPage()
  await other.goto(`${platform.address}/vorkanta-app/#/mnt/maintenance-assistant/planning`)
  await other.getByRole('button', { name: 'New activity' }).click()
  await other.getByLabel('Title').fill('New seal')
  const viewer = await context.newPage()
  await viewer.goto(`${platform.address}/vorkanta-app/#/pdf-viewer?pdfId=50001&token=${await tokenOf(page)}`)

  await page.getByRole('button', { name: 'User' }).click()
  await page.getByText('Logout').click()
  const cover = other.getByRole('dialog', { name: 'You are signed out' })
  await expect(cover).toBeVisible()
  // A document that is shown needs no session.
  await viewer.bringToFront()
  await expect(viewer.getByRole('dialog')).toHaveCount(0)
  await viewer.close()
  await other.keyboard.press('Escape')
  await expect(other.getByLabel('Title')).not.toBeFocused()

  await signIn(people.maintenanceAssistant)
  await expect(cover).toHaveCount(0)
  await expect(other.getByLabel('Title')).toBeFocused()
  await expect(other.getByLabel('Title')).toHaveValue('New seal')
})

test('a session that ends over an open dialog takes nothing of it', async ({ page, platform, signIn }) => {
  await signIn(people.maintenanceAssistant, '/mnt/maintenance-assistant/planning')
  await page.getByRole('button', { name: 'New activity' }).click()
  await page.getByLabel('Title').fill('New seal')
  for (const session of platform.records.sessions) session.expires = 0
  await page.getByRole('combobox', { name: 'Item' }).fill('Lathe')

  const cover = page.getByRole('dialog', { name: 'You are signed out' })
  await expect(cover.getByLabel('Email', { exact: true })).toHaveValue(people.maintenanceAssistant)
  await page.goBack()
  await expect(cover.getByLabel('Password')).toBeFocused()
  await page.keyboard.type('Demo2025')
  await page.keyboard.press('Enter')
  await expect(cover.getByText('Wrong e-mail or password')).toBeVisible()
  await cover.getByLabel('Password').fill('Demo2026')
  await page.keyboard.press('Enter')
  await expect(cover).toHaveCount(0)
  await page.getByRole('combobox', { name: 'Item' }).fill('Lathe TR-60')
  await page.getByRole('option', { name: 'Lathe TR-60' }).click()
  await expect(page.getByLabel('Title')).toHaveValue('New seal')
  await expect(page.getByText('already connected from another device')).toHaveCount(0)
})

test('a choice that was refused as the session had ended is there after the next login', async ({ page, platform, signIn }) => {
  await signIn(people.maintenanceAssistant, '/mnt/maintenance-assistant/planning')
  // Only the dialog's own request: one that is refused before the dialog is open leads to the login page.
  platform.next('GET', 'requestPriorities', { status: 401, body: { code: 11 } })
  await page.getByRole('button', { name: 'New activity' }).click()
  const cover = page.getByRole('dialog', { name: 'You are signed out' })
  await cover.getByLabel('Password').fill('Demo2026')
  await page.keyboard.press('Enter')
  await expect(cover).toHaveCount(0)
  await expect(async () => {
    await page.getByLabel('Priority').click()
    await page.getByRole('option', { name: 'High' }).click({ timeout: 1000 })
  }).toPass()
})

test('a tab that can no longer load its cover leads to the login page', async ({ page, platform, signIn }) => {
  await signIn(people.maintenanceAssistant, '/mnt/maintenance-assistant/planning')
  await page.route('**/login-dialogs-*.js', route => route.fulfill({ status: 404 }))
  await page.getByRole('button', { name: 'New activity' }).click()
  // Nothing else may ask the server, and so leave the page, before the last word is typed.
  await page.getByRole('combobox', { name: 'Item' }).fill('Press')
  await expect(page.getByRole('option').first()).toBeVisible()
  for (const session of platform.records.sessions) session.expires = 0
  await page.getByRole('combobox', { name: 'Item' }).fill('Lathe')
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('what a user may see comes late with his profile, but it comes', async ({ page, platform, signIn }) => {
  await signIn(people.admin)
  for (const [address, ofModule] of [
    ['/sku/65001', page.getByRole('tab', { name: 'Production' })],
    ['/prd/admin/templates/75001', page.getByText('Line warehouse')],
  ] as const) {
    await page.goto('about:blank')
    platform.next('GET', 'users/ownProfile', { delay: 800 })
    await page.goto(`${platform.address}/vorkanta-app/#${address}`)
    await expect(ofModule).toBeVisible()
  }
})
