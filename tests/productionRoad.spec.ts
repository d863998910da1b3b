/*
 * Follows one production through its whole life on two screens at once: a manager starts it, an
 * operator advances and ends it, and both open it in the archive. The steps build on each other
 * and can't be run alone or in another order. Neither page is reloaded before the archive, so what
 * one person does has to reach the other's screen by itself. The order number PO-ROAD is the
 * thread by which each step finds the production again.
 */
import { expect, people, test } from './support.ts'

test('one starts a production, another carries it to its end, and the archive shows both the same', async ({
  page,
  platform,
  signIn,
  join,
}) => {
  const { items, productions, templates, users } = platform.records
  const line = items.first(({ name }) => name === 'Valve assembly')!
  const template = templates.first(({ name }) => name === 'Steam valve')!
  // She reads Italian.
  const [operator] = await Promise.all([
    join(people.assemblyOperator, `/prd/operator/lines/${line.id}`, { viewport: { width: 390, height: 844 }, hasTouch: true }),
    signIn(people.productionManager, '/prd/manager/lines'),
  ])
  // Looked up anew at each use, so the same locator follows the card from free to busy and back.
  const card = page.getByRole('article').filter({ has: page.getByRole('heading', { name: line.name }) })

  await test.step('start: the manager plans, the operator sees it begin', async () => {
    await expect(operator.getByText('No work')).toBeVisible()
    await card.getByRole('button', { name: 'Start new production' }).click()
    const dialog = page.getByRole('dialog', { name: 'Start new production' })
    await dialog.getByRole('button', { name: template.name }).click()
    await dialog.getByLabel('PO', { exact: true }).fill('PO-ROAD')
    const save = dialog.getByRole('button', { name: 'Save' })
    // The number of steps isn't fixed here: Next is clicked until Save shows. Checking for Save
    // first avoids a click on a button that the last step may lack, and the short timeouts leave
    // room for the retries.
    await expect(async () => {
      if (!(await save.isVisible())) await dialog.getByRole('button', { name: 'Next' }).click({ timeout: 1000 })
      await expect(save).toBeVisible({ timeout: 100 })
    }).toPass()
    await save.click()
    await expect(dialog).toBeHidden()
    await expect(card).toContainText('PO-ROAD')
    await expect(operator.getByText('PO-ROAD')).toBeVisible()
  })
  // Can be read only now, since the record doesn't exist before the save.
  const run = productions.first(({ processOrder }) => processOrder === 'PO-ROAD')!
  // Fills the production and all its stages beforehand, so that no missing value holds up
  // advancing or ending.
  for (const { properties } of [run, ...run.stages]) for (const property of properties) property.values = [{ value: 1 }]

  await test.step('advance: the operator goes on, the card follows', async () => {
    await expect(card).toContainText('Set-up')
    // tap works only because this browser context was opened with hasTouch.
    await operator.getByRole('button', { name: 'Fase successiva' }).tap()
    await operator.getByRole('dialog').getByRole('button', { name: 'Conferma' }).tap()
    await expect(operator.getByRole('region', { name: run.stages[1]!.name })).toBeVisible()
    await expect(card).not.toContainText('Set-up')
  })

  await test.step('end: both find the line free', async () => {
    await operator.getByRole('button', { name: 'Termina produzione' }).tap()
    await operator.getByRole('dialog').getByRole('button', { name: 'Conferma' }).tap()
    // The operator's own screen is checked first, then the manager's card, which learns of the end
    // from elsewhere.
    await expect(operator.getByText('No work')).toBeVisible()
    await expect(card).toContainText('No work')
  })

  await test.step('archive: the manager finds it first in the list, with whoever worked on it', async () => {
    await page.goto(`${platform.address}/vorkanta-app/#/prd/manager/archive`)
    await expect(page.getByRole('article').first()).toContainText('PO-ROAD')
    await page.getByRole('button', { name: 'Open details: PO-ROAD' }).click()
    // The name is taken from the account that did the work, not from the manager who looks at the
    // archive.
    const worker = users.first(({ email }) => email === people.assemblyOperator)!
    await expect(page.getByRole('region', { name: 'Users' })).toContainText(`${worker.firstName} ${worker.surname}`)
    await operator.getByRole('button', { name: 'Apri dettagli: Steam valve, PO-ROAD' }).tap()
    for (const screen of [page, operator]) await expect(screen.getByRole('heading', { name: 'PO-ROAD' })).toBeVisible()
  })
})
