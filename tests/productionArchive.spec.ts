/*
 * Finds, filters and deletes finished productions in the archive, comparing the page with the
 * platform's records and with the queries that reached it. Each test prepares records or stored
 * filters, works the page, then reads the last query or the records again. Rights are checked by
 * whether the Actions button is there at all.
 */
import { act, expect, people, test } from './support.ts'

test('a finished production is found by line, SKU and day, and deleted', async ({ page, platform, signIn }) => {
  const { items, productions, skus } = platform.records
  // The SKU must not be null, since its code is typed into the filter below.
  const run = productions.where(({ endTime, archived, skuId }) => endTime !== null && !archived && skuId !== null).at(-1)!
  const [line, sku] = [items.get(run.lineId), skus.get(run.skuId!)]
  // A function, so that each call sees the requests made up to then. Matching the end of the path
  // leaves out requests for a single production, which end in its id.
  const lastQuery = () => platform.requests.findLast(({ path }) => path.endsWith('/productionInstances'))?.query
  await signIn(people.productionManager, '/prd/manager/archive')
  await expect(page.getByRole('article')).toHaveCount(15)
  expect(lastQuery()).toEqual({ pag: '1', lim: '15', roleCode: 'USER.PRD.PRD_MANAGER' })

  await page.getByRole('button', { name: 'Filter' }).click()
  for (const [field, text] of [
    ['Line / Business unit', line.name],
    ['Sku', sku.code],
  ] as const) {
    await page.getByLabel(field).fill(text)
    await page.getByRole('option', { name: text }).first().click()
    await page.keyboard.press('Escape')
  }
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Active filter')).toBeVisible()
  // This compares once, without retrying, so the wait for the visible filter has to come first.
  expect(lastQuery()).toMatchObject({ itemId: String(line.id), skuId: String(sku.id) })

  await page.getByRole('searchbox').fill(run.processOrder)
  await page.keyboard.press('Enter')
  const row = page.getByRole('article')
  await expect(row).toHaveCount(1)
  await expect(row).toContainText(line.name)
  await expect(row.getByRole('img', { name: 'Concluded' })).toBeVisible()

  await act(page, run.processOrder, 'Delete production')
  // Only the next DELETE fails. The dialog stays open with the message, and the second Confirm
  // reaches the records.
  platform.next('DELETE', `productionInstances/${run.id}`, { status: 500, body: { message: 'Try again.' } })
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByRole('dialog')).toContainText('Try again.')
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('No element')).toBeVisible()
  expect(productions.find(run.id)).toBeUndefined()
})

test('a period is asked for by whole days and stands above the list', async ({ page, platform, signIn }) => {
  await signIn(people.productionManager)
  // By the clock of the browser.
  const [since, until] = await page.evaluate(() => {
    // Months count from 0, so these are 3 and 4 February. The day ends 1 ms before the next
    // midnight, which holds even where a day isn't 24 hours long.
    const [day, next] = [new Date(2026, 1, 3), new Date(2026, 1, 4)]
    sessionStorage.setItem(
      'vorkanta-prd-archive-filter',
      JSON.stringify({ pagination: 4, filterObj: { since: day, until: day }, search: '' }),
    )
    return [day.getTime(), next.getTime() - 1]
  })
  await page.goto(`${platform.address}/vorkanta-app/#/prd/manager/archive`)
  await expect(page.getByText('3 FEB 2026')).toBeVisible()
  // Page 4 was stored, yet page 1 is asked for.
  expect(platform.requests.findLast(({ path }) => path.endsWith('/productionInstances'))?.query).toMatchObject({
    pag: '1',
    since: String(since),
    until: String(until),
  })
})

test("operators can't delete, and nobody deletes what was archived", async ({ join, page, platform, signIn }) => {
  await signIn(people.operator, '/prd/operator/archive')
  // Without a row to wait for, a list still loading would pass the count of 0 buttons.
  await expect(page.getByRole('article').first()).toBeVisible()
  await expect(page.getByRole('button', { name: /^Actions/ })).toHaveCount(0)

  for (const run of platform.records.productions.where(({ endTime }) => endTime !== null)) run.archived = true
  const office = await join(people.admin, '/prd/admin/archive')
  await expect(office.getByRole('article').first()).toBeVisible()
  await expect(office.getByRole('button', { name: /^Actions/ })).toHaveCount(0)
})
