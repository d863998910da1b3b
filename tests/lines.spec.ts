/*
 * Checks the cards that stand for lines, in the list and on the pages of an item and a SKU.
 * Besides what a card shows, the tests look at platform.requests to see how the data came: what
 * the list was asked for, and which lines were loaded singly. Other people's work is posted
 * straight to the platform, so the page has to learn of it by itself.
 */
import type { Page } from '@playwright/test'
import type { Platform } from '../platform/server.ts'
import { expect, people, test } from './support.ts'

const card = (page: Page, name: string) => page.getByRole('article').filter({ has: page.getByRole('heading', { name, exact: true }) })
/**
 * Gives the whole record, not only its id, so a test can also change the line in place.
 */
const lineNamed = (platform: Platform, name: string) => platform.records.items.first(item => item.name === name)!
/**
 * Counts requests for this one line. Those for the list end in "/lines" and are left out.
 */
const askedFor = (platform: Platform, id: number) =>
  platform.requests.filter(({ method, path }) => method === 'GET' && path.endsWith(`/lines/${id}`)).length

/** Somebody else's work on what runs. */
async function work(platform: Platform, lineName: string, step: string) {
  const run = platform.records.productions.first(({ endTime, lineId }) => !endTime && lineId === lineNamed(platform, lineName).id)!
  const ask = (path: string, data: object, token = '') =>
    fetch(`${platform.address}/${path}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', 'Authorization': token },
      body: JSON.stringify(data),
    })
  // The first call goes without a token and brings one back, which the second then sends along.
  // This sign-in is separate from that of the page.
  const { accessToken } = (await (await ask('q6e-auth-web/v1/login', { username: people.admin, password: 'Demo2026' })).json()) as {
    accessToken: string
  }
  const stageId = run.stages.find(({ status }) => ['ACTIVE', 'PAUSED'].includes(status))!.id
  // A step that the platform refuses fails here, rather than later as a card that does not change.
  expect((await ask(`vorkanta-production/v1/productionInstances/${run.id}/${step}`, { stageId }, accessToken)).ok).toBe(true)
}

/** When the feed of notices has started, whatever is shown loads once more. */
const noticesArrive = ({ requests }: Platform) =>
  expect.poll(() => requests.filter(({ path }) => path.endsWith('unreadNumber')).length).toBeGreaterThan(1)

test('every line shows how it is doing, and follows what others do', async ({ page, platform, signIn }) => {
  await signIn(people.productionManager)
  // Waits for the second request for the unread number. The load that comes with it is then over
  // before the list opens, and cannot disturb the counts below.
  await noticesArrive(platform)
  await page.goto(`${platform.address}/vorkanta-app/#/prd/manager/lines`)
  const turning = card(page, 'Turning line 1')
  await expect(turning).toContainText(/Production.*Impeller 40 mm.*PO-\d+.*\d+ \/ 1,200.*Pieces/)
  await expect(card(page, 'Turning line 2')).toContainText('In pause')
  await expect(card(page, 'Pump assembly').getByRole('timer')).toContainText('at the end')
  await expect(card(page, 'Valve assembly')).toContainText('No work')
  await expect(card(page, 'Valve assembly').getByRole('timer')).toContainText('on hold')
  await expect(card(page, 'Valve assembly').getByRole('button', { name: 'Start new production: Valve assembly' })).toBeVisible()
  // The list has brought all that the cards show.
  expect(platform.requests.filter(({ path }) => /\/lines\/\d+$/.test(path))).toEqual([])

  await work(platform, 'Turning line 1', 'nextStage')
  await expect(turning).toContainText('Quality control')
  // Only the line that was worked on is loaded again, and just once; a card that nothing happened
  // to asks for nothing.
  await expect.poll(() => askedFor(platform, lineNamed(platform, 'Turning line 1').id)).toBe(1)
  expect(askedFor(platform, lineNamed(platform, 'Valve assembly').id)).toBe(0)

  // What the list brings again is newer than what a card has.
  lineNamed(platform, 'Milling line').name = 'Milling centre'
  // The new name was set in the records without any notice, so only the list can bring it.
  await page.getByRole('button', { name: 'Reload' }).click()
  await expect(card(page, 'Milling centre')).toContainText('Housing, milled')

  await page.getByRole('button', { name: 'Open details: Turning line 1' }).click()
  await expect(page).toHaveURL(/prd\/manager\/lines\/\d+\?stageId=/)
})

test('lines are found by their state, their work and their name, also after a look elsewhere', async ({ page, platform, signIn }) => {
  // Gives the query of the latest request for the list, so it has to be read after the page has
  // shown the result.
  const lastQuery = () => platform.requests.findLast(({ path }) => path.endsWith('/lines'))?.query
  await signIn(people.productionManager, '/prd/manager/lines')
  await expect(page.getByRole('article')).toHaveCount(6)
  // Compared as a whole: before anything is chosen, no filter may be sent along.
  expect(lastQuery()).toEqual({ pag: '1', lim: '6', roleCode: 'USER.PRD.PRD_MANAGER' })

  await page.getByRole('button', { name: 'Filter' }).click()
  await page.getByRole('radio', { name: 'Active' }).check()
  await page.getByLabel('Category').click()
  await page.getByRole('option', { name: 'Production' }).click()
  await page.getByRole('dialog', { name: 'Filter' }).getByRole('heading').click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Active filter')).toBeVisible()
  await expect(card(page, 'Valve assembly')).toHaveCount(0)
  const production = platform.records.stageCategories.first(({ description }) => description === 'Production')!
  expect(lastQuery()).toMatchObject({ active: 'true', categoryId: String(production.id) })

  await page.getByRole('searchbox', { name: 'Search lines...' }).fill('milling')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('article')).toHaveCount(1)
  // Leaving for the start page and coming back must keep the search, both in the text shown and in
  // the single card found.
  await page.goto(`${platform.address}/vorkanta-app/#/`)
  await page.goto(`${platform.address}/vorkanta-app/#/prd/manager/lines`)
  await expect(page.getByRole('article')).toHaveCount(1)
  await expect(page.getByText('"milling"')).toBeVisible()

  // Who asks for all has chosen, too.
  await page.getByRole('button', { name: 'Reset' }).first().click()
  await expect(page.getByText('Active filter')).toHaveCount(0)
  await page.getByRole('button', { name: 'Filter' }).click()
  // "No work" is chosen first so that "All" is a real change. It then counts as an active filter,
  // though the query carries no active field.
  await page.getByRole('radio', { name: 'No work' }).check()
  await page.getByRole('radio', { name: 'All' }).check()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Active filter')).toBeVisible()
  expect(lastQuery()).not.toHaveProperty('active')
})

test('an operator is offered to start productions only where his group allows it', async ({ page, platform, signIn }) => {
  const group = platform.records.groups.get(lineNamed(platform, 'Valve assembly').groupId)
  group.productionRoles = ['USER.PRD.PRD_MANAGER']
  await signIn(people.operator, '/prd/operator/lines')
  // Waits for a card, as the missing button would prove nothing on an empty page.
  await expect(page.getByRole('article').first()).toBeVisible()
  await expect(page.getByRole('button', { name: /^Start new production/ })).toHaveCount(0)
})

test('a line tells of itself on its own page, and never of no work when nothing is known', async ({ page, platform, signIn }) => {
  const { id } = lineNamed(platform, 'Valve assembly')
  let isDown = true
  // The flag is read on every request, so the line fails with 503 until isDown is cleared.
  await page.route(`**/lines/${id}?*`, route => (isDown ? route.fulfill({ status: 503 }) : route.fallback()))
  await signIn(people.admin, `/items/${id}?tab=MODULES&moduleTab=PRD`)
  const tab = page.getByRole('region', { name: 'Modules' })
  const reload = tab.getByRole('button', { name: 'Reload' })
  await expect(reload).toBeVisible()
  // Checked once "Reload" is there, that is, after the failure has arrived. A failed load must not
  // read as a line without work.
  await expect(page.getByText(/No (informations|work)/)).toHaveCount(0)

  isDown = false
  await reload.click()
  await expect(tab.getByRole('article')).toContainText('No work')
  await expect(tab.getByRole('button', { name: 'Edit sensors' })).toBeVisible()

  // Here the answer does come, and the sentence ruled out during the failure is the right one.
  await page.goto(`${platform.address}/vorkanta-app/#/items/${lineNamed(platform, 'Machining').id}?tab=MODULES&moduleTab=PRD`)
  await expect(page.getByText('No informations')).toBeVisible()
})

test('a SKU shows the lines that make it', async ({ page, platform, signIn }) => {
  const sku = platform.records.skus.first(({ code }) => code === 'IMP-040')!
  await signIn(people.admin, `/sku/${sku.id}?tab=MODULES&moduleTab=PRD`)
  await expect(card(page, 'Turning line 1')).toContainText('IMP-040')
  // The whole query is compared: it asks for this SKU's lines, four to a page, and names no role.
  expect(platform.requests.findLast(({ path }) => path.endsWith('/lines'))?.query).toEqual({ pag: '1', lim: '4', skuId: String(sku.id) })
})
