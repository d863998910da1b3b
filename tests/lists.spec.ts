import { act, expect, people, press, test } from './support.ts'

test("what is listed anew starts empty; a page that can't be had leaves the one that is shown", async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/contacts')
  const rows = page.getByRole('main').getByRole('listitem')
  const message = page.getByRole('status').filter({ hasText: 'An error has occurred' })
  const next = page.getByRole('search').getByRole('button', { name: 'Next page' })
  await expect(page.getByText('1 - 10 of 36')).toBeVisible()

  platform.next('GET', 'contacts', { delay: 3000, status: 500 })
  await page.getByRole('tab', { name: 'Suppliers' }).click()
  await expect(rows).toHaveCount(0, { timeout: 2500 })
  await expect(page.getByText(/\d+ of \d+/)).toHaveCount(0)
  // The list says itself that it has failed.
  await expect(page.getByRole('main').getByRole('alert')).toContainText('An error has occurred')
  await expect(page.getByText(/\d+ of \d+/)).toHaveCount(0)
  await expect(message).toHaveCount(0)
  await page.getByRole('main').getByRole('alert').getByRole('button', { name: 'Reload' }).click()
  await expect(rows).toHaveCount(10)

  platform.next('GET', 'contacts', { status: 500 })
  await next.click()
  await expect(message).toBeVisible()
  await expect(rows).toHaveCount(10)
  await expect(page.getByText(/^1 - 10 of/)).toBeVisible()
  await next.click()
  await expect(page.getByText(/^11 - \d+ of/)).toBeVisible()
  await expect(message).toHaveCount(0)
})

test('a page whose rows are gone gives way to the last one', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/users')
  const { users } = platform.records
  await page.getByRole('button', { name: '3', exact: true }).click()
  await expect(page.getByText('31 - 36 of 36')).toBeVisible()
  const shown = await page.getByRole('article').getByRole('heading').allTextContents()
  users.where(({ firstName, surname }) => shown.includes(`${firstName} ${surname}`)).forEach(users.remove)
  await page.getByRole('search').getByRole('button', { name: 'Reload' }).click()
  await expect(page.getByText('16 - 30 of 30')).toBeVisible()
})

test('an answer from before a change never undoes it on the screen', async ({ page, signIn }) => {
  await signIn(people.admin, '/customers')
  const customer = page.getByRole('article').filter({ hasText: 'Pian di Rovo' })
  await expect(customer).toBeVisible()
  const [asked, changed, askedAgain] = [Promise.withResolvers<void>(), Promise.withResolvers<void>(), Promise.withResolvers<void>()]
  let questions = 0
  await page.route(/\/ownCustomers\?/, async route => {
    // The second answer stays out.
    if (questions++) return askedAgain.resolve()
    const response = await route.fetch()
    asked.resolve()
    await changed.promise
    await route.fulfill({ response })
  })
  await press(page, 'Reload')
  await asked.promise
  await act(page, 'Caseificio Pian di Rovo', 'Deactivate')
  await press(page, 'Confirm')
  await expect(customer).toContainText('Disabled')
  changed.resolve()
  await askedAgain.promise
  expect(await customer.textContent()).toContain('Disabled')
})

test('a card whose record was deleted goes by itself', async ({ page, platform, signIn }) => {
  await page.clock.install()
  await signIn(people.productionManager, '/prd/manager/lines')
  await expect(page.getByRole('article')).toHaveCount(6)
  platform.records.items.remove(platform.records.items.first(({ name }) => name === 'Valve assembly')!)
  await page.clock.fastForward(31_000)
  await expect(page.getByRole('article')).toHaveCount(5)
  await expect(page.getByRole('main').getByRole('alert')).toHaveCount(0)
})

test('after a deletion the keyboard goes on in the neighbouring row', async ({ page, signIn }) => {
  await signIn(people.admin, '/contacts')
  const row = (index: number) => page.getByRole('main').getByRole('listitem').nth(index)
  const neighbour = await row(2).getByRole('heading').textContent()
  await row(1).getByRole('button', { name: 'Actions' }).press('Enter')
  await page.getByRole('menuitem', { name: 'Delete contact' }).press('Enter')
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).press('Enter')
  await expect(row(1).getByRole('heading')).toHaveText(neighbour!)
  await expect(row(1).getByRole('button', { name: 'Actions' })).toBeFocused()
})

/** How far the counter of a list, the arrows beside it and "Reload" are from standing in one line, and the page from fitting. */
const disorder = (names: readonly string[]) => {
  const bar = document.querySelector('[role=search]')
  const counter = [...(bar?.querySelectorAll('span') ?? [])].find(part => /^1 - \d+/.test(part.textContent))
  // The list of this page is still on its way.
  if (!counter) return
  const middles = [counter, ...names.map(name => bar!.querySelector(`[aria-label="${name}"]`)!)].map(part => {
    const { top, bottom } = part.getBoundingClientRect()
    return (top + bottom) / 2
  })
  return {
    lines: Math.round((Math.max(...middles) - Math.min(...middles)) / 20),
    beyond: document.documentElement.scrollWidth - innerWidth,
  }
}

test.describe('on a touch screen', () => {
  test.use({ hasTouch: true, isMobile: true })

  for (const [who, names] of [
    ['admin', ['Previous page', 'Next page', 'Reload']],
    ['italianAdmin', ['Pagina precedente', 'Pagina successiva', 'Ricarica']],
  ] as const) {
    test(`what belongs together in the bar of a list stays together in every width: ${who}`, async ({ page, platform, signIn }) => {
      await signIn(people[who])
      for (const address of ['/users', '/contacts']) {
        await page.goto(`${platform.address}/vorkanta-app/#${address}`)
        await expect(page.getByText(/^1 - \d+/)).toBeVisible()
        for (const width of [320, 390, 600, 768, 800, 980, 1100, 1400]) {
          await page.setViewportSize({ width, height: 900 })
          await expect.poll(() => page.evaluate(disorder, names), `${address} at ${width}`).toEqual({ lines: 0, beyond: 0 })
        }
      }
    })
  }

  test('names are aligned beside pictures and initials, and a message can be closed by thumb', async ({ page, signIn }) => {
    await signIn(people.admin, '/users')
    await press(page, 'List view')
    await expect(page.getByRole('button', { name: /^Fullscreen: / }).first()).toBeVisible()
    const edges = await page
      .getByRole('article')
      .getByRole('heading')
      .evaluateAll(names => names.map(name => name.getBoundingClientRect().left))
    expect(new Set(edges).size).toBe(1)

    await press(page, 'Add')
    const picture = { name: 'large.png', mimeType: 'image/png', buffer: Buffer.alloc(10_485_761) }
    await page.getByRole('dialog').locator('input[type=file]').setInputFiles(picture)
    const { width, height } = (await page.getByRole('status').getByRole('button', { name: 'Close' }).boundingBox())!
    // It may still be moving, and then 44 pixels measure 43.999999.
    expect(Math.round(Math.min(width, height))).toBeGreaterThanOrEqual(44)
  })
})
