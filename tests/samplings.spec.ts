import type { Page } from '@playwright/test'
import type { StageRecord } from '../platform/records.ts'
import type { Platform } from '../platform/server.ts'
import { expect, people, test } from './support.ts'

interface Sent {
  timestamp: number
}
const timeOf = (time: number) => new Date(time).toLocaleTimeString('en-GB', { timeZone: 'Europe/Rome' })

/** Beside the chart, the last count. */
const panel = (page: Page) => page.getByRole('region', { name: 'Last detection' })
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name })

test('a count is added, corrected and deleted', async ({ page, platform, signIn }) => {
  const line = platform.records.items.first(({ name }) => name === 'Turning line 1')!
  await signIn(people.admin, `/prd/admin/lines/${line.id}`)
  await page.getByRole('button', { name: 'Add value' }).last().click()
  const form = dialog(page, 'New value')
  const save = form.getByRole('button', { name: 'Save' })
  for (const [good, scraps, isEnough] of [
    ['0', '', false],
    ['0', '0', true],
    ['', '0', false],
    ['77777', '', true],
  ] as const) {
    await form.getByLabel('Good pieces').fill(good)
    await form.getByLabel('Scrap pieces').fill(scraps)
    await expect(save).toBeEnabled({ enabled: isEnough })
  }
  // Only the pieces of the last hour, in place of all.
  await expect(form.getByText(/Total so far: \d+/).first()).toBeVisible()
  await form.getByLabel('Good pieces').fill('5')
  await save.click()
  await expect(form.getByRole('alert')).toContainText('Save again to lower it.')
  await form.getByLabel('Good pieces').fill('77777')
  platform.next('POST', 'pieceSamplings', { status: 400, body: { message: 'The stage was just closed.' } })
  await save.click()
  await expect(form.getByRole('alert')).toContainText('The stage was just closed.')
  await expect(form.getByLabel('Good pieces')).toHaveValue('77,777')
  await save.click()
  await expect(form).toHaveCount(0)
  await expect(panel(page)).toContainText('77,777')

  await page.getByRole('button', { name: 'Show values' }).click()
  const list = dialog(page, 'Good pieces')
  const newest = list.getByRole('row').nth(1)
  await expect(newest).toContainText('77,777')
  // A sensor's count stays as it is.
  await expect(list.getByRole('row').nth(2).getByRole('button')).toHaveCount(0)
  await newest.getByRole('button', { name: 'Edit' }).click()
  await dialog(page, 'Edit value').getByLabel('Value').fill('88888')
  await dialog(page, 'Edit value').getByRole('button', { name: 'Save' }).click()
  await expect(newest).toContainText('88,888')

  // Who changes nothing leaves what somebody else has corrected meanwhile.
  await newest.getByRole('button', { name: 'Edit' }).click()
  const { stages } = platform.records.productions.first(({ lineId, endTime }) => lineId === line.id && !endTime)!
  stages.flatMap(({ samplings }) => samplings).find(({ value }) => value === 88_888)!.value = 88_889
  await dialog(page, 'Edit value').getByRole('button', { name: 'Save' }).click()
  await expect(newest).toContainText('88,889')

  // Whoever changes the same is told what it is.
  await newest.getByRole('button', { name: 'Edit' }).click()
  stages.flatMap(({ samplings }) => samplings).find(({ value }) => value === 88_889)!.value = 88_890
  await dialog(page, 'Edit value').getByLabel('Value').fill('88891')
  await dialog(page, 'Edit value').getByRole('button', { name: 'Save' }).click()
  await expect(dialog(page, 'Edit value').getByRole('alert').locator('b')).toHaveText('Value')
  await dialog(page, 'Edit value').getByRole('button', { name: 'Save' }).click()
  await expect(newest).toContainText('88,891')

  // What was deleted doesn't come back when the line can't be asked how it stands now: its production can.
  platform.next('GET', `lines/${line.id}`, { status: 500 })
  await newest.getByRole('button', { name: 'Remove' }).click()
  await dialog(page, 'Confirm').getByRole('button', { name: 'Confirm' }).click()
  await expect(newest).toBeVisible()
  await expect(newest).not.toContainText('88,891')
  await list.getByRole('button', { name: 'Close' }).click()
  await expect(panel(page)).not.toContainText('88,891')
})

test('a count of a finished production is shown at once, also when it is corrected or deleted', async ({ page, platform, signIn }) => {
  const run = platform.records.productions
    .where(({ lineId, endTime, archived }) => lineId !== null && endTime !== null && !archived)
    .at(-1)!
  const { id } = run.stages.find(({ type }) => type === 'PIECES_PRODUCTION')!
  await signIn(people.admin, `/prd/admin/archive/${run.id}?tab=STAGES&stageId=${id}`)
  await page.getByRole('button', { name: 'Add value', exact: true }).click()
  await dialog(page, 'New value').getByLabel('Good pieces').fill('77777')
  await dialog(page, 'New value').getByRole('button', { name: 'Save' }).click()
  await expect(panel(page)).toContainText('77,777')

  await page.getByRole('button', { name: 'Show values' }).click()
  const list = dialog(page, 'Good pieces')
  const count = list.getByRole('row', { name: '77,777' })
  await count.getByRole('button', { name: 'Edit' }).click()
  await dialog(page, 'Edit value').getByLabel('Value').fill('88888')
  await dialog(page, 'Edit value').getByRole('button', { name: 'Save' }).click()
  await expect(panel(page)).toContainText('88,888')
  await list.getByRole('row', { name: '88,888' }).getByRole('button', { name: 'Remove' }).click()
  await dialog(page, 'Confirm').getByRole('button', { name: 'Confirm' }).click()
  await expect(panel(page)).not.toContainText('88,888')
})

for (const place of ['a line', 'an order']) {
  test(`who adds a count to ${place} is warned of what somebody else has counted meanwhile`, async ({ page, platform, signIn }) => {
    const { items, productions, users } = platform.records
    const line = items.first(({ name }) => name === 'Turning line 1')!
    const { id: userId } = users.first(({ email }) => email === people.operator)!
    const isHis = ({ name, operators }: StageRecord) => name === 'Turning' && operators.some(work => work.userId === userId)
    const isOnLine = place === 'a line'
    const run = productions.first(
      ({ endTime, lineId, stages }) => !endTime && (isOnLine ? lineId === line.id : lineId === null && stages.some(isHis)),
    )!
    const stage = run.stages.find(isOnLine ? ({ status }) => status === 'ACTIVE' : isHis)!
    const work = stage.operators.find(work => work.userId === userId)
    if (work) Object.assign(work, { status: 'IN_PROGRESS', runsSince: Date.now() })
    stage.status = 'ACTIVE'
    if (isOnLine) await signIn(people.admin, `/prd/admin/lines/${line.id}`)
    else await signIn(people.operator, `/prc/operator/activities/${stage.id}`)
    await page.getByRole('button', { name: `Add value: ${stage.name}` }).click()
    const form = dialog(page, 'New value')
    await form.getByLabel('Good pieces').fill('66666')
    await expect(form.getByRole('alert')).toHaveCount(0)
    stage.samplings.push({ id: 1, kind: 'good', value: 77_777, timestamp: Date.now(), source: 'HUMAN', valid: true })
    await form.getByRole('button', { name: 'Save' }).click()
    await expect(form.getByRole('alert')).toContainText(/77,777.*Save again to lower it/)
    const saved = () => stage.samplings.filter(({ value }) => value === 66_666)
    expect(saved()).toHaveLength(0)
    // It is saved once, though the response is lost.
    platform.next('POST', 'pieceSamplings', { lose: true })
    await form.getByRole('button', { name: 'Save' }).click()
    await expect(form).toHaveCount(0)
    expect(saved()).toHaveLength(1)
  })
}

/** The stage that runs on a line, with the form for a new count. */
async function openForm(page: Page, { productions }: Platform['records'], lineId: number) {
  const { id, stages } = productions.first(run => run.lineId === lineId && !run.endTime)!
  const stage = stages.find(({ status }) => status === 'ACTIVE')!
  await page.getByRole('button', { name: `Add value: ${stage.name}` }).click()
  const form = dialog(page, 'New value')
  const count = (value: number) =>
    stage.samplings.push({ id: value, kind: 'good', value, timestamp: Date.now(), source: 'HUMAN', valid: true })
  return { id, stage, form, save: form.getByRole('button', { name: 'Save' }), count }
}

test('a count is the total though others have counted while the form was open, also after a refused try', async ({
  page,
  platform,
  signIn,
}) => {
  const line = platform.records.items.first(({ name }) => name === 'Turning line 1')!
  // The device is wrong by 20 minutes, and the server doesn't tell its time in the header.
  await page.clock.install({ time: Date.now() - 20 * 60_000 })
  await page.route(/\/vorkanta-[a-z-]+\/v1\//, async route => {
    const response = await route.fetch().catch(() => undefined)
    if (!response) return route.abort()
    return route.fulfill({ response, headers: { ...response.headers(), date: '' } })
  })
  await signIn(people.admin, `/prd/admin/lines/${line.id}`)
  const { stage, form, save, count } = await openForm(page, platform.records, line.id)
  await form.getByLabel('Good pieces').fill('77777')
  count(77_000)
  const before = Date.now()
  platform.next('POST', 'pieceSamplings', { status: 400, body: { message: 'The stage was just changed.' } })
  await save.click()
  await expect(form.getByRole('alert')).toContainText('just changed')
  const sent = () => platform.requests.filter(({ path }) => path.endsWith('/pieceSamplings')).map(({ body }) => (body as Sent).timestamp)
  expect(sent()[0]).toBeGreaterThanOrEqual(before)
  await expect(form.getByLabel('Time')).toHaveValue(timeOf(sent()[0]!))
  count(77_001)
  await save.click()
  await expect(form).toHaveCount(0)
  expect(sent()[1]).toBeGreaterThan(sent()[0]!)
  expect(stage.samplings.at(-1)).toMatchObject({ value: 77_777 })
  await expect(panel(page)).toContainText('77,777')
})

test('a count of a stage that has ended meanwhile gets the time of its end', async ({ page, platform, signIn }) => {
  const line = platform.records.items.first(({ name }) => name === 'Turning line 1')!
  await signIn(people.admin, `/prd/admin/lines/${line.id}`)
  const { stage, form, save } = await openForm(page, platform.records, line.id)
  await form.getByLabel('Good pieces').fill('77777')
  const endTime = Date.now() - 120_000
  Object.assign(stage, { status: 'CONCLUDED', endTime })
  await save.click()
  await expect(form).toHaveCount(0)
  expect(stage.samplings.find(({ value }) => value === 77_777)).toMatchObject({ timestamp: endTime })
})

test('who closes the form at once is told that his count would lower the total', async ({ page, platform, signIn }) => {
  const line = platform.records.items.first(({ name }) => name === 'Turning line 1')!
  await signIn(people.admin, `/prd/admin/lines/${line.id}`)
  const { id, stage, form, save, count } = await openForm(page, platform.records, line.id)
  await form.getByLabel('Good pieces').fill('66666')
  count(77_777)
  platform.next('GET', `productionInstances/${id}`, { delay: 1000 })
  await save.click()
  await form.getByRole('button', { name: 'Close' }).click()
  await expect(page.locator('.toast')).toContainText(/77,777.*Save again to lower it/)
  expect(stage.samplings.filter(({ value }) => value === 66_666)).toEqual([])
})
