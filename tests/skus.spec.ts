/*
 * Drives the SKU pages through a real browser and checks the outcome twice: in what the page
 * shows, and in the records and requests that the platform object holds. The longest test is one
 * chain, in which the SKU typed at its start is sought in the exported list, and the header row of
 * that export then heads the files that are imported. The others begin with a record picked from
 * the platform and use its names or its id to find their way. Replies are refused or lost on
 * purpose, to see what the dialogs keep.
 */
import { readFile } from 'node:fs/promises'
import { readSpreadsheet, spreadsheet } from '../platform/printouts/spreadsheet.ts'
import { expect, people, test } from './support.ts'

test('an administrator makes a SKU with its lines and materials, and takes the list out and in again as a file', async ({
  page,
  platform,
  signIn,
}) => {
  // A long way for a busy machine.
  test.slow()
  await signIn(people.admin, '/sku')
  await page.getByRole('button', { name: 'Add' }).click()
  const editor = page.getByRole('dialog', { name: 'New sku' })
  await editor.getByLabel('Code *').fill('P99-<b>X</b>')
  await editor.getByLabel('Family').fill('Cup')
  await page.getByRole('option', { name: 'NEW Cup' }).click()
  await expect(editor.getByText('you will not be able to calculate the OEE')).toBeVisible()
  // The comma is a decimal sign here: the status below shows 4.5, which is 1.5 times the factor 3,
  // and the export writes the speed as 1.5.
  await editor.getByLabel('Theoretical speed').fill('1,5')
  await editor.getByLabel('Conversion factor *').fill('0')
  await expect(editor.getByText('Invalid number')).toBeVisible()
  await editor.getByLabel('Conversion factor *').fill('3')
  await expect(editor.getByRole('status')).toContainText('4.5')
  await editor.getByRole('button', { name: 'Save' }).click()

  const lines = page.getByRole('dialog', { name: 'Associate lines' })
  // This one tree item brings both lines that the page lists later, Pump assembly and Valve
  // assembly.
  await lines.getByRole('treeitem', { name: 'Assembly' }).first().click()
  await lines.getByRole('button', { name: 'Next' }).click()
  await lines.getByText('Valve assembly').click()
  const factor = lines.getByRole('textbox', { name: 'Conversion factor *' })
  // The empty factor is the fault. The click that follows folds its line away, so that saving has
  // to open it again.
  await factor.fill('')
  // A fault that was folded away unfolds.
  await lines.getByText('Valve assembly').click()
  // With force, Playwright skips its own checks of whether the button can be clicked. The press
  // must lead to the faulty field, not to a save.
  await lines.getByRole('button', { name: 'Save' }).click({ force: true })
  await expect(factor).toBeFocused()
  await factor.fill('2')
  await expect(lines.getByText('Modified values')).toHaveCount(1)
  await lines.getByRole('button', { name: 'Save' }).click()

  await expect(page.getByRole('heading', { name: 'P99-<b>X</b>' })).toBeVisible()
  // An array makes toHaveText ask for exactly these items in this order, so a third line or a
  // swapped pair fails as well.
  await expect(page.getByRole('region', { name: 'Associated lines' }).getByRole('listitem')).toHaveText([
    /Pump assembly *Default values/,
    /Valve assembly *Modified values/,
  ])

  const bill = page.getByRole('region', { name: 'Bill of materials' })
  await bill.getByRole('button', { name: 'Edit' }).click()
  const materials = page.getByRole('dialog', { name: 'Bill of materials' })
  const choice = page.getByRole('dialog', { name: 'Select a product' })
  // The second round adds row 2 and offers it the product that row 1 already has. The message
  // appears and the choice stays open, so it is left with Back, and row 2 is removed before the
  // quantity is filled in.
  for (const index of [1, 2]) {
    await materials.getByRole('button', { name: 'Add' }).click()
    await materials.getByRole('button', { name: "Select a product's code *" }).click()
    await choice.getByRole('searchbox').fill('Steel bar C45, 40')
    await choice.getByRole('searchbox').press('Enter')
    await choice.getByRole('button', { name: 'Steel bar C45, 40 mm' }).click()
    if (index === 2) await expect(page.getByText('The product is already selected')).toBeVisible()
  }
  await choice.getByRole('button', { name: 'Back' }).click()
  await materials.getByRole('button', { name: 'Remove: 2' }).click()
  await materials.getByLabel('Quantity *').fill('0.25')
  await materials.getByRole('button', { name: 'Save' }).click()
  await expect(bill.getByRole('listitem')).toContainText(/Steel bar.*RM-C45-40.*0.25 m/)

  await page.goto(`${platform.address}/vorkanta-app/#/sku`)
  await page.getByRole('button', { name: 'Export' }).click()
  // Not awaited yet: the listener has to exist before the click, or a quick download would be
  // missed.
  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Skus list: Download XLS', exact: true }).click()
  const file = await download
  expect(file.suggestedFilename()).toBe('sku.xls')
  const rows = readSpreadsheet(await readFile(await file.path()), 100)!
  // The whole row is compared: the code keeps its angle brackets as typed, and fields that were
  // never filled come out as empty strings.
  expect(rows).toContainEqual(['P99-<b>X</b>', '', 'Cup', '1.5', '3', '', 'ACTIVE'])
  await page.getByRole('dialog', { name: 'Export' }).getByRole('button', { name: 'Close' }).click()

  await page.getByRole('button', { name: 'Import' }).click()
  const dialog = page.getByRole('dialog', { name: 'Import' })
  await dialog.getByRole('button', { name: 'Select: Skus list' }).click()
  // Makes a CSV in memory from the rows and hands it to the file input, so nothing is written to
  // disk. The dialog later shows it as changed.csv.
  const choose = (sent: string[][]) => {
    const { name, type, data } = spreadsheet('changed', 'CSV', sent)
    return dialog.locator('input[type=file]').setInputFiles({ name, mimeType: type, buffer: data })
  }
  // Counted before the import, because a refused file must store nothing, not even its good row
  // FRESH.
  const before = [...platform.records.skus].length
  // The header counts as row 1 and FRESH as row 2, so the nameless one is row 3. Its empty code
  // and the speed "fast" are the two faults that the alert has to name.
  await choose([rows[0]!, ['FRESH', 'New', '', '', '1', '', ''], ['', 'Nameless', '', 'fast', '1', '', '']])
  // A file alone is not enough: Save stays disabled until a mode is chosen as well.
  await expect(dialog.getByRole('button', { name: 'Save' })).toBeDisabled()
  await dialog.getByLabel('Full').check()
  await expect(dialog.getByText('all the new sku will have no connection')).toBeVisible()
  await dialog.getByLabel('Integration').check()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByRole('alert')).toContainText(/Row 3.*Code.*Theoretical speed/)
  expect([...platform.records.skus]).toHaveLength(before)

  // Errors, file and mode come back with whichever type is chosen next.
  await dialog.getByRole('button', { name: 'Cancel: Skus list' }).click()
  await expect(dialog.getByRole('alert')).toHaveCount(0)
  await dialog.getByRole('button', { name: 'Select: Sku-lines associations' }).click()
  await expect(dialog.getByRole('alert')).toContainText('Row 3')
  await expect(dialog.getByText('changed.csv')).toBeVisible()
  await expect(dialog.getByLabel('Integration')).toBeChecked()
  await dialog.getByRole('button', { name: 'Cancel: Sku-lines associations' }).click()
  await dialog.getByRole('button', { name: 'Select: Skus list' }).click()

  // They belong to the last try only.
  platform.next('POST', 'files/sku', { status: 400, body: { code: 1, message: 'Import is closed' } })
  await dialog.getByRole('button', { name: 'Save' }).click()
  // This refusal concerns no row, so its message is looked for on the page, while the row errors
  // of the try before must be gone from the dialog.
  await expect(page.getByText('Import is closed')).toBeVisible()
  await expect(dialog.getByRole('alert')).toHaveCount(0)

  await dialog.getByRole('button', { name: 'Remove: changed.csv' }).click()
  await choose([rows[0]!, ['FRESH', 'New', '', '', '1', '', '']])
  // A function, because the log is counted twice. Refused imports are in it too, so the later
  // count is compared with the earlier one and not with 1.
  const imports = () => platform.requests.filter(({ method, path }) => method === 'POST' && path.endsWith('/files/sku')).length
  const refused = imports()
  // Two quick clicks must send one request. The count is read only after the dialog has closed,
  // when the import has gone through.
  await dialog.getByRole('button', { name: 'Save' }).dblclick()
  await expect(dialog).toBeHidden()
  expect(imports()).toBe(refused + 1)
  await expect(page.getByRole('link', { name: 'FRESH', exact: true })).toBeVisible()
})

test('a material takes the place of the one that it replaces', async ({ page, platform, signIn }) => {
  // At least two materials are needed, or nothing would show that the others keep their places.
  const sku = platform.records.skus.first(({ materials }) => materials !== null && materials.length > 1)!
  const [former, ...others] = sku.materials!.map(({ product }) => product.name)
  // The new product must not be on the bill yet, since the dialog refuses one that is already
  // selected.
  const bar = platform.records.products.first(({ name }) => ![former, ...others].includes(name))!
  await signIn(people.admin, `/sku/${sku.id}`)
  await page.getByRole('region', { name: 'Bill of materials' }).getByRole('button', { name: 'Edit' }).click()
  const dialog = page.getByRole('dialog', { name: 'Bill of materials' })
  await dialog.getByRole('button', { name: `Change: ${former}` }).click()
  const choice = page.getByRole('dialog', { name: 'Select a product' })
  await choice.getByRole('searchbox').fill(bar.name)
  await choice.getByRole('searchbox').press('Enter')
  await choice.getByRole('listitem').getByRole('button', { name: bar.name }).first().click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  // Waits for the save to end: the comparison below reads the record once and does not try again.
  await expect(dialog).toHaveCount(0)
  // The materials are read anew from the same record. With A, B and C stored and A replaced by D,
  // the result has to be D, B, C: the new one takes the place and is not put at the end.
  expect(sku.materials!.map(({ product }) => product.name)).toEqual([bar.name, ...others])
})

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } })

  test('who works with no module of a SKU sees the SKU itself', async ({ page, platform, signIn }) => {
    const { id, code } = platform.records.skus.first(({ active }) => active)!
    // The address asks for a module's tab, which this person cannot use. The page must fall back
    // to the SKU and offer no button to the modules.
    await signIn(people.warehouseManager, `/sku/${id}?tab=MODULES&moduleTab=DCTX`)
    await expect(page.getByRole('heading', { name: code })).toBeVisible()
    await expect(page.getByRole('region', { name: 'Modules' })).toBeVisible()
    await expect(page.getByRole('button', { name: 'Modules' })).toHaveCount(0)
  })
})

test('limits that were stored without a response are shown once the dialog is closed', async ({ page, platform, signIn }) => {
  await signIn(people.admin, `/sku/${platform.records.skus.first(({ code }) => code === 'SH-01')!.id}`)
  await page.getByRole('button', { name: 'Edit: Properties' }).click()
  const dialog = page.getByRole('dialog')
  // The index from entries() picks the text box, so the values go in by position. The last one has
  // a decimal comma and is sought as 3.125 at the end.
  for (const [place, limit] of ['24.98', '25.01', '1', '3,125'].entries()) await dialog.getByRole('textbox').nth(place).fill(limit)
  // Turns true at the first PUT and stays so. From then on each matching request is aborted, reads
  // included, so the page cannot find out that the limits were stored.
  let isLost = false
  await page.route(/propertyLimits/, async route => {
    if (route.request().method() === 'PUT') {
      isLost = true
      // Delivers the request to the server, which stores the limits. Its answer is dropped by the
      // abort below; without this call nothing would have been saved.
      await route.fetch()
    }
    await (isLost ? route.abort() : route.fallback())
  })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByRole('alert')).toBeVisible()
  // Has to come before the dialog is closed, or loading the limits again would still be cut off.
  await page.unroute(/propertyLimits/)
  await dialog.getByRole('button', { name: 'Close' }).last().click()
  await expect(page.getByText('3.125')).toBeVisible()
})
