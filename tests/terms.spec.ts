import { expect, people, test, tokenOf } from './support.ts'

test('an administrator accepts the agreement once', async ({ page, platform }) => {
  await page.goto(`${platform.address}/vorkanta-app/`)
  await page.getByLabel('Email', { exact: true }).fill(people.newAdmin)
  await page.getByLabel('Password').fill('Demo2026')
  await page.getByRole('button', { name: 'Login' }).click()

  const contract = page.getByRole('dialog', { name: 'Contratto' })
  const accept = contract.getByRole('button', { name: 'Accetta' })
  await expect(contract).toContainText('novanta giorni')
  await contract.getByRole('checkbox').first().click()
  await expect(accept).toBeDisabled()
  await contract.getByRole('checkbox').last().click()

  platform.next('POST', '/q6e-auth-web/v1/groupContracts/502/acceptance', { status: 500, body: { message: 'Riprova tra poco' } })
  await accept.click()
  await expect(contract.getByRole('alert')).toContainText('Riprova tra poco')
  await accept.click()
  await expect(contract).toHaveCount(0)

  await page.reload()
  await expect(page.locator('.splash')).toHaveCount(0)
  await expect(page.getByRole('heading', { name: 'Home' })).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test.describe("an agreement that can't be loaded", () => {
  test.use({ provokes: /Unable to preload CSS|dynamically imported module/ })

  test('holds up everything else', async ({ page, platform }) => {
    await page.route('**/assets/groups-dialogs-*', route => route.abort())
    await page.goto(`${platform.address}/vorkanta-app/`)
    await page.getByLabel('Email', { exact: true }).fill(people.newAdmin)
    await page.getByLabel('Password').fill('Demo2026')
    await page.getByRole('button', { name: 'Login' }).click()
    const barrier = page.getByRole('alert').filter({ hasText: 'Impossibile caricare il contratto' })
    await expect(barrier).toBeVisible()
    for (const place of ['first', 'last', 'beyond']) {
      await page.keyboard.press('Tab')
      await expect(page.locator('.side-bar :focus, header :focus, main :focus'), place).toHaveCount(0)
    }

    await page.unrouteAll()
    await barrier.getByRole('button', { name: 'Ricarica' }).click()
    await expect(page.getByRole('dialog', { name: 'Contratto' })).toContainText('novanta giorni')
  })
})

test('whoever declines the agreement is signed out', async ({ page, platform }) => {
  await page.goto(`${platform.address}/vorkanta-app/`)
  await page.getByLabel('Email', { exact: true }).fill(people.newAdmin)
  await page.getByLabel('Password').fill('Demo2026')
  await page.getByRole('button', { name: 'Login' }).click()
  await page.getByRole('button', { name: 'Rifiuta' }).click()
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible()
})

test('an administrator asks the support for help', async ({ page, platform, signIn }) => {
  await signIn(people.admin)
  await page.getByRole('button', { name: 'User' }).click()
  await page.getByText('Assistance').click()
  const dialog = page.getByRole('dialog', { name: 'Assistance' })
  const save = dialog.getByRole('button', { name: 'Save' })
  await dialog.getByLabel('Title').fill('The pump reads 0')
  await dialog.getByLabel('Description').fill('Since this morning')
  await expect(save).toBeDisabled()
  await dialog.getByLabel('Module').click()
  await page.getByRole('option', { name: 'Maintenance' }).click()
  await save.click()
  await expect(page.getByText('Request sent successfully')).toBeVisible()
  expect(platform.requests.findLast(({ path }) => path.endsWith('/support'))?.body).toEqual({
    module: 'MNT',
    summary: 'The pump reads 0',
    description: 'Since this morning',
  })
})

test('a PDF is shown to whoever has its address, and a dead address harms nobody', async ({ page, platform, signIn }) => {
  const program = `${platform.address}/vorkanta-app/#`
  await signIn(people.admin)
  const token = await tokenOf(page)

  await page.evaluate(() => localStorage.clear())
  await page.goto(`${program}/pdf-viewer?pdfId=50001&token=${token}`)
  await expect(page.getByText('1 of 4')).toBeVisible()
  await page.keyboard.press('End')
  await expect(page.getByText('4 of 4')).toBeVisible()
  // A link of the program opens the next file in the same window.
  await page.goto(`${program}/pdf-viewer?deliveryNoteId=55001&token=${token}&langId=it`)
  await expect(page.getByText('1 of 1')).toBeVisible()
  await expect(page.locator('.textLayer')).toContainText(/trasporto/i)

  await signIn(people.admin)
  for (const query of ['pdfId=50001&token=expired', 'pdfId=50001', `pdfId=..&token=${token}`, `deliveryNoteId=55001&token=${token}`]) {
    await page.goto(`${program}/pdf-viewer?${query}`)
    await page.reload()
    await expect(page.getByRole('alert'), query).toContainText('The url is not valid')
  }
  await page.goto(`${program}/home`)
  await expect(page.getByRole('heading', { name: 'Home' })).toBeVisible()
})
