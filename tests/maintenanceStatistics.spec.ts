import { expect, people, test } from './support.ts'

const service = '/vorkanta-maintenance-stats/v1'

test('one filter counts for all nine charts, and is there again after a look elsewhere', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/mnt/admin/statistics')
  const asked = () => platform.requests.filter(({ path }) => path.startsWith(service))
  await expect.poll(() => asked().length).toBe(9)

  await page.getByRole('button', { name: 'Filter', exact: true }).click()
  const dialog = page.getByRole('dialog', { name: 'Filter' })
  await dialog.getByText('Monthly').click()
  await dialog.getByRole('treeitem', { name: 'Forklift 3, Generic' }).click()
  // Both choices stay while the other one is shown.
  await dialog.getByRole('tab', { name: /Customers$/ }).click()
  await dialog.getByLabel('Cartiera Lunamonte').click()
  await expect(dialog.getByRole('tab', { name: '9 Customers' })).toBeVisible()
  await dialog.getByRole('tab', { name: /Internal items$/ }).click()
  await dialog.getByRole('button', { name: 'Confirm' }).click()
  const bar = page.locator('.stats-bar')
  await expect(bar).toContainText('10 items')
  await expect.poll(() => asked().length).toBe(18)
  expect(asked().at(-1)!.query).toMatchObject({ periodType: 'MONTH', isChangedPeriod: 'false' })

  await page.goto(page.url().replace('statistics', 'requests'))
  await expect(page.getByPlaceholder('Search request')).toBeVisible()
  await page.goBack()
  await expect(bar).toContainText('10 items')
})

test('a refused filter is replaced once for all charts, and not again', async ({ page, platform, signIn }) => {
  await signIn(people.admin)
  await page.evaluate(() => {
    const stored = {
      periodType: 'WEEK',
      since: '202601',
      until: '202605',
      isChangedPeriod: true,
      internalItems: [{ id: 999, name: 'Gone' }],
      customers: [],
      customerItems: {},
      users: [],
      categories: [],
    }
    sessionStorage.setItem('vorkanta-mnt-statistics-filter', JSON.stringify(stored))
  })
  await page.goto(`${platform.address}/vorkanta-app/#/mnt/admin/statistics`)
  await expect(page.getByText('Search criteria are no longer valid! Filter reset is performed.')).toHaveCount(1)
  await expect(page.getByRole('application', { name: 'Activity Working Time' })).toBeVisible()
  await expect(page.getByText('Gone')).toHaveCount(0)
  // No chart asks twice for the same.
  const asked = platform.requests.filter(({ path }) => path.startsWith(service)).map(({ path, query }) => JSON.stringify([path, query]))
  expect(new Set(asked).size).toBe(asked.length)

  // The first filter of all is refused too: the chart says so, and nothing goes on in a circle.
  platform.next('GET', `${service}/requests/solutionStatus`, { status: 400, body: { code: 1, message: 'Gone' } })
  platform.next('GET', `${service}/requests/executionAvg`, { body: [] })
  await page.reload()
  await expect(page.locator('.stats-card').filter({ hasText: 'Execution Average Time' })).toContainText(
    'There are no values for the selected period',
  )
  const card = page.locator('.stats-card').filter({ hasText: 'Closure Requests Status' })
  await card.getByRole('button', { name: 'Reload' }).click()
  await expect(card.getByRole('application')).toBeVisible()
})

test('a ranking goes through the periods, and on the whole screen by itself', async ({ page, signIn }) => {
  await signIn(people.admin, '/mnt/admin/statistics')
  const card = page.locator('.stats-card').filter({ hasText: 'Top 10 Categories' })
  const period = card.getByRole('combobox', { name: 'Period: Top 10 Categories' })
  const shown = await period.inputValue()
  // Two periods back and one forth.
  await card.getByRole('button', { name: 'Previous period' }).dblclick()
  await card.getByRole('button', { name: 'Next period' }).click()
  await expect(period).not.toHaveValue(shown)
  await card.getByRole('button', { name: 'Fullscreen' }).click()
  const screen = page.getByRole('dialog', { name: 'Fullscreen' })
  await screen.getByRole('tab', { name: 'Planning' }).click()
  await expect(screen.getByRole('tab', { name: 'Planning' })).toHaveAttribute('aria-selected', 'true')
  await screen.getByRole('button', { name: 'Close' }).click()
  await expect(card.getByRole('tab', { name: 'Requests' })).toHaveAttribute('aria-selected', 'true')
  await expect(period).not.toHaveValue(shown)
})

test('a target can be set for weeks and months at once', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/mnt/admin/statistics')
  await page.locator('.stats-card').filter({ hasText: 'Execution Average Time' }).getByRole('button', { name: 'Edit target' }).click()
  const dialog = page.getByRole('dialog', { name: 'Edit target' })
  await expect(dialog.getByText('3h')).toBeVisible()
  await dialog.getByLabel('Hours (0-23)').fill('4')
  await dialog.getByText('Set this target also in the monthly view').click()
  await expect(dialog.getByLabel('Since')).toHaveCount(0)
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toHaveCount(0)
  const saved = platform.requests
    .filter(({ method, path }) => method === 'POST' && path.endsWith('executionAvg/target'))
    .map(({ body }) => body)
  expect(saved).toEqual(['WEEK', 'MONTH'].map(periodType => ({ target: 4 * 3_600_000, since: null, until: null, periodType })))
})
