import type { Locator } from '@playwright/test'
import { becomePhone, phoneBrowser } from './fakePhone.ts'
import { act, expect, people, test } from './support.ts'

const chosen = (field: Locator) => field.getByRole('button', { name: /^Remove: / })

test('where several can be chosen, exactly what was picked or typed is taken', async ({ page, platform, signIn }) => {
  const { items } = platform.records
  const line = items.first(item => item.name === 'Turning line 1')!
  items.add({ ...line, id: undefined, name: 'Turning line 1 B' })
  await signIn(people.admin, '/dctx/admin/documents')
  await page.getByRole('button', { name: 'New document' }).click()
  const editor = page.getByRole('dialog')
  const field = editor.getByLabel('Items *')

  await field.fill('Turning line 1')
  await page.getByRole('option', { name: 'Turning line 1 B' }).click()
  await expect(field).toHaveValue('')
  await editor.getByLabel('Tags').focus()
  await expect(chosen(editor)).toHaveAccessibleName('Remove: Turning line 1 B')
  await chosen(editor).click()
  await editor.getByLabel('Tags').focus()

  // The next name can be typed while the server is asked for the first one.
  platform.next('GET', 'items', { delay: 1500 })
  await field.focus()
  await page.keyboard.type('lathe tr-42')
  await page.keyboard.press('Enter')
  await expect(field).toHaveValue('')
  await page.keyboard.type('Test bench A')
  await editor.getByLabel('Tags').click()
  await expect(chosen(editor)).toHaveCount(2)
  await expect(editor.getByLabel('Tags')).toBeFocused()
})

test('where one can be chosen, a whole name wins, and nothing else is saved in its place', async ({ page, platform, signIn }) => {
  const { activities, requests, requestCategories } = platform.records
  requestCategories.add({ description: 'Air leak' })
  const request = requests.first(({ activityId, currentStatus }) => activityId !== null && currentStatus === 'PENDING')!
  request.categoryId = requestCategories.first(({ description }) => description === 'Electrical fault')!.id
  const categoryNow = () => requestCategories.get(request.categoryId!).description
  await signIn(people.admin, `/mnt/admin/planning/${activities.first(({ id }) => id === request.activityId)!.id}`)
  const editor = page.getByRole('dialog')
  const [field, save] = [editor.getByLabel('Category *'), editor.getByRole('button', { name: 'Save' })]
  const open = () => act(page, request.title, /^Edit/)

  for (const key of ['Tab', 'Enter']) {
    request.categoryId = requestCategories.first(({ description }) => description === 'Electrical fault')!.id
    await open()
    await field.focus()
    await page.keyboard.type('leak')
    await page.keyboard.press(key)
    await save.click()
    await expect(editor).toHaveCount(0)
    expect(categoryNow()).toBe('Leak')
  }

  await open()
  await page.route(/malfunctionCategories/, route => route.fulfill({ status: 500 }))
  await field.fill('wear')
  await save.click()
  await expect(editor.getByText('Invalid')).toBeVisible()
  await expect(field).toHaveValue('wear')
  expect(categoryNow()).toBe('Leak')
  await page.unroute(/malfunctionCategories/)
  await save.press('Enter')
  await expect(editor).toHaveCount(0)
  expect(categoryNow()).toBe('Wear')
})

test('a time zone is taken as it is typed', async ({ page, signIn }) => {
  await signIn(people.admin, '/settings')
  const general = page.getByRole('region', { name: 'General settings' })
  await general.getByRole('button', { name: 'Edit' }).click()
  const editor = page.getByRole('dialog')
  const [field, save] = [editor.getByLabel('Group timezone'), editor.getByRole('button', { name: 'Save' })]

  await field.fill('Mars')
  await editor.getByText('Edit settings').click()
  await expect(editor).toContainText('Europe/Rome')

  const headings = page.locator('.choice-group')
  for (const [text, country] of [
    ['mal', 'Maldives'],
    ['can', 'Canada'],
    ['mal', 'Maldives'],
  ] as const) {
    await field.fill(text)
    await expect(headings.filter({ hasText: country })).toHaveCount(1)
  }
  await expect(headings.filter({ hasText: 'Canada' })).toHaveCount(0)
  await field.fill('Mars')
  await save.click()
  await expect(editor.getByText('Invalid')).toBeVisible()
  await expect(field).toHaveValue('Mars')
  await field.fill('europe/madrid')
  await editor.getByText('Edit settings').click()
  await expect(editor).toContainText('Europe/Madrid')
  await save.click()
  await expect(general).toContainText('Europe/Madrid')
})

test('a number is taken as a keypad, a gauge or an input method writes it', async ({ page, platform, signIn }) => {
  await signIn(people.italianAdmin, '/users-cost')
  const open = page.getByRole('button', { name: /^Modifica/ }).first()
  const dialog = page.getByRole('dialog')
  const field = dialog.getByLabel('Costo orario')
  const save = dialog.getByRole('button', { name: 'Salva' })
  const sent = () => platform.requests.findLast(({ path }) => path.endsWith('/price'))!.body

  await open.click()
  await field.clear()
  await field.pressSequentially('40.5')
  await save.click()
  await expect(dialog).toHaveCount(0)
  expect(sent()).toEqual({ hourlyPrice: 40.5 })

  await open.click()
  await field.clear()
  await field.pressSequentially('1.234')
  await expect(dialog.getByText('Numero non valido')).toBeVisible()
  await field.press('End')
  await field.pressSequentially(',5')
  await field.press('Tab')
  await expect(field).toHaveValue('1.234,5')
  await field.clear()
  const client = await page.context().newCDPSession(page)
  for (const text of ['1', '18', '18.', '18.5'])
    await client.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
  await client.send('Input.insertText', { text: '18.5' })
  await field.press('Tab')
  await expect(field).toHaveValue('18,5')
  await save.click()
  await expect(dialog).toHaveCount(0)
  expect(sent()).toEqual({ hourlyPrice: 18.5 })
})

test('what is typed in a box that was closed prevents nothing', async ({ page, signIn }) => {
  await signIn(people.warehouseManager, '/wrh/manager/warehouses')
  for (const name of ['Returns', 'Deposit', 'Select a product']) await page.getByRole('button', { name }).click()
  const editor = page.getByRole('dialog', { name: /^Select/ })
  await editor.getByRole('radio', { name: 'New product' }).click()
  for (const label of ['Code *', 'Name *', 'Unit of measurement *']) await editor.getByLabel(label).fill('m')
  await editor.getByText('Clone from').click()
  await editor.getByRole('combobox', { name: 'Search product' }).fill('Nothing')
  await editor.getByRole('button', { name: 'Confirm' }).click()
  await expect(editor.getByText('Invalid')).toBeVisible()
  await editor.getByText('Clone from').click()
  await editor.getByRole('button', { name: 'Confirm' }).click()
  await expect(editor).toHaveCount(0)
})

test.describe('in the phone app', () => {
  test.use(phoneBrowser)

  test('what was typed is taken when the list is closed', async ({ page, signIn }) => {
    await becomePhone(page)
    await signIn(people.italianAdmin, '/settings')
    const general = page.getByRole('region', { name: 'Impostazioni generali' })
    await general.getByRole('button', { name: 'Modifica' }).tap()
    const editor = page.getByRole('dialog', { name: 'Modifica impostazioni' })
    const type = async (text: string) => {
      // Its field is covered by its label.
      await editor.getByLabel('Fuso orario del gruppo').last().tap({ force: true })
      await page.keyboard.type(text)
    }
    await type('europe/madrid')
    await page.locator('.q-select__dialog-close').tap()
    await expect(editor).toContainText('Europe/Madrid')
    await type('europe/ber')
    await page.keyboard.press('Enter')
    await expect(editor).toContainText('Europe/Berlin')
    await editor.getByRole('button', { name: 'Salva' }).tap()
    await expect(general).toContainText('Europe/Berlin')
  })
})
