/*
 * Ends a production through the Movements dialog and checks that materials and products are booked
 * exactly once, whatever goes wrong on the way. atItsEnd brings the records to a known state,
 * describe fills the dialog up to the unsaved last step, and each test then disturbs the save in
 * its own way. Ending and booking are separate steps: a production can have its endTime while the
 * stock is still untouched, and a later save has to finish the booking. The numbers hang together:
 * 120 castings held, 106 used, 14 left.
 */
import type { Page } from '@playwright/test'
import type { Platform } from '../platform/server.ts'
import { expect, people, test } from './support.ts'

/** A production on its last stage, which has used up 106 castings for 104 impellers and 2 scraps. */
function atItsEnd({ records }: Platform) {
  const line = records.items.first(({ name }) => name === 'Milling line')!
  const run = records.productions.first(({ lineId, endTime }) => lineId === line.id && !endTime)!
  run.skuId = records.skus.first(({ code }) => code === 'IMP-040')!.id
  const now = Date.now()
  // Times that exist are kept and gaps get the present. The last stage is reopened only
  // afterwards, since this loop closes it too.
  for (const stage of run.stages)
    Object.assign(stage, { status: 'CONCLUDED', startTime: stage.startTime ?? now, endTime: stage.endTime ?? now })
  Object.assign(run.stages.at(-1)!, { status: 'ACTIVE', endTime: null })
  const casting = records.products.first(({ code }) => code === 'CA-IMP-40')!
  casting.stock.set(run.rawMaterialsWarehouseId!, 120)
  // held is a function because the stock is read again after each save. It starts at 120, and 14
  // means that 106 were taken once.
  return { run, casting, held: () => casting.stock.get(run.rawMaterialsWarehouseId!) }
}

/**
 * Leaves the dialog filled in but not saved, so that a test can change the records or the network
 * first. It relies on the counts from atItsEnd and on a single casting to take from.
 */
async function describe(page: Page) {
  await page.getByRole('button', { name: 'Finish production' }).click()
  const dialog = page.getByRole('dialog', { name: 'Movements' })
  await expect(dialog.getByRole('article')).toContainText('Total 106 pcs')
  await dialog.getByRole('button', { name: 'Next' }).click()
  await dialog.getByRole('button', { name: 'Add' }).click()
  await dialog.getByLabel('Serial number').fill('SN-1')
  await dialog.getByLabel('Quantity').fill('4')
  // Of the 104 good impellers, 4 get a serial number, which leaves 100 without.
  await expect(dialog).toContainText(/products without serial number 100/i)
  await dialog.getByLabel('Name').fill('Spoilt impeller')
  await dialog.getByLabel('Code').fill('SCRAP-IMP')
  return { dialog, save: dialog.getByRole('button', { name: 'Save' }) }
}

test('a production ends, and what it used up and made is booked', async ({ page, platform, signIn }) => {
  const { run, held } = atItsEnd(platform)
  await signIn(people.admin, `/prd/admin/lines/${run.lineId}`)
  const { dialog, save } = await describe(page)

  await test.step('not before its required values are there', async () => {
    await save.click()
    await expect(dialog.getByRole('alert')).toContainText('required properties')
    // The second try must be refused like the first. A failed save must neither end the production
    // nor take stock.
    await save.click()
    await expect(dialog.getByRole('alert')).toContainText('required properties')
    expect([run.endTime, held()]).toEqual([null, 120])
  })

  // Only the production and its last stage get values, and that is enough for the save to pass.
  for (const property of [...run.properties, ...run.stages.at(-1)!.properties]) property.values = [{ value: 'B-77' }]
  await save.click()
  await expect(dialog).toBeHidden()
  expect([run.endTime, run.manufactured, held()]).toEqual([expect.any(Number), true, 14])
  const booked = platform.records.movements.where(({ productionId }) => productionId === run.id)
  const nameOf = (id: number) => platform.records.products.get(id)
  // What goes out equals what comes in: 106 castings against 100 + 4 + 2 pieces. Pieces with a
  // serial number are booked as a product of their own.
  expect(booked.map(({ type, qty, productId }) => [type, qty, nameOf(productId).code, nameOf(productId).serialNumber])).toEqual([
    ['OUT', 106, 'CA-IMP-40', null],
    ['IN', 100, 'IMP-040', null],
    ['IN', 4, 'IMP-040', 'SN-1'],
    ['IN', 2, 'SCRAP-IMP', null],
  ])
})

test('movements that failed are booked by the next try, once', async ({ page, platform, signIn }) => {
  const { run, held } = atItsEnd(platform)
  for (const property of [...run.properties, ...run.stages.at(-1)!.properties]) property.values = [{ value: 'B-77' }]
  await signIn(people.admin, `/prd/admin/lines/${run.lineId}`)
  const { dialog, save } = await describe(page)

  await test.step('not even begun, since a product could not be looked up', async () => {
    // The search fails before anything is written, so the production is still running afterwards.
    platform.next('POST', 'products/search', { status: 400, body: { code: 5, message: 'The search is down.' } })
    await save.click()
    await expect(dialog.getByRole('alert')).toContainText('search is down')
    expect(run.endTime).toBeNull()
  })

  await test.step('refused', async () => {
    platform.next('POST', 'manufacturedProductsMovements', { status: 400, body: { code: 5, message: 'The warehouse is being counted.' } })
    await save.click()
    await expect(dialog.getByRole('alert')).toContainText('being counted')
    // The production has ended but its stock is still 120. From here on the dialog has only the
    // movements left to carry out.
    expect([run.endTime, held()]).toEqual([expect.any(Number), 120])
  })

  await test.step('done, but nobody heard of it', async () => {
    // The movements are carried out but the answer is lost. The dialog must find out that they are
    // booked and close without a complaint; a second booking would take another 106 castings.
    platform.next('POST', 'manufacturedProductsMovements', { lose: true })
    await save.click()
    await expect(dialog).toBeHidden()
    await expect(page.locator('.toast')).toHaveCount(0)
    expect(held()).toBe(14)
  })
})

test('what is counted until the end is booked, and asks for what it still lacks', async ({ page, platform, signIn }) => {
  const { run, casting, held } = atItsEnd(platform)
  for (const property of [...run.properties, ...run.stages.at(-1)!.properties]) property.values = [{ value: 'B-77' }]
  // A sampling holds the total so far, not an increase: 134 replaces the 104 good pieces. The
  // value also serves as id, so no two calls may use the same one.
  const count = (value: number) =>
    run.stages[1]!.samplings.push({ id: value, kind: 'good', value, timestamp: Date.now(), source: 'HUMAN', valid: true })
  await signIn(people.admin, `/prd/admin/lines/${run.lineId}`)
  const { dialog, save } = await describe(page)

  // 30 more pieces than the castings at the line are enough for.
  count(134)
  await save.click()
  await expect(dialog.getByRole('alert')).toContainText('with other counts than were shown')
  // 134 good pieces and 2 scraps need 136 castings, 16 more than the 120 held. The production has
  // ended, but nothing is booked with counts that the user hasn't seen.
  await expect(dialog.getByRole('article')).toContainText(/Remaining 16/i)
  expect([run.endTime, held()]).toEqual([expect.any(Number), 120])

  // Enough for the 142 castings that the corrected count will need.
  casting.stock.set(run.rawMaterialsWarehouseId!, 200)
  await dialog.getByRole('button', { name: 'Close' }).last().click()
  // An ended production is found in the archive, where its movements can still be carried out. The
  // dialog locator is looked up anew at each use, so it also fits the dialog opened there.
  await page.goto(`${platform.address}/vorkanta-app/#/prd/admin/archive/${run.id}`)
  await page.getByRole('button', { name: 'Carry out movements' }).click()
  await dialog.getByRole('button', { name: 'Next' }).click()
  await dialog.getByLabel('Name').fill('Spoilt')
  await dialog.getByLabel('Code').fill('SCRAP')
  // Somebody corrects the count meanwhile.
  count(140)
  await save.click()
  await expect(dialog.getByRole('alert')).toContainText('with other counts than were shown')
  // The new total is 140 + 2. The dialog is back at its first step, and the stock of 200 is
  // untouched until the user has gone through the new counts.
  await expect(dialog.getByRole('article')).toContainText('Total 142 pcs')
  expect(held()).toBe(200)
  await dialog.getByRole('button', { name: 'Next' }).click()
  // Name and code of the scrap aren't typed again, so they must have outlasted the change of
  // counts.
  await save.click()
  await expect(dialog).toBeHidden()
  expect(held()).toBe(200 - 142)
  const booked = platform.records.movements.where(
    ({ productionId, type, code }) => productionId === run.id && type === 'IN' && code === null,
  )
  // No serial number was entered this time, so the good pieces make up one movement.
  expect(booked.map(({ qty }) => qty)).toEqual([140, 2])
})

test('what is shown is booked, also when the first try was refused', async ({ page, platform, signIn }) => {
  const { run, casting } = atItsEnd(platform)
  for (const property of [...run.properties, ...run.stages.at(-1)!.properties]) property.values = [{ value: 'B-77' }]
  const warehouseId = run.rawMaterialsWarehouseId!
  casting.stock.set(warehouseId, 60)
  // The copy needs a Map of its own: the spread alone would share the stock with the original, and
  // taking from one would empty both.
  const batch = platform.records.products.add({ ...casting, id: undefined, serialNumber: 'B-2', stock: new Map([[warehouseId, 60]]) })
  await signIn(people.admin, `/prd/admin/lines/${run.lineId}`)
  await page.getByRole('button', { name: 'Finish production' }).click()
  const dialog = page.getByRole('dialog', { name: 'Movements' })
  const quantities = dialog.getByLabel('Quantity')
  // The 106 castings are spread over two batches: all 60 of the first and 46 of the second.
  await expect(quantities.first()).toHaveValue('60')
  await expect(quantities.last()).toHaveValue('46')
  // Four were spoilt.
  await quantities.last().fill('50')
  await dialog.getByRole('button', { name: 'Next' }).click()
  await dialog.getByLabel('Name').fill('Spoilt impeller')
  await dialog.getByLabel('Code').fill('SCRAP-IMP')
  platform.next('POST', 'manufacturedProductsMovements', { status: 400, body: { code: 5, message: 'The warehouse is being counted.' } })
  const save = dialog.getByRole('button', { name: 'Save' })
  await save.click()
  await expect(dialog.getByRole('alert')).toContainText('being counted')
  await save.click()
  await expect(dialog).toBeHidden()
  // The changed quantities must survive the refusal: 60 - 60 = 0 and 60 - 50 = 10. With the
  // proposed 46 the second batch would still hold 14. An emptied warehouse may lack an entry,
  // hence the 0.
  expect([casting, batch].map(({ stock }) => stock.get(warehouseId) ?? 0)).toEqual([0, 10])
})

test('whoever changes quantities that were booked late is told', async ({ page, platform, signIn }) => {
  const { run, held } = atItsEnd(platform)
  for (const property of [...run.properties, ...run.stages.at(-1)!.properties]) property.values = [{ value: 'B-77' }]
  await signIn(people.admin, `/prd/admin/lines/${run.lineId}`)
  const { dialog, save } = await describe(page)
  // Set up before the click, or the request could be gone before anyone listens.
  const sent = page.waitForRequest(/manufacturedProductsMovements/)
  // Answers 504 in place of the platform, once, so nothing is booked yet.
  await page.route(/manufacturedProductsMovements/, route => route.fulfill({ status: 504 }), { times: 1 })
  await save.click()
  await expect(dialog.getByRole('alert')).toContainText('did not answer')
  // Sends the caught request again, this time to the platform: the booking arrives late, behind
  // the back of the dialog.
  await page.request.fetch(await sent)
  await dialog.getByRole('button', { name: 'Previous' }).click()
  await dialog.getByLabel('Quantity').fill('110')
  await dialog.getByRole('button', { name: 'Next' }).click()
  await save.click()
  await expect(dialog.getByRole('alert')).toContainText('before your last change')
  // The late booking of 106 stands, and the 110 typed afterwards are not taken on top of it.
  expect(held()).toBe(120 - 106)
})

test('two people finish one production: it is booked once, and whoever comes second is told', async ({ join, page, platform, signIn }) => {
  const { run } = atItsEnd(platform)
  for (const property of [...run.properties, ...run.stages.at(-1)!.properties]) property.values = [{ value: 'B-77' }]
  const address = `/prd/admin/lines/${run.lineId}`
  await signIn(people.admin, address)
  const office = await join(people.admin, address)
  // Both dialogs are filled before either is saved, so the second one works from a state that is
  // out of date by the time it saves.
  const [first, second] = [await describe(page), await describe(office)]
  await first.save.click()
  await expect(first.dialog).toBeHidden()
  await second.save.click()
  await expect(second.dialog.getByRole('alert')).toContainText('What you have entered here was not booked')
  await second.dialog.getByRole('button', { name: 'Close' }).last().click()
  await expect(office.getByRole('button', { name: 'Finish production' })).toHaveCount(0)
  // One OUT and three IN movements, as for a single person; a second booking would double them.
  expect(platform.records.movements.where(({ productionId, code }) => productionId === run.id && code === null).length).toBe(4)
})
