import type { Page } from '@playwright/test'
import { act, expect, people, test } from './support.ts'

/** The dialog in which a product, a warehouse or a contact is chosen. */
const chooser = (page: Page) => page.getByRole('dialog', { name: /^Select/ })
const choose = (page: Page, name: string) => chooser(page).getByRole('listitem').filter({ hasText: name }).getByRole('button').click()
const row = (page: Page, name: string) => page.getByRole('article').filter({ hasText: name })

test('what a supplier brings goes on to another warehouse', async ({ page, platform, signIn }) => {
  await signIn(people.warehouseManager, '/wrh/manager/warehouses')
  await expect(page.getByText('Select warehouse...')).toBeVisible()
  await page.getByRole('button', { name: 'Returns' }).click()
  await expect(page.getByText('No element')).toBeVisible()

  await page.getByRole('button', { name: 'Deposit' }).click()
  await page.getByRole('button', { name: 'Select supplier' }).click()
  await choose(page, 'Acciai Montorfano')
  await page.getByRole('button', { name: 'Select a product' }).click()
  await page.getByRole('radio', { name: 'New product' }).click()
  for (const [label, text] of Object.entries({ 'Code *': 'RM-BR ', 'Name *': 'Brass <rod>', 'Unit of measurement *': 'm' }))
    await page.getByLabel(label).fill(text)
  await chooser(page).getByRole('button', { name: 'Add' }).click()
  await page.getByLabel('Name *').last().fill('Diameter')
  await page.getByLabel('Value *').fill('12')
  await page.getByRole('button', { name: 'Confirm' }).click()
  await page.getByLabel('Quantity *').fill('7,5')
  platform.next('POST', 'movements', { lose: true })
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(row(page, 'Brass <rod>')).toContainText('7.5 m')
  await expect(page.getByText(`Deposit: ${[...platform.records.movements].at(-1)!.code}`)).toBeVisible()

  await act(page, 'Brass <rod>', 'Picking')
  const quantity = page.getByLabel('Quantity *')
  await quantity.fill('8')
  await expect(page.getByRole('button', { name: 'Save' })).toBeDisabled()
  await quantity.fill('7.5')
  await page.getByRole('button', { name: 'Select warehouse or customer' }).click()
  await expect(chooser(page).getByRole('button', { name: 'Returns' })).toBeDisabled()
  await choose(page, 'Spare parts')
  await page.getByLabel('Transport document code').fill('B 7')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('No element')).toBeVisible()
  await expect(page.getByText('Picking: B 7')).toBeVisible()
  expect(platform.requests.findLast(({ path }) => path.endsWith('/movements'))?.body).toMatchObject({
    movements: [{ type: 'OUT', code: 'B 7', qty: 7.5, uom: 'm' }],
  })

  // The page comes back with the warehouse that was chosen last.
  await page.getByRole('button', { name: 'Spare parts' }).click()
  await page.getByRole('searchbox', { name: 'Search product' }).fill('brass')
  await page.keyboard.press('Enter')
  await expect(row(page, 'Brass <rod>')).toContainText('7.5 m')
  await page.goto(`${platform.address}/vorkanta-app/#/wrh/manager/warehouses`)
  await page.reload()
  await expect(page).toHaveURL(/warehouseId=\d+/)
  await expect(row(page, 'Brass <rod>')).toBeVisible()
})

test('a search leaves a half-written condition of the filter alone', async ({ page, platform, signIn }) => {
  const spares = platform.records.items.first(item => item.name === 'Spare parts')!.id
  await signIn(people.warehouseManager, `/wrh/manager/warehouses?warehouseId=${spares}`)
  await page.getByRole('button', { name: 'Filter' }).click()
  const filter = page.getByRole('dialog', { name: 'Filter' })
  await filter.getByRole('button', { name: 'Add' }).click()
  await filter.getByLabel('Name *').fill('Diameter')
  await page.keyboard.press('Escape')
  await expect(filter).toHaveCount(0)
  await page.getByRole('searchbox', { name: 'Search product' }).fill('seal')
  await page.keyboard.press('Enter')
  await expect(row(page, 'Seal kit P20')).toBeVisible()
  // It is still there to be finished.
  await page.getByRole('button', { name: 'Filter' }).click()
  await expect(filter.getByLabel('Name *')).toHaveValue('Diameter')
})

test('what was booked without an answer is not booked twice', async ({ page, platform, signIn }) => {
  const { products, items, movements } = platform.records
  const spares = items.first(item => item.name === 'Spare parts')!.id
  const kit = products.first(product => product.name === 'Seal kit P20')!
  kit.stock.set(spares, 30)
  await signIn(people.warehouseManager, `/wrh/manager/warehouses?warehouseId=${spares}`)
  await page.getByRole('searchbox', { name: 'Search product' }).fill('seal kit')
  await page.keyboard.press('Enter')
  await act(page, 'Seal kit P20', 'Deposit')
  const dialog = page.getByRole('dialog', { name: 'Deposit' })
  await dialog.getByRole('button', { name: 'Select supplier' }).click()
  await choose(page, 'Acciai Montorfano')
  await dialog.getByLabel('Quantity *').fill('5')
  const before = movements.where(() => true).length

  // Nor can it be changed while looking for it has failed too.
  let wasSent = false
  await page.route(/\/movements/, route => {
    const isRead = route.request().method() === 'GET'
    wasSent ||= !isRead
    return wasSent && isRead ? route.abort() : route.fallback()
  })
  platform.next('POST', 'movements', { lose: true })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByRole('alert')).toContainText('nothing is saved twice')
  await expect(dialog.locator('[inert]').getByLabel('Quantity *')).toHaveValue('5')
  await page.unroute(/\/movements/)
  // The list behind knows already.
  await expect(row(page, 'Seal kit P20').first()).toContainText('35 pcs')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toHaveCount(0)
  expect([movements.where(() => true).length - before, kit.stock.get(spares)]).toEqual([1, 35])
})

test('a picking that somebody else was quicker with says which line, and keeps what was typed', async ({ page, platform, signIn }) => {
  const { products, items } = platform.records
  const spares = items.first(item => item.name === 'Spare parts')!.id
  const [kit, shaft] = ['Seal kit P20', 'Pump shaft P20'].map(name => products.first(product => product.name === name)!)
  kit!.stock.set(spares, 30)
  shaft!.stock.set(spares, 9)

  await signIn(people.warehouseManager, `/wrh/manager/warehouses?warehouseId=${spares}`)
  await page.getByRole('button', { name: 'Picking', exact: true }).click()
  await page.getByRole('button', { name: 'Select warehouse or customer' }).click()
  // What is typed already counts among the customers too.
  await chooser(page).getByRole('searchbox').fill('Acque')
  await chooser(page).getByRole('button', { name: 'Customer', exact: true }).click()
  await expect(chooser(page).getByRole('listitem')).toHaveText([/Acquedotti Valfiorita/])
  await choose(page, 'Acquedotti Valfiorita')
  await page.getByRole('button', { name: 'Change: destination' }).click()
  // It still looks for customers.
  await choose(page, 'Acquedotti Valfiorita')
  await page.getByRole('button', { name: 'Select a product' }).click()
  await chooser(page).getByRole('searchbox').fill('P20')
  await page.keyboard.press('Enter')
  await choose(page, 'Seal kit P20')
  await page.getByRole('button', { name: 'Add' }).click()
  await chooser(page).getByRole('searchbox').fill('P20')
  await page.keyboard.press('Enter')
  await choose(page, 'Seal kit P20')
  await expect(page.getByText('The product is already selected')).toBeVisible()
  await choose(page, 'Pump shaft P20')
  await page.getByLabel('Quantity *').first().fill('12')
  await page.getByLabel('Quantity *').last().fill('8')

  shaft!.stock.set(spares, 3)
  await page.getByRole('button', { name: 'Save' }).click()
  const dialog = page.getByRole('dialog', { name: 'Picking' })
  await expect(dialog.getByRole('alert').first()).toContainText('Row 2, Pump shaft P20: only 3 pcs available.')
  await expect(dialog.getByText('MAX: 3')).toBeVisible()
  await expect(page.getByLabel('Quantity *').first()).toHaveValue('12')
  await expect(page.getByLabel('Quantity *').last()).toHaveValue('8')

  await page.getByLabel('Quantity *').last().fill('3')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toHaveCount(0)
  expect([kit!.stock.get(spares), shaft!.stock.get(spares)]).toEqual([18, undefined])
})

test('a product is made of another one, and what leaves gets its transport document', async ({ context, page, platform, signIn }) => {
  const { products, items } = platform.records
  const bar = products.first(product => product.code === 'RM-C45-40')!
  const [raw, goods] = ['Raw materials', 'Finished goods'].map(name => items.first(item => item.name === name)!.id)
  bar.stock.set(raw!, 5)

  await signIn(people.admin, `/wrh/admin/products/${bar.id}?warehouseId=${raw}`)
  await act(page, 'Raw materials', 'Manufacture')
  await page.getByRole('button', { name: 'Add' }).click()
  await chooser(page).getByRole('searchbox').fill('Steam valve DN 12')
  await page.keyboard.press('Enter')
  await choose(page, 'MV-VLV-12')
  await page.getByRole('button', { name: 'Change: Warehouse' }).click()
  await choose(page, 'Finished goods')
  await page.getByLabel('Quantity *').fill('4')
  const before = products.first(product => product.code === 'MV-VLV-12')!.stock.get(goods!)!
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('4 m', { exact: true })).toBeVisible()
  expect(products.first(product => product.code === 'MV-VLV-12')!.stock.get(goods!)).toBe(before + 4)

  await act(page, 'Raw materials', 'Picking')
  await page.getByRole('button', { name: 'Select warehouse or customer' }).click()
  await choose(page, 'Finished goods')
  await page.getByLabel('Transport document code').fill('N 1')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await page.goto(`${platform.address}/vorkanta-app/#/wrh/admin/movements`)
  await expect(page.getByRole('row').filter({ hasText: 'Steam valve DN 12' }).first()).toContainText('Manufacture')
  await page.getByRole('button', { name: 'Actions: N 1' }).click()
  await page.getByRole('menuitem', { name: 'Generate transport document' }).click()
  await expect(page.getByLabel('Transport document code *')).toHaveValue('N 1')
  await page.getByLabel('Reason for transport *').fill('Works transfer')
  await page.getByLabel('Place of destination *').fill('Hall 3')
  await page.getByRole('radio', { name: 'Sender' }).click()
  platform.next('POST', 'deliveryNotes', { lose: true })
  await page.getByRole('button', { name: 'Save' }).click()
  await page.getByRole('button', { name: 'Actions: N 1' }).click()
  const opened = context.waitForEvent('page')
  await page.getByRole('menuitem', { name: 'Open transport document' }).click()
  await expect((await opened).locator('.textLayer')).toContainText(/N 1.*Works transfer.*RM-C45-40/s)
})
