/*
 * Takes production orders from planning through the start of a part to their deletion, with a
 * manager at the page and the server's records at hand. The pages are driven as a user would,
 * while the records are changed in between and read afterwards to see what was really stored.
 * Refusals and lost answers are set up just before the request they are meant for, so their order
 * among the steps matters.
 */
import type { Page } from '@playwright/test'
import { obstacles } from './obstacles.ts'
import { act, expect, people, test } from './support.ts'

/**
 * The wizard this opens is left to the caller, who has to wait for its dialog.
 */
async function start(page: Page, part: string) {
  await act(page, part, /Start subproduction/i)
}

/** The server does what it is asked next at an address, and nobody hears of it. */
const loseAnswer = (page: Page, address: string) =>
  page.route(
    address,
    async route => {
      // Fetching first lets the request change the server's records; aborting then looks like a
      // network failure to the page. With `times: 1` a repeated request gets through.
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )

test('a manager plans an order from a template, and starts its first part with the people for it', async ({ page, platform, signIn }) => {
  const { orders, productions, users } = platform.records
  await signIn(people.productionManager, '/prc/manager/orders')
  await page.getByRole('button', { name: 'Run Order' }).click()
  const dialog = page.getByRole('dialog')
  const save = dialog.getByRole('button', { name: 'Save' })
  await expect(save).toBeDisabled()
  await dialog.getByRole('button', { name: 'Process pump with motor' }).click()
  await dialog.getByLabel('Name *').fill('Pumps for the fair')
  // Polled until the list is empty, so that a finding that lasts only while the dialog opens
  // doesn't count.
  await expect.poll(() => obstacles(page)).toEqual([])
  const { id: propertyId } = platform.records.templateProperties.first(({ name }) => name === 'Customer order')!
  const limits = { limitInferior: 5, limitSuperior: 6 }
  // The answer with the limits is held back for three seconds, so that the form is filled in while
  // it is on its way. The stored property must have both in the end: the value AB-17 and the
  // limits 5 and 6.
  platform.next('POST', 'templateProperties/skuAssociations', { delay: 3000, body: { properties: [{ propertyId, ...limits }] } })
  await dialog.getByLabel('Sku', { exact: true }).fill('P20')
  await page.getByRole('option', { name: 'P20-STD' }).click()
  await dialog.getByRole('textbox', { name: 'Customer order' }).fill('AB-17')
  await dialog.getByLabel('Quantity *').fill('3')
  // A plain refusal has to leave the dialog open with everything in it, since the same button is
  // pressed again below.
  platform.next('POST', 'productionOrders', { status: 400, body: { message: 'Not now' } })
  await save.click()
  await expect(dialog.getByRole('alert')).toContainText('Not now')
  // An order whose answer was lost isn't made twice.
  await loseAnswer(page, '**/productionOrders')
  await save.click()
  await expect(page.getByRole('heading', { name: 'Pumps for the fair' })).toBeVisible()
  // Counted in the records, because the heading alone would look the same if the order had been
  // stored twice.
  expect(orders.where(({ name }) => name === 'Pumps for the fair')).toHaveLength(1)
  const order = orders.first(({ name }) => name === 'Pumps for the fair')!
  expect(order).toMatchObject({
    outputItemsNumber: 3,
    properties: expect.arrayContaining([expect.objectContaining({ name: 'Customer order', values: [{ value: 'AB-17' }], ...limits })]),
  })

  // This is the record the server itself works on: what is written to it shows up in the page's
  // next load, and what the start changes can be read from it at the end.
  const part = productions.get(order.subProductionIds[0]!)
  // What was filled in before the start stays.
  part.properties[0]!.values[0]!.value = 'SN-1'
  await start(page, 'Pump')
  await expect(dialog.getByRole('textbox', { name: 'Serial number' })).toHaveValue('SN-1')
  const next = dialog.getByRole('button', { name: 'Next' })
  await next.click()
  await expect(dialog.getByRole('heading', { name: '1 Kitting' })).toBeVisible()
  await expect(next).toBeDisabled()
  // Why, can be seen without scrolling.
  await expect(dialog.getByText('No associated user')).toBeInViewport()
  // Playwright waits for a button to be enabled before it clicks. `force` leaves that wait out, so
  // that the press on a disabled one can be seen to name what is missing.
  await next.click({ force: true })
  await expect(dialog.getByRole('alert')).toHaveText('Required')
  // Either form of the name will do; `first` keeps the locator to one element where both match.
  await dialog.getByRole('button', { name: 'Elena Zanforlin' }).or(dialog.getByText('Elena Zanforlin')).first().click()
  await next.click()
  await expect(dialog.getByRole('heading', { name: '2 Assembly' })).toBeVisible()
  await dialog.getByText('Elena Zanforlin').first().click()
  for (const [label, limit] of [
    ['Inferior *', '20'],
    ['Superior *', '30'],
  ])
    await dialog.getByLabel(label!).fill(limit!)
  // The start is carried out but its answer never arrives, and the dialog must close all the same.
  await loseAnswer(page, '**/start')
  await save.click()
  await expect(dialog).toBeHidden()
  // Starting a part only sets it up with its people. No work has begun, so it has no start time
  // yet.
  expect(part).toMatchObject({ instantiated: true, startTime: null })
  const { id } = users.first(({ email }) => email === people.assemblyOperator)!
  // One inner list for each of the two stages. A start carried out twice might have put the same
  // person into a stage twice, which would show here as `[id, id]`.
  expect(part.stages.map(({ operators }) => operators.map(({ userId }) => userId))).toEqual([[id], [id]])
})

test('whoever comes second to start a part is told, and sees what runs', async ({ page, platform, signIn }) => {
  const { orders, productions } = platform.records
  const part = productions.first(({ orderId, instantiated, name }) => orderId !== null && !instantiated && name === 'Pump')!
  const order = orders.get(part.orderId!)
  await signIn(people.productionManager, `/prc/manager/orders/${order.id}`)
  await start(page, part.name)
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByRole('button', { name: 'Next' })).toBeVisible()
  // Waits for the save at the end of the wizard, the first request to start anything. Unlike the
  // refusal of a new order above, this one closes the dialog, and its message is shown on the
  // page.
  platform.next('POST', 'start', { status: 400, body: { code: 126, message: 'Somebody was faster' } })
  // The wizard has a page before the first stage, so `Next` comes ahead of the work on each one.
  for (const stage of part.stages) {
    await dialog.getByRole('button', { name: 'Next' }).click()
    await expect(dialog.getByRole('heading', { name: stage.name })).toBeVisible()
    await dialog.getByText('Elena Zanforlin').first().click()
    // `all()` doesn't wait, which is why the heading of the stage is awaited before. A stage
    // without limits gives an empty list and is passed over.
    for (const field of await dialog.getByLabel(/^(Inferior|Superior)/).all()) await field.fill('9')
  }
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  await expect(page.getByText('Somebody was faster')).toBeVisible()
})

test('orders are found, marked and, once they have ended, deleted', async ({ page, platform, signIn }) => {
  await signIn(people.productionManager, '/prc/manager/orders')
  const cards = page.getByRole('main').getByRole('article')
  const open = platform.records.orders.where(({ endTime }) => endTime === null)
  // Priority 1 is that of an order without a star; marking it turns this into 0, as the record
  // shows below.
  const plain = open.find(({ name, currentPriority }) => currentPriority === 1 && name.startsWith('Set of steam valves'))!
  const star = page.getByRole('button', { name: `Favourite: ${plain.name}` })
  await star.click()
  await expect(star).toHaveAttribute('aria-pressed', 'true')
  expect(plain.currentPriority).toBe(0)
  await page.getByRole('button', { name: 'Filter' }).click()
  await page.getByLabel('Tags').fill('Valves')
  await page.getByRole('option', { name: 'Valves' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(cards.first()).toContainText('Set of steam valves')
  // Both a phone's and a desktop's layout are checked, and the width is passed along as the
  // message that tells which of them failed.
  for (const width of [390, 1400]) {
    await page.setViewportSize({ width, height: 900 })
    await expect.poll(() => obstacles(page), String(width)).toEqual([])
  }

  await page.goto(`${platform.address}/vorkanta-app/#/prc/manager/archives`)
  // Waiting for the full number of cards keeps the next line from reading a heading while the list
  // is still loading.
  await expect(cards).toHaveCount(15)
  const latest = (await cards.first().getByRole('heading').textContent())!
  await cards.first().getByRole('button', { name: 'Actions' }).click()
  await page.getByRole('menuitem', { name: 'Delete order' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  // Whichever order has moved up to the first place is looked at, so this only tells something as
  // long as its name differs from the deleted one's.
  await expect(cards.first()).not.toContainText(latest)
})
