/*
 * Covers templates for orders from the first draft to deletion, including what happens when two
 * people change the same one. Small helpers look a template up by name in the server's records,
 * which serve both to find page addresses and to check what was stored. Several tests write to
 * these records while a dialog is open, which stands for a second person's work and must survive
 * the save. The last test checks the pages themselves for obstacles in a narrow and a wide window.
 */
import type { Locator, Page } from '@playwright/test'
import type { Platform } from '../platform/server.ts'
import { obstacles } from './obstacles.ts'
import { act, choose, expect, people, test } from './support.ts'

/**
 * In spite of the `!`, an unknown name gives undefined; the check after a deletion relies on that.
 */
const templateNamed = ({ records }: Platform, name: string) => records.orderTemplates.first(template => template.name === name)!
/**
 * The parts come in the order of the template's list of ids, read anew with each call. `get` is
 * handed over without its object, so it must not depend on `this`.
 */
const partsOf = (platform: Platform, name: string) => templateNamed(platform, name).subTemplateIds.map(platform.records.subTemplates.get)
/**
 * The template must already exist when this is called, since its id goes into the address. The
 * role picks whose area the page is opened in.
 */
const pageOf = (platform: Platform, name: string, role = 'manager') => `/prc/${role}/templates/${templateNamed(platform, name).id}`

/**
 * The same label may also stand on fields that are in the document but not shown, and those would
 * make the locator ambiguous.
 */
const seen = (place: Locator, label: string) => place.getByLabel(label, { exact: true }).filter({ visible: true })

test('a manager writes a template for orders: a draft, its parts with their stages, and what is final', async ({
  page,
  platform,
  signIn,
}) => {
  await signIn(people.productionManager, '/prc/manager/templates')
  await page.getByRole('button', { name: 'New template' }).click()
  const dialog = page.getByRole('dialog')
  const asDraft = dialog.getByRole('button', { name: 'Save as draft' })
  await dialog.getByLabel('Name *').fill('Gate valve with drive')
  // A name alone doesn't make a draft: the button stays disabled until a business unit is chosen.
  await expect(asDraft).toBeDisabled()
  await choose(dialog.getByLabel('Business unit *'), 'Assembly')
  await dialog.getByLabel('Tags').fill('Drives')
  await page.getByRole('option', { name: 'NEW Drives' }).click()
  // What is still being looked up is saved too.
  await dialog.getByLabel('Tags').fill('Valves')
  // The button is pressed by key right after the tag was typed, with no option picked for it.
  await asDraft.press('Enter')
  await expect(page.getByText('Status Draft')).toBeVisible()
  await expect(page.getByText('Drives')).toBeVisible()
  await expect(page.getByText('Valves')).toBeVisible()

  await page
    .getByRole('main')
    .getByRole('button', { name: /^Add sub/ })
    .click()
  await dialog.getByLabel('Name *').fill('Valve')
  const next = dialog.getByRole('button', { name: 'Next' })
  // The index picks the fold that was just added: 0 for Assembly, 1 for Test. Both get the
  // temporal kind here, and Test gets pieces on top of it further down.
  for (const [index, name] of ['Assembly', 'Test'].entries()) {
    await dialog.getByRole('button', { name: 'Add stage' }).click()
    const panel = dialog.locator('.stage-fold').nth(index)
    await panel.getByLabel('Name *').fill(name)
    await choose(panel.getByLabel('Category *'), 'Quality control')
    await panel.getByRole('checkbox', { name: 'Temporal production' }).check()
  }
  const testing = dialog.locator('.stage-fold').nth(1)
  await choose(seen(testing, 'Items'), 'Test bench A')
  await testing.getByRole('checkbox', { name: 'Do not set duration' }).check()
  await testing.getByRole('checkbox', { name: 'Pieces production' }).check()
  // One past the highest percentage, so exactly one fold must be marked. The 2 that replaces it is
  // also the value expected in the record.
  await testing.getByLabel('% Scraps').fill('101')
  await expect(dialog.getByRole('img', { name: 'Invalid' })).toHaveCount(1)
  await testing.getByLabel('% Scraps').fill('2')
  await next.click()
  await expect(dialog.getByRole('article')).toHaveCount(2)
  // What was left open on purpose stays open, however often one goes back.
  await dialog.getByRole('button', { name: 'Back' }).click()
  await expect(testing.getByRole('checkbox', { name: 'Do not set duration' })).toBeChecked()
  await next.click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  await expect(page.getByRole('article', { name: undefined }).filter({ hasText: 'Test bench A' })).toContainText('Mixed production', {
    ignoreCase: true,
  })
  // The records are read only after the dialog has closed and the page shows the part, when the
  // save must have arrived.
  const [valve] = partsOf(platform, 'Gate valve with drive')
  // The two ways to have no duration are kept apart: one that was never filled in is stored as 0,
  // one left open on purpose as null. Temporal production alone gives `TEMPORAL`, together with
  // pieces `TEMPORAL_PIECES`.
  expect(valve!.stages).toEqual([
    expect.objectContaining({ name: 'Assembly', type: 'TEMPORAL', expectedDuration: 0 }),
    expect.objectContaining({
      name: 'Test',
      type: 'TEMPORAL_PIECES',
      expectedDuration: null,
      acceptableProductionScrapsPercentage: 2,
      itemIds: [expect.any(Number)],
    }),
  ])

  await act(page, 'Gate valve with drive', 'Edit template')
  // Somebody else is at it too.
  await expect(dialog.getByLabel('Description')).toBeVisible()
  // Written behind the open dialog, which still holds the empty description. As the field isn't
  // touched here, saving must keep the other person's text instead of putting the old one over it.
  templateNamed(platform, 'Gate valve with drive').description = 'For gas'
  // The first save is refused and the second goes through, so the other person's change has to
  // outlast a repeated attempt too.
  platform.next('PUT', String(templateNamed(platform, 'Gate valve with drive').id), { status: 400, body: { message: 'Not now' } })
  await dialog.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(dialog.getByRole('alert')).toContainText('Not now')
  await dialog.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(page.getByText('Status Visible')).toBeVisible()
  await expect(page.getByText('For gas')).toBeVisible()
  // Neither the refused save nor the repeated one may have dropped or doubled the part that was
  // added before.
  expect(partsOf(platform, 'Gate valve with drive')).toHaveLength(1)
})

test('the parts of a template, and their stages, are changed one by one', async ({ page, platform, signIn }) => {
  const name = 'Process pump with motor'
  await signIn(people.productionManager, pageOf(platform, name))
  // Only headings that begin with a digit, a dot and a space are those of parts; the stages within
  // have headings of the same level.
  const parts = page.getByRole('main').getByRole('heading', { level: 2, name: /^\d\. / })
  await act(page, 'Pump', 'Move down')
  // Pump was first and has changed places with its neighbour; the numbers are given anew by
  // position.
  await expect(parts).toHaveText(['1. Motor and base frame', '2. Pump', '3. Test and dispatch'])
  await act(page, 'Motor and base frame', 'Clone')
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByLabel('Name *').first()).toHaveValue('Motor and base frame (copy)')
  await dialog.getByRole('button', { name: 'Next' }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  // The copy goes in right before its original, which moves from 1 to 2 and pushes Pump from 2 to
  // 3.
  await expect(parts).toHaveText(['1. Motor and base frame (copy)', '2. Motor and base frame', '3. Pump', '4. Test and dispatch'])
  await act(page, 'Motor and base frame', 'Delete')
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(parts).toHaveCount(3)

  // With the original deleted, Pump is number 2 again. The locator is evaluated afresh at each
  // use, so it holds only while the part keeps this number.
  const pump = page
    .getByRole('main')
    .locator('section')
    .filter({ has: page.getByRole('heading', { name: '2. Pump' }) })
  const stages = pump.getByRole('article').getByRole('heading', { level: 2 })
  await act(pump, 'Assembly', 'Edit stage')
  // Number 1 puts Assembly ahead of Kitting, which has been first until now.
  await dialog.getByLabel('Sequence order number *').fill('1')
  // Somebody else is at the same stage.
  partsOf(platform, name)
    .find(part => part.name === 'Pump')!
    .stages.find(stage => stage.name === 'Assembly')!.hints = 'Grease the seal'
  // Only the number was changed in the dialog, so the hint written to the record in the meantime
  // must still be there after the save.
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(stages).toHaveText(['Assembly', 'Kitting'])
  await expect(pump).toContainText('Grease the seal')
  await act(pump, 'Kitting', 'Delete stage')
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(stages).toHaveText(['Assembly'])
  // The last one has to stay.
  await pump.getByRole('button', { name: 'Actions: Assembly' }).click()
  // A template's part can't be without stages, so the entry is shown but can't be chosen once
  // Assembly is alone.
  await expect(page.getByRole('menuitem', { name: 'Delete stage' })).toBeDisabled()
  // The open menu has to go before the heading beneath can be pressed.
  await page.keyboard.press('Escape')

  // The heading of a part is also the button that folds it, and folded stages leave the document
  // altogether.
  await pump.getByRole('button', { name: '2. Pump' }).click()
  await expect(stages).toHaveCount(0)
})

test('templates for orders are filtered, cloned and deleted', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/prc/admin/templates')
  await page.getByRole('button', { name: 'Filter' }).click()
  await choose(page.getByLabel('Tags'), 'Spare parts')
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('1 - 1 of 1')).toBeVisible()
  await act(page, 'Spare parts kit', 'Clone template')
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByLabel('Name *')).toHaveValue('Spare parts kit (copy)')
  await choose(dialog.getByLabel('Business unit *'), 'Assembly')
  await dialog.getByRole('button', { name: 'Save', exact: true }).click()
  // The filter by tag is still on, so a count of two also shows that the copy has taken over the
  // tag.
  await expect(page.getByText('1 - 2 of 2')).toBeVisible()
  // One part with two stages: the copy brings its parts along, not just its own fields.
  expect(partsOf(platform, 'Spare parts kit (copy)').map(({ stages }) => stages.length)).toEqual([2])

  await page.getByRole('button', { name: 'Open details: Spare parts kit (copy)' }).click()
  await act(page, 'Spare parts kit (copy)', 'Delete template')
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('1 - 1 of 1')).toBeVisible()
  // The list could merely have stopped showing the copy; the record must be gone as well.
  expect(templateNamed(platform, 'Spare parts kit (copy)')).toBeUndefined()
})

test('two people attach documents to one template', async ({ page, platform, signIn, join }) => {
  const address = pageOf(platform, 'Covers in a customer’s colour', 'admin')
  await signIn(people.admin, address)
  // The second person has a page of his own, in Italian, which is why each call below brings its
  // own labels.
  const other = await join(people.italianAdmin, address)
  // Fills in a new document but doesn't save it. What comes back is a function that does, so that
  // both dialogs can be open on the same state before either of them is stored.
  async function attach(by: Page, [edit, add, language, choice, save]: readonly string[], name: string) {
    const dialog = by.getByRole('dialog')
    await by.getByRole('button', { name: edit }).click()
    await dialog.getByRole('button', { name: add }).click()
    // The section just added is the last one; those before it belong to documents that were there
    // already.
    const document = dialog.locator('section').last()
    await document.getByRole('button', { name: language }).click()
    await by.getByRole('menuitem', { name: choice }).click()
    await document.getByRole('textbox').fill(name)
    await document
      .locator('input[type=file]')
      .first()
      .setInputFiles({ name: `${name}.txt`, mimeType: 'text/plain', buffer: Buffer.from(name) })
    // The file's name has to show before anything is saved, or the save could come ahead of the
    // file.
    await expect(document.getByText(`${name}.txt`)).toBeVisible()
    return () => dialog.getByRole('button', { name: save }).click()
  }
  const saveColours = await attach(page, ['Edit documents', 'Add document', 'Add language', 'English', 'Save'], 'Colours')
  const savePrices = await attach(other, ['Modifica documenti', 'Aggiungi documento', 'Aggiungi lingua', 'Italiano', 'Salva'], 'Prezzi')
  // Stored while the other dialog still knows nothing of it. Saving that one afterwards must add
  // to the list, not replace it.
  await savePrices()
  await expect(other.getByRole('dialog')).toBeHidden()
  // What was stored without an answer isn't stored again.
  platform.next('PUT', 'documents', { lose: true })
  await saveColours()
  // A list of texts also fixes the number of items: the document from before, then the two in the
  // order they were saved. A repeated save would show up as a fourth.
  await expect(page.locator('.template-documents li')).toHaveText([/delivery list/, 'Prezzi', 'Colours'])
})

test('everybody can read and use a template for orders', async ({ page, platform, signIn }) => {
  await signIn(people.admin, pageOf(platform, 'Set of steam valves', 'admin'))
  // A page that is still loading might have no obstacles simply because it is empty, so its
  // content is awaited first.
  await expect(page.getByRole('article').first()).toBeVisible()
  for (const width of [390, 1400]) {
    await page.setViewportSize({ width, height: 900 })
    await expect.poll(() => obstacles(page), String(width)).toEqual([])
  }
  await act(page, 'Valves', 'Edit')
  // The dialog has to be filled before it is measured, for the same reason as the page above.
  await expect(page.getByRole('dialog').getByRole('button', { name: 'Next' })).toBeVisible()
  for (const width of [390, 1400]) {
    await page.setViewportSize({ width, height: 900 })
    await expect.poll(() => obstacles(page), String(width)).toEqual([])
  }
})
