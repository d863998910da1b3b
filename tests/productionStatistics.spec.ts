/*
 * Drives the statistics page in a browser and checks two sides at once: what the charts and
 * dialogs show, and which calls the simulated platform has recorded. Signing in opens the page and
 * loads the panel, so whatever a test prepares in the records, as a queued answer or as a route
 * has to be there before signIn. After that the tests change the panel, a filter or a target and
 * look for the effect on the screen, in platform.requests or in platform.records. Several of them
 * then reload or leave the page, to tell what was stored from what was merely still on display.
 */
import { expect, people, test } from './support.ts'

/**
 * Start of the paths that the tests pick out of platform.requests: userFilters below it takes the
 * panel, and paths that begin with production bring the data of the charts.
 */
const service = '/vorkanta-production-stats/v1'

test('a manager puts his own panel together and finds it again', async ({ page, platform, signIn }) => {
  await signIn(people.productionManager, '/prd/manager/statistics')
  const charts = page.locator('.stats-card h3')
  // A list given to toHaveText fixes the number of charts as well as their order, so this is the
  // panel of a user who has not changed anything yet.
  await expect(charts).toHaveText(['OEE', 'Working Time', 'PO Time', 'Good Pieces', 'Scrap Pieces', 'Scrap Percentage', 'Closed Requests'])
  await expect(page.getByRole('application', { name: 'OEE' }).locator('svg')).toContainText('%')

  await page.getByRole('button', { name: /^Customize/ }).click()
  const dialog = page.getByRole('dialog', { name: 'Customize statistics' })
  const tiles = dialog.getByRole('listitem')
  // Five of the seven tiles go, which leaves OEE and Good Pieces. The tile added next is therefore
  // the third, index 2.
  for (const name of ['Working Time', 'PO Time', 'Scrap Pieces', 'Scrap Percentage', 'Closed Requests'])
    await dialog.getByRole('button', { name: `Remove: ${name}` }).click()
  await dialog.getByRole('button', { name: 'Add graph' }).click()
  // The new tile has no graph chosen yet, and a panel with such a gap must not be saved.
  await expect(dialog.getByRole('button', { name: 'Save' })).toBeDisabled()
  await tiles.nth(2).getByRole('combobox').click()
  await page.getByRole('option', { name: 'Closed Requests' }).click()

  // By keyboard the focus goes along, by mouse the tile follows the pointer.
  const handle = dialog.getByRole('button', { name: /^Move: Closed Requests/ })
  // One step to the left takes the tile from 3/3 to 2/3. The position is part of the button's
  // name, so the locator matches just the beginning of it and still finds the button after each
  // move.
  await handle.press('ArrowLeft')
  await expect(handle).toBeFocused()
  await expect(handle).toHaveAccessibleName('Move: Closed Requests, 2/3')
  // The mouse presses wherever the pointer is, so the pointer has to be on the handle before the
  // button goes down, and on the first tile before it is let go.
  await handle.hover()
  await page.mouse.down()
  await tiles.first().hover()
  await page.mouse.up()
  await expect(handle).toHaveAccessibleName('Move: Closed Requests, 1/3')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(charts).toHaveText(['Closed Requests', 'OEE', 'Good Pieces'])

  // The last POST is the one that counts, because the page may have saved the panel earlier on.
  // The list must have exactly these three entries in this order, while other fields of an entry
  // may be there unmentioned.
  await expect
    .poll(() => platform.requests.filter(({ method, path }) => method === 'POST' && path === `${service}/userFilters`).at(-1)?.body)
    .toMatchObject({
      graphsList: [{ type: 'PRD-REQUESTS', filter: { periodType: 'WEEK' } }, { type: 'OEE' }, { type: 'GOOD-PROD-PIECES' }],
    })
  // A reload throws away what the page holds in its variables, so the order seen afterwards has
  // been read back.
  await page.reload()
  await expect(charts).toHaveText(['Closed Requests', 'OEE', 'Good Pieces'])
})

test('the days under a chart never run into each other', async ({ page, signIn }) => {
  await signIn(people.admin, '/prd/admin/statistics')
  await page.getByRole('button', { name: 'Filter: Good Pieces' }).click()
  await page.getByRole('dialog', { name: 'Filter' }).getByText('Daily').click()
  await page.getByRole('dialog', { name: 'Filter' }).getByRole('button', { name: 'Confirm' }).click()
  // Keeps the labels that look like a day, such as "3 May 2024", and drops the numbers of the
  // other axis.
  const days = page
    .getByRole('application', { name: 'Good Pieces' })
    .locator('text')
    .filter({ hasText: /^\d+ \w+ \d{4}$/ })
  // The distance of two right edges times the sine of 45° is the room between two slanted lines of
  // text. Edges at 100 and 120 leave 14.1 pixels, which is enough; 100 and 119 leave 13.4 and are
  // reported. The first label has no neighbour on its left, so its gap is infinite and never
  // reported.
  for (const width of [1400, 1000, 390]) {
    await page.setViewportSize({ width, height: 900 })
    // They are slanted by half a right angle.
    await expect
      .poll(() =>
        days.evaluateAll(texts =>
          texts
            .map(text => text.getBoundingClientRect().right)
            .map((right, index, all) => (right - (all[index - 1] ?? -Infinity)) * Math.SQRT1_2)
            .filter(gap => gap < 14),
        ),
      )
      .toEqual([])
    // Without any labels the list of narrow gaps would be empty too, so the check above says
    // something only if there are days to compare.
    expect(await days.count()).toBeGreaterThan(5)
  }
})

test('a filter changes one chart; on the whole screen it is only tried', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/prd/admin/statistics')
  const card = page.locator('.stats-card').filter({ hasText: 'Good Pieces' })
  await expect(card.locator('svg').first()).toBeVisible()
  // One call for each of the seven charts. Waiting for all of them gives the total at the end a
  // firm start.
  await expect.poll(() => platform.requests.filter(({ path }) => path.startsWith(`${service}/production`)).length).toBe(7)

  // Takes the place to work in, so that the same steps run on the card and in the fullscreen
  // dialog. The filter dialog itself is looked for on the whole page.
  async function chooseWeeks(inside: typeof card) {
    await inside.getByRole('button', { name: 'Filter: Good Pieces' }).click()
    const dialog = page.getByRole('dialog', { name: 'Filter' })
    await dialog.getByText('Weekly').click()
    await dialog.getByRole('treeitem', { name: 'Turning line 1, Line' }).click()
    await dialog.getByRole('button', { name: 'Confirm' }).click()
    await expect(inside.getByText('2 items')).toBeVisible()
    await expect(inside.getByRole('button', { name: 'Turning line 1' })).toBeVisible()
  }
  await card.getByRole('button', { name: 'Fullscreen: Good Pieces' }).click()
  await chooseWeeks(page.getByRole('dialog', { name: 'Fullscreen' }))
  await page.getByRole('dialog', { name: 'Fullscreen' }).getByRole('button', { name: 'Close' }).click()
  // The filter tried on the whole screen is gone as soon as that dialog is closed.
  await expect(card.getByText('2 items')).toHaveCount(0)
  // A function, because the list of requests grows and has to be counted anew each time.
  const saves = () => platform.requests.filter(({ method, path }) => method === 'POST' && path === `${service}/userFilters`).length
  expect(saves()).toBe(1)

  await chooseWeeks(card)
  await expect.poll(saves).toBe(2)
  // Seven calls at the start and three more for the whole screen and the two changes of the
  // filter. If a change loaded every chart again, there would be at least 14.
  expect(platform.requests.filter(({ path }) => path.startsWith(`${service}/production`)).length).toBe(10)
})

test('a filter that names what is gone is replaced once, and one failed chart leaves the others', async ({ page, platform, signIn }) => {
  const path = `${service}/productionActivities/oee`
  const refusal = { status: 400, body: { code: 1, message: 'Gone' } }
  const items = [{ id: 999, name: 'Scrapped line' }]
  const admin = platform.records.users.first(({ email }) => email === people.admin)!
  // The stored panel asks for an item with the id 999 in the first chart, while the second chart
  // has an ordinary filter.
  platform.records.statsPanels.add({
    userId: admin.id,
    panel: {
      viewType: 'BOX',
      graphsList: ['OEE', 'GOOD-PROD-PIECES'].map(type => ({
        type,
        filter: { periodType: 'DAY', isChangedPeriod: false, items: type === 'OEE' ? items : [{ id: 10_001, name: 'Plant' }] },
      })),
    },
  })
  // Two refusals: the first meets the stored filter, the second the filter that replaces it. After
  // that the chart has to give up and offer Reload instead of asking on and on.
  platform.next('GET', path, refusal)
  platform.next('GET', path, refusal)
  await signIn(people.admin, '/prd/admin/statistics')
  const oee = page.locator('.stats-card').filter({ hasText: 'OEE' })
  await expect(oee.getByText('Montelago plant')).toBeVisible()
  await expect(oee.getByRole('button', { name: 'Reload' })).toBeVisible()
  await expect(page.getByText('Search criteria are no longer valid! Filter reset is performed.')).toBeVisible()
  await expect(page.getByRole('application', { name: 'Good Pieces' }).locator('svg')).toBeVisible()
  await oee.getByRole('button', { name: 'Reload' }).click()
  await expect(oee.locator('svg').first()).toBeVisible()
  // The stored filter, its replacement and the press of Reload make three calls. Further attempts
  // of its own would raise the number.
  expect(platform.requests.filter(request => request.path === path)).toHaveLength(3)
})

test('targets are set for a line, and the chart is measured by them', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/prd/admin/statistics')
  await page.getByRole('button', { name: 'Target management' }).click()
  const management = page.getByRole('dialog', { name: 'Target management' })
  await management.getByRole('button', { name: 'Edit target: Montelago plant' }).click()
  const edit = page.getByRole('dialog', { name: 'Edit target' })
  // A target is a percentage, so 101 is just out of range.
  await edit.getByRole('textbox').first().fill('101')
  await expect(edit.getByText('Invalid')).toBeVisible()
  await edit.getByRole('textbox').first().fill('15')
  await edit.getByRole('button', { name: 'Save' }).click()
  await expect(management.getByRole('treeitem', { name: /^Montelago plant/ })).toContainText('15%')
  await management.getByRole('button', { name: 'Close' }).last().click()

  await page.getByRole('button', { name: 'Edit target' }).click()
  await expect(edit.getByText('15%')).toBeVisible()
  await expect(edit.getByLabel('Target')).toHaveValue('15')
  // The first attempt to save is made to fail. The dialog has to stay open and say that trying
  // again does no harm, and the second press then closes it.
  platform.next('POST', 'oee/target', { lose: true })
  await edit.getByRole('button', { name: 'Save' }).click()
  await expect(edit.getByRole('alert')).toContainText('Try again: nothing is saved twice')
  await edit.getByRole('button', { name: 'Save' }).click()
  await expect(edit).toHaveCount(0)
})

test('a panel that cannot be saved stays as its user has put it, and is saved later', async ({ page, platform, signIn }) => {
  // The clock is replaced before the page loads, so that the page's timers can be moved forward
  // further down.
  await page.clock.install()
  // The route reads this flag at every request. Reading the panel works all the while; just saving
  // it fails, until the flag is turned.
  let isDown = true
  await page.route(`**${service}/userFilters`, route =>
    isDown && route.request().method() === 'POST' ? route.fulfill({ status: 503 }) : route.continue(),
  )
  // Collected in the browser, because a request that the route answers itself never reaches the
  // platform and is missing in platform.requests.
  const asked: string[] = []
  page.on('request', request => request.url().endsWith('/userFilters') && asked.push(request.method()))
  await signIn(people.productionManager, '/prd/manager/statistics')
  const charts = page.locator('.stats-card h3')
  await expect(charts).toHaveCount(7)
  // Two seconds are enough to expose a page that repeats a failed save without a pause: it would
  // send far more than four requests.
  await page.waitForTimeout(2000)
  expect(asked.length).toBeLessThan(5)

  await page.getByRole('button', { name: /^Customize/ }).click()
  await page.getByRole('button', { name: 'Remove: Working Time' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click()
  await expect(charts).toHaveCount(6)
  // It is still so after a look elsewhere.
  await page.goto(page.url().replace('statistics', 'lines'))
  // The charts must be gone first. Otherwise the count of six could still be taken from the page
  // before it was left.
  await expect(charts).toHaveCount(0)
  await page.goBack()
  await expect(charts).toHaveCount(6)

  isDown = false
  // Nobody presses anything here: the jump of eleven seconds makes the page's own next attempt
  // due.
  await page.clock.fastForward(11_000)
  await expect.poll(() => [...platform.records.statsPanels].length).toBe(1)
  await page.reload()
  await expect(charts).toHaveCount(6)
})
