import type { StageRecord } from '../platform/records.ts'
import { expect, people, press, test } from './support.ts'

test('what stands in a form is never replaced by itself', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/contacts/60001')
  await expect(page.getByRole('heading', { name: 'Acciai Montorfano' })).toBeVisible()
  platform.next('GET', 'contacts/60001', { status: 503 })
  await page.getByRole('main').getByRole('button', { name: 'Actions' }).first().click()
  await page.getByText('Edit contact').click()
  const form = page.getByRole('dialog')
  const reload = form.getByRole('button', { name: 'Reload' })

  // The button stays where it is, and shows that it is at work.
  for (let count = 0; count < 3; count++) platform.next('GET', 'contacts/60001', { delay: 2000 })
  await reload.click()
  await expect(form.locator('.load-failed .q-spinner')).toBeVisible()
  await page.evaluate(() => dispatchEvent(new Event('online')))
  const field = form.getByLabel('Company name *')
  await field.fill('Acciai & Figli')
  await page.waitForTimeout(6000)
  await expect(field).toHaveValue('Acciai & Figli')
})

test("the message about a page that can't be had stays until it is read", async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/contacts')
  await expect(page.getByText('1 - 10 of 36')).toBeVisible()
  platform.next('GET', 'contacts', { status: 409, body: { message: 'The list is being moved.' } })
  await page.getByRole('search').getByRole('button', { name: 'Next page' }).click()
  const message = page.locator('.toast')
  await expect(message).toContainText('The list is being moved.')
  await page.waitForTimeout(3000)
  await expect(message).toBeVisible()
  await expect(page.getByText('1 - 10 of 36')).toBeVisible()
})

test('charts whose code was replaced on the server offer to reload the whole program', async ({ page, signIn }) => {
  await page.route('**/echarts-*.js', route => route.fulfill({ status: 404 }))
  await signIn(people.admin, '/prd/admin/statistics')
  const failed = page.getByRole('main').getByRole('alert').filter({ hasText: 'A part of the program could not be loaded' })
  await expect(failed.first()).toBeVisible()
  await page.unroute('**/echarts-*.js')
  const isReloaded = page.waitForEvent('load')
  await failed.first().getByRole('button', { name: 'Reload' }).click()
  await isReloaded
  await expect(page.getByRole('figure').locator('svg').first()).toBeVisible()
})

test('a slow list puts nothing old on a card that knows better', async ({ page, platform, signIn }) => {
  const { items, productions } = platform.records
  const line = items.first(({ name }) => name === 'Turning line 1')!
  const listed = page.waitForResponse(response => /\/lines\?/.test(response.url()))
  await signIn(people.admin, '/prd/admin/lines')
  const old = (await (await listed).json()) as object
  const card = page.getByRole('article').filter({ hasText: 'Turning line 1' })
  await expect(card.getByText('Start')).toHaveCount(0)

  platform.next('GET', 'lines', { delay: 3000, status: 200, body: old })
  await page.getByRole('button', { name: 'Reload' }).click()
  productions.first(({ endTime, lineId }) => !endTime && lineId === line.id)!.endTime = Date.now()
  await page.evaluate(() => dispatchEvent(new Event('online')))
  const start = card.getByRole('button', { name: /Start/ })
  const button = await start.elementHandle()
  await page.waitForTimeout(4000)
  expect(await button.evaluate(({ isConnected }) => isConnected)).toBe(true)
})

test('a chat message that came before the broker was connected is shown, and counts as read', async ({ page, platform, signIn, join }) => {
  const { requests, users } = platform.records
  const request = requests.first(({ title }) => title === 'Spindle runs hot')!
  const author = await join(users.get(request.operatorIds[0]!).email, `/mnt/operator/requests/${request.id}`)
  const field = author.getByRole('textbox', { name: 'Type Message' })
  await expect(field).toBeVisible()

  platform.next('GET', 'topics', { delay: 6000 })
  await signIn(people.maintenanceAssistant, `/mnt/maintenance-assistant/requests/${request.id}`)
  await expect(page.getByRole('log').getByText('58 °C now and steady.')).toBeVisible()
  await field.fill('It smells burnt')
  await author.keyboard.press('Enter')
  await expect(page.getByRole('log').getByText('It smells burnt')).toBeVisible({ timeout: 15_000 })
  await page.waitForTimeout(1000)
  await expect(page.getByRole('button', { name: 'Notifications', exact: true })).toBeVisible()
})

test('an item without telemetry asks for none, and a refusal stays one', async ({ page, platform, signIn }) => {
  const idOf = (name: string) => platform.records.items.first(item => item.name === name)!.id
  await signIn(people.admin, `/items/${idOf('Test bench A')}?moduleTab=TEL`)
  await page.getByRole('tab', { name: 'TEL' }).click()
  await expect(page.getByText('Telemetry is not active')).toBeVisible()
  expect(platform.requests.filter(({ path }) => path.includes('telemetrizedItems'))).toEqual([])

  const lathe = idOf('Lathe TR-40')
  platform.next('GET', `telemetrizedItems/${lathe}`, { status: 404, body: { message: 'Item not found' } })
  await page.goto(`${platform.address}/vorkanta-app/#/items/${lathe}?moduleTab=TEL`)
  await page.getByRole('tab', { name: 'TEL' }).click()
  const failed = page.getByRole('alert').filter({ hasText: 'Item not found' })
  await failed.getByRole('button', { name: 'Reload' }).click()
  await expect(page.getByText('Spindle temperature')).toBeVisible()
})

for (const place of ['a line', 'an order'])
  test(`who adds a count to a production of ${place} that was deleted meanwhile is told so once`, async ({ page, platform, signIn }) => {
    const { orders, productions } = platform.records
    const isRunning = ({ status, type }: StageRecord) => status === 'ACTIVE' && type === 'PIECES_PRODUCTION'
    const run = productions.first(
      ({ lineId, endTime, stages }) => !endTime && (lineId !== null) === (place === 'a line') && stages.some(isRunning),
    )!
    const order = orders.first(({ subProductionIds }) => subProductionIds.includes(run.id))
    await signIn(people.admin, order ? `/prc/admin/orders/${order.id}/subproduction/${run.id}` : `/prd/admin/lines/${run.lineId}`)
    await page.getByRole('button', { name: `Add value: ${run.stages.find(isRunning)!.name}` }).click()
    const form = page.getByRole('dialog', { name: 'New value' })
    await form.getByLabel('Good pieces').fill('66666')

    productions.remove(run)
    await press(page, 'Save')
    await expect(form.getByRole('alert').filter({ hasText: 'has deleted this in the meantime' })).toHaveCount(1)
    await expect(page.locator('.toast')).toHaveCount(0)
    // The page behind is brought up to date once; the line and its page go on.
    await page.waitForTimeout(2000)
    const asked = platform.requests.length
    await page.waitForTimeout(6000)
    expect(platform.requests.slice(asked).filter(({ path }) => path.endsWith(`/${run.id}`))).toEqual([])
  })

test('a page whose user has signed out beside it rests until he comes back', async ({ context, page, platform, signIn }) => {
  const lathe = platform.records.items.first(({ name }) => name === 'Lathe TR-40')!
  await signIn(people.admin)
  const other = await context.newPage()
  await other.goto(`${platform.address}/vorkanta-app/#/tel/admin/items/${lathe.id}`)
  const rows = other.getByRole('table').getByRole('row')
  await expect(rows).toHaveCount(16)
  await page.getByRole('button', { name: 'User' }).click()
  await page.getByText('Logout').click()
  await expect(other.getByRole('dialog', { name: 'You are signed out' })).toBeVisible()
  const asked = platform.requests.length
  await page.waitForTimeout(11_000)
  const values = () => platform.requests.slice(asked).filter(({ path }) => path.includes(String(lathe.id))).length
  expect(values()).toBe(0)

  await signIn(people.admin)
  await expect.poll(values).toBeGreaterThan(0)
})

test('a form for counts that is open without a connection repeats no error', async ({ page, context, platform, signIn }) => {
  const run = platform.records.productions.first(({ lineId, endTime }) => Boolean(lineId) && !endTime)!
  await page.clock.install()
  await signIn(people.admin, `/prd/admin/lines/${run.lineId}`)
  await page.getByRole('button', { name: 'Add value' }).last().click()
  await page.getByRole('dialog', { name: 'New value' }).getByRole('button', { name: 'Close' }).click()
  await context.setOffline(true)
  await page.getByRole('button', { name: 'Add value' }).last().click()
  await expect(page.getByRole('dialog', { name: 'New value' })).toBeVisible()
  await page.clock.runFor(15_000)
  await expect(page.locator('.toast.error')).toHaveCount(0)
})
