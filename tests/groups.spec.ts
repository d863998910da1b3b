import { readFileSync } from 'node:fs'
import { expect, people, test } from './support.ts'

const picture = { name: 'logo.svg', mimeType: 'image/svg+xml', buffer: readFileSync('assets/images/icon.svg') }

test('a customer is edited, and disabled', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/customers')
  const card = page.getByRole('article').filter({ hasText: 'Pian di Rovo' })
  await card.getByRole('button', { name: 'Actions' }).click()
  await page.getByRole('menuitem', { name: 'Edit customer' }).click()

  const dialog = page.getByRole('dialog')
  const chooser = page.waitForEvent('filechooser')
  await dialog.getByRole('button', { name: 'Edit image' }).click()
  platform.next('POST', 'images/upload', { delay: 3000 })
  await (await chooser).setFiles(picture)
  await expect(dialog.getByRole('button', { name: 'Save' })).toBeDisabled()

  await dialog.getByLabel('Name *').fill('Latteria Pian di Rovo')
  platform.next('PUT', 'groups/1031', { status: 400, body: { violationReport: { name: ['Already in use'] } } })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByRole('alert')).toContainText('Already in use')
  await expect(dialog.getByLabel('Name *')).toHaveValue('Latteria Pian di Rovo')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  await expect(card.getByRole('heading')).toHaveText('Latteria Pian di Rovo')
  const saved = platform.requests.findLast(({ method }) => method === 'PUT')
  await expect(card.locator('img')).toHaveAttribute('src', new RegExp(`/images/${(saved?.body as { imageId: number }).imageId}/file`))

  await card.getByRole('button', { name: 'Actions' }).click()
  await page.getByRole('menuitem', { name: 'Deactivate' }).click()
  await dialog.getByRole('button', { name: 'Confirm' }).click()
  await expect(card).toContainText('Disabled')
  await card.getByRole('button', { name: 'Actions' }).click()
  await expect(page.getByRole('menuitem')).toHaveText(['Activate'])
  await page.keyboard.press('Escape')
  await card.getByRole('link', { name: 'Users 3' }).click()
  await expect(page.getByRole('region', { name: 'Customer' }).getByRole('link', { name: 'Users' })).toHaveAttribute('aria-current', 'page')
})

test('a super administrator adds a group with modules', async ({ page, platform, signIn }) => {
  await signIn(people.superAdmin, '/super/groups')
  // The keyboard begins in the first field, and goes round.
  await page.getByRole('button', { name: 'Filter' }).press('Enter')
  await expect(page.getByRole('radio', { name: 'All' })).toBeFocused()
  await page.keyboard.press('ArrowUp')
  await expect(page.getByRole('radio', { name: 'Disabled' })).toBeChecked()
  // The filter stays closed also when the key goes up later, with the focus back on its button.
  await page.keyboard.press('Enter', { delay: 400 })
  await expect(page.getByRole('article')).toHaveCount(2)
  await expect(page.getByRole('button', { name: 'Filter' })).toHaveAttribute('aria-expanded', 'false')
  await page.getByRole('button', { name: 'Actions' }).first().click()
  await expect(page.getByRole('menuitem')).toHaveText(['Edit group', 'Activate'])
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'Add' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Name *').fill('Officine Altopasso')
  await dialog.getByLabel('Vat number *').fill('09900990018')
  await dialog.getByLabel('Sales agent').fill('reggiani')
  await page.getByRole('option', { name: 'Tommaso Reggiani' }).click()
  await dialog.getByRole('switch', { name: 'Warehouse' }).click()
  await dialog.getByRole('switch', { name: 'Maintenance' }).click()
  await dialog.getByRole('checkbox', { name: 'Internal Maintenance' }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()

  const card = page.getByRole('article').filter({ hasText: 'Officine Altopasso' })
  await expect(card.getByRole('listitem').filter({ hasNotText: 'Disabled' })).toHaveText([/Maintenance\s*0/, /Warehouse\s*0/])
  const saved = platform.requests.findLast(({ method }) => method === 'POST')
  expect(saved?.body).toMatchObject({
    modules: { MNT: {}, WRH: {} },
    internalMaintenanceService: true,
    salesAgents: [{ surname: 'Reggiani' }],
  })
})

test('a sales agent reads the groups and changes none', async ({ page, signIn }) => {
  await signIn(people.salesAgent, '/super/groups')
  await expect(page.getByRole('article').filter({ hasText: 'Meccanica Valdorsa' })).toBeVisible()
  await expect(page.getByRole('main').getByRole('button', { name: /Actions|Add/ })).toHaveCount(0)
})

test('the server can end the editing of a group with a notice', async ({ page, platform, signIn }) => {
  await signIn(people.superAdmin, '/super/groups')
  const card = page.getByRole('article').filter({ hasText: 'Cartiera Lunamonte' })
  await card.getByRole('button', { name: 'Actions' }).click()
  await page.getByRole('menuitem', { name: 'Edit group' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Name *').fill('Cartiera Nuova')
  platform.next('PUT', 'groups/1032', { status: 409, body: { code: 146, message: 'customer_not_deactivatable' } })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('You cannot deactivate the customer because there are pending operations')).toBeVisible()
  await expect(dialog).toBeHidden()
  await expect(card).toBeVisible()
})

test('settings are saved and come back', async ({ page, platform, signIn }) => {
  platform.next('GET', 'groups/ownGroup/settings', { status: 500 })
  await signIn(people.admin, '/settings')
  const general = page.getByRole('region', { name: 'General settings' })
  await general.getByRole('button', { name: 'Reload' }).click()
  await expect(general).toContainText('Europe/Rome')

  await general.getByRole('button', { name: 'Edit' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Group timezone').fill('spain')
  await expect(page.getByRole('option')).toHaveText(['Europe/Madrid', 'Africa/Ceuta', 'Atlantic/Canary'])
  await page.keyboard.press('Enter')
  await dialog.getByLabel('Start business day').fill('7:30')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  await page.reload()
  await expect(general).toContainText('Europe/Madrid')
  await expect(general).toContainText('07:30:00')
})

test('passwords of the group are shown on demand, those of its SDK accounts together', async ({ page, signIn }) => {
  await signIn(people.admin, '/settings')
  const hidden = page.getByText('*******')
  await expect(hidden).toHaveCount(3)
  await page.getByRole('button', { name: 'Show password' }).first().click()
  await expect(hidden).toHaveCount(1)
  await expect(page.getByRole('region', { name: 'Telemetry' })).toContainText('*******')
})

test('a group without modules and accounts has its general settings only', async ({ page, signIn }) => {
  await signIn(people.customerAdmin, '/settings')
  await expect(page.getByRole('main').getByRole('region')).toHaveText([/Europe\/Rome/])
  await expect(page.getByRole('main')).not.toContainText('SDK')
})

test('warehouse types change on the page as soon as each is saved', async ({ page, signIn }) => {
  await signIn(people.admin, '/settings')
  const box = page.getByRole('region', { name: 'Warehouse' })
  await box.getByRole('button', { name: 'Edit' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Add' }).click()
  await dialog.getByRole('textbox').last().fill('Tools')
  await dialog.getByRole('button', { name: 'Save' }).last().click()
  await expect(box).toContainText('Tools')

  await dialog.getByRole('button', { name: 'Remove' }).first().click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(box).not.toContainText('Cold store')
  await expect(dialog.getByRole('textbox')).toHaveCount(5)
})

test('two warehouse types are saved one after the other, and each refusal is told', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/settings')
  await page.getByRole('region', { name: 'Warehouse' }).getByRole('button', { name: 'Edit' }).click()
  const dialog = page.getByRole('dialog')
  const [first, second] = platform.records.warehouseTypes.where(({ name }) => ['Cold store', 'Depot'].includes(name))
  const refuse = (message: string) => ({ delay: 500, status: 400, body: { code: 1, message } })
  const saveBoth = async (text: string) => {
    for (const { id, name } of [first!, second!]) {
      await dialog.getByLabel(`Name ${name}`).fill(`${name} ${text}`)
      platform.next('PUT', `warehouseTypes/${id}`, refuse(`${name} is taken`))
    }
    for (const { name } of [first!, second!]) await dialog.getByRole('button', { name: `Save: ${name} ${text}` }).click()
  }
  await saveBoth('A')
  await expect(dialog.getByRole('alert')).toHaveText([first!, second!].map(({ name }) => new RegExp(`${name} is taken`)))
  await saveBoth('B')
  await dialog.getByRole('button', { name: 'Close' }).last().click()
  const toast = page.locator('.toast')
  await expect(toast).toContainText(`${second!.name} is taken`)
  await toast.getByRole('button', { name: 'Close' }).click()
  await expect(toast).toContainText(`${first!.name} is taken`)
})

test('a stage category stays the same when the save is repeated', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/settings')
  const box = page.getByRole('region', { name: 'Production' })
  await box.getByRole('button', { name: 'Edit' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Add category' }).click()
  await dialog.getByRole('textbox').last().fill('Packing')
  await expect(dialog.getByRole('button', { name: 'Save' })).toBeDisabled()
  await dialog.getByRole('radiogroup').last().getByRole('radio').first().click()

  platform.next('PUT', 'stageCategories', { delay: 500 })
  platform.next('POST', 'instantiationRoles', { status: 500, body: { code: 1 } })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByRole('alert')).toContainText('An error has occurred')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  await expect(box).toContainText('Packing')
  const saved = platform.requests.findLast(({ method }) => method === 'PUT')?.body as { stageCategories: object[] }
  expect(saved.stageCategories.at(-1)).toMatchObject({ id: expect.any(Number), description: 'Packing' })
})
