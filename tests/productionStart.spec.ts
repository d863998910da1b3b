/*
 * Starts productions through the planning dialog and checks what is left in the records when the
 * world changes between planning and saving. plan leads to the last of four steps and pickSteel
 * adds material from another warehouse; the tests then save under various conditions. Starting and
 * moving materials are two separate outcomes: a production may start although its materials
 * couldn't be moved, but a line never gets a second one. Success is measured by the unfinished
 * productions on the line and by the movements booked for them.
 */
import type { Locator, Page } from '@playwright/test'
import type { Platform } from '../platform/server.ts'
import { expect, people, test } from './support.ts'

const lineOf = ({ records }: Platform) => records.items.first(({ name }) => name === 'Valve assembly')!
/**
 * Searches the records at each call, so a result kept from before a save doesn't include what the
 * save has added.
 */
const runsOf = (platform: Platform) =>
  platform.records.productions.where(({ lineId, endTime }) => lineId === lineOf(platform).id && !endTime)
const toast = (page: Page) => page.locator('.toast')

/** Fills the steps up to the last one, with a SKU that needs materials. */
async function plan(page: Page): Promise<Locator> {
  await page.getByRole('button', { name: 'Start new production' }).click()
  const dialog = page.getByRole('dialog', { name: 'Start new production' })
  await dialog.getByRole('button', { name: 'Steam valve' }).click()
  await dialog.getByLabel('PO', { exact: true }).fill('PO-TEST')
  await dialog.getByLabel('Sku', { exact: true }).fill('V12')
  await page.getByRole('option', { name: 'V12-STEAM' }).click()
  // Three clicks lead from step 1 to step 4. Were a step skipped by the double click, its number
  // would never be seen and the wait would fail.
  for (const place of ['1 of 4', '2 of 4', '3 of 4']) {
    await expect(dialog.getByRole('img', { name: place })).toBeVisible()
    // A second click at once was not meant for the next step.
    await dialog.getByRole('button', { name: 'Next' }).dblclick()
  }
  return dialog
}

/** Takes some of the steel that lies elsewhere. */
async function pickSteel(dialog: Locator) {
  // Confined to the steel's own entry, as other materials may offer the same warehouse.
  const steel = dialog.getByRole('article').filter({ hasText: 'Stainless bar' })
  await steel.getByRole('checkbox', { name: 'Spare parts' }).click()
  await steel.getByRole('textbox').fill('1.5')
  return steel
}

test('a production starts with its materials', async ({ page, platform, signIn }) => {
  const { records } = platform
  await signIn(people.admin, `/prd/admin/lines/${lineOf(platform).id}`)
  // The last step is there before the bill of materials.
  let sendSku = () => {}
  // Hands the resolve function out of the promise, so the test decides when the SKU may be loaded.
  const isAwaited = new Promise<void>(resolve => (sendSku = resolve))
  // Must be in place before plan chooses the SKU, or the request would slip through unheld.
  await page.route(`**/sku/${records.skus.first(({ code }) => code === 'V12-STEAM')!.id}*`, async route => {
    await isAwaited
    await route.continue()
  })
  const dialog = await plan(page)
  // The request is still held back, so the step has to show that it is loading.
  await expect(dialog.getByRole('status')).toBeVisible()
  sendSku()
  const steel = await pickSteel(dialog)
  await expect(steel).toContainText('Quantity 42 m')
  const { rawMaterialsWarehouseId } = records.templates.first(({ name }) => name === 'Steam valve')!
  const held = records.products.first(({ code }) => code === 'RM-316-25')!.stock.get(rawMaterialsWarehouseId!)!
  // The total is what the line warehouse holds plus the 1.5 m picked from elsewhere.
  await expect(steel).toContainText(`Total ${held + 1.5} m`)

  await test.step('what was picked for one line warehouse is not meant for another', async () => {
    await dialog.getByRole('button', { name: 'Remove: Line warehouse' }).click()
    await expect(steel).toBeHidden()
    await dialog.getByLabel('Line warehouse').click()
    await page.getByRole('option', { name: 'Raw materials' }).click()
    // Back to the bare stock: the 1.5 m picked before the warehouse was removed must not return
    // with it, so they are picked once more.
    await expect(steel).toContainText(`Total ${held} m`)
    await pickSteel(dialog)
  })

  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  await expect(page.getByText('PO-TEST').first()).toBeVisible()
  const [run, ...others] = runsOf(platform)
  expect([run!.processOrder, others.length]).toEqual(['PO-TEST', 0])
  // A single movement of 1.5 shows that the dropped choice wasn't booked beside the new one.
  expect(records.movements.where(({ productionId }) => productionId === run!.id).map(({ qty }) => qty)).toEqual([1.5])
})

test('a value is chosen from a list by typing it', async ({ page, platform, signIn }) => {
  const { items, productions } = platform.records
  const line = items.first(({ name }) => name === 'Powder coating')!
  // Frees the line first, so that a new production can be started on it.
  for (const run of productions.where(({ lineId, endTime }) => lineId === line.id && !endTime)) productions.remove(run)
  await signIn(people.admin, `/prd/admin/lines/${line.id}`)
  await page.getByRole('button', { name: 'Start new production' }).click()
  const dialog = page.getByRole('dialog', { name: 'Start new production' })
  await dialog.getByRole('button', { name: 'Powder coating' }).click()
  const colour = dialog.getByRole('combobox', { name: 'Colour' })
  // Typed key by key instead of filled, so that the list reacts as it does to a person.
  await colour.pressSequentially('light')
  await colour.press('Enter')
  await expect(dialog.getByText('Light grey')).toBeVisible()
  await colour.pressSequentially('signal red')
  // Tab has to do two things: take the matching colour, as Enter did, and move on to the next
  // field.
  await colour.press('Tab')
  await expect(dialog.getByText('Signal red')).toBeVisible()
  await expect(dialog.getByLabel('Notes')).toBeFocused()
})

test('who plans for long learns what has changed meanwhile', async ({ page, platform, signIn }) => {
  await signIn(people.admin, `/prd/admin/lines/${lineOf(platform).id}`)
  const { records } = platform

  await test.step('the materials are gone: the production starts without them', async () => {
    const dialog = await plan(page)
    await pickSteel(dialog)
    const steel = records.products.first(({ code }) => code === 'RM-316-25')!
    // Changed after the choice was made: the dialog still counts on 1.5 m, while every warehouse
    // has only 1 m left.
    for (const place of steel.stock.keys()) steel.stock.set(place, 1)
    await dialog.getByRole('button', { name: 'Save' }).click()
    await expect(toast(page)).toContainText('its materials were not moved')
    await expect(toast(page)).toContainText('only 1 m available')
    await expect(dialog).toBeHidden()
    // The shortage costs the materials, not the start.
    expect(runsOf(platform)).toHaveLength(1)
  })

  await test.step('somebody else was faster: nothing starts', async () => {
    const [run] = runsOf(platform)
    // Ends the production for a while so that the reloaded page sees a free line. Once the plan is
    // made, it is set running again, as if somebody had started it in between.
    run!.endTime = Date.now()
    await page.reload()
    const dialog = await plan(page)
    run!.endTime = null
    await dialog.getByRole('button', { name: 'Save' }).click()
    await expect(toast(page)).toContainText('has been started on this line in the meantime')
    await expect(dialog).toBeHidden()
    // The same single production as before, so the refused plan has left nothing behind.
    expect(runsOf(platform)).toEqual([run])
  })
})

test('a start whose response was lost is carried on, not repeated', async ({ page, platform, signIn }) => {
  await signIn(people.admin, `/prd/admin/lines/${lineOf(platform).id}`)
  const dialog = await plan(page)
  await pickSteel(dialog)
  // The platform creates the production, but the page never gets the answer.
  platform.next('POST', 'productionInstances', { lose: true })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  const runs = runsOf(platform)
  expect(runs).toHaveLength(1)
  // One production and one movement: the page has found the production that was already there and
  // gone on to its materials. Repeating the start would have left two, giving up would have left
  // no movement.
  expect(platform.records.movements.where(({ productionId }) => productionId === runs[0]!.id)).toHaveLength(1)
})
