/*
 * Corrects running productions through the dialogs of a line's page: measured values, stage times
 * and notes, sampling speed, the line itself and its sensors. Each test prepares the platform's
 * records before signing in, so that the page loads them as changed. Most dialogs are first given
 * something they must refuse or keep, then something valid, and closing is the sign that the save
 * went through. The result is read from the same record objects or from the page.
 */
import type { Platform } from '../platform/server.ts'
import { expect, people, test } from './support.ts'

/**
 * Returns the live record, so what the server changes later shows up in it. The line needs an
 * unfinished production, or the result is undefined in spite of its type.
 */
const runOn = ({ records }: Platform, line: string) =>
  records.productions.first(run => !run.endTime && records.items.get(run.lineId).name === line)!

test("an operator fills in what is measured, and nothing that can't be", async ({ page, platform, signIn }) => {
  const run = runOn(platform, 'Turning line 1')
  const [diameter] = run.stages[1]!.ipcList[0]!.properties
  await signIn(people.operator, `/prd/operator/lines/${run.lineId}`)
  await page.getByRole('button', { name: 'Edit properties: IPC' }).click()

  const form = page.getByRole('dialog', { name: 'Edit properties' })
  // Labels count from 1 and the array from 0, so box 2 fills values[1].
  const field = form.getByLabel(`${diameter!.name} 2`).first()
  // Seven decimals are refused and Enter must not send them; three decimals, as in 40,125, go
  // through.
  await field.fill('40,1234567')
  await expect(form.getByText('Invalid number')).toBeVisible()
  await field.press('Enter')
  await expect(form).toBeVisible()
  await field.fill('40,125')
  await field.press('Enter')
  await expect(form).toHaveCount(0)
  // The comma is stored as a decimal point, and boxes left empty stay null instead of becoming 0.
  expect(diameter!.values.map(({ value }) => value)).toEqual([null, 40.125, null, null, null])
  await expect(page.getByText('40.125', { exact: true })).toBeVisible()
})

test('a refused correction stays as it was typed', async ({ page, platform, signIn }) => {
  const run = runOn(platform, 'Turning line 1')
  const [stage] = run.stages
  // Both on one day, whatever the time is now.
  const startTime = new Date().setUTCHours(-12, 0, 0, 0)
  // Hour -12 of today's UTC date is noon UTC yesterday, so the stage lasts from 12:00 to 13:00 UTC
  // and lies in the past at any time of day.
  const endTime = startTime + 3_600_000
  Object.assign(stage!, { startTime, endTime })
  run.startTime = startTime
  await signIn(people.productionManager, `/prd/manager/lines/${run.lineId}?stageId=${stage!.id}`)
  await page.getByRole('button', { name: 'More' }).click()
  await page.getByRole('button', { name: 'Edit stage' }).click()

  const form = page.getByRole('dialog', { name: 'Edit stage' })
  // The line break and the tags must come back as plain text, character for character.
  await form.getByLabel('Notes').fill('Second set of jaws\n<b>40 mm</b>')
  // Both ends have a day and a time.
  const [start, end] = [0, 1].map(place => form.getByLabel('Time *', { exact: true }).nth(place))
  // Read before it is overwritten, because the valid attempt further down puts it back.
  const formerStart = await start!.inputValue()
  // With both days the same, 23:59:59 to 00:00:01 runs backwards by almost a day.
  await start!.fill('23:59:59')
  await end!.fill('00:00:01')
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(form.getByText('The end lies before the start.')).toBeVisible()
  await expect(form.getByLabel('Notes')).toHaveValue('Second set of jaws\n<b>40 mm</b>')
  // Nothing of the refused form may be stored, not even the notes, which were valid by themselves.
  expect(stage).toMatchObject({ startTime, endTime, notes: null })

  await start!.fill(formerStart)
  await end!.fill('23:59:59')
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(form).toHaveCount(0)
  expect(stage!.notes).toBe('Second set of jaws\n<b>40 mm</b>')
})

test('a sensor samples no faster than it can', async ({ page, platform, signIn }) => {
  const run = runOn(platform, 'Turning line 1')
  const sensor = platform.records.sensors.first(({ itemId, name }) => itemId === run.lineId && name === 'Outfeed')!
  sensor.minSamplingSpeed = 2
  await signIn(people.productionManager, `/prd/manager/lines/${run.lineId}`)
  await page.getByRole('button', { name: 'Informations' }).click()
  await page.getByRole('button', { name: 'Edit: Outfeed' }).click()

  const form = page.getByRole('dialog', { name: 'Edit sampling speed' })
  const speed = form.getByLabel('Sampling speed')
  // The field drops the unit. The 1 that is left lies below the minimum of 2, so Enter keeps the
  // dialog open, while 2 itself is accepted.
  await speed.fill('1 min')
  await expect(speed).toHaveValue('1')
  await expect(form.getByText('Min sampling speed : 2')).toBeVisible()
  await speed.press('Enter')
  await expect(form).toBeVisible()
  await speed.fill('2')
  await speed.press('Enter')
  await expect(form).toHaveCount(0)
  expect(sensor.currentSamplingSpeed).toBe(2)
})

test('the line that a production moves to stays chosen while one looks for others', async ({ page, platform, signIn }) => {
  const run = runOn(platform, 'Turning line 1')
  run.skuId = null
  await signIn(people.admin, `/prd/admin/lines/${run.lineId}`)
  await page.getByRole('button', { name: 'Informations' }).click()
  await page.getByRole('button', { name: 'Move to other line' }).click()

  const form = page.getByRole('dialog', { name: 'Move to other line' })
  await expect(form.getByRole('radio', { name: 'Turning line 1' })).toHaveCount(0)
  await expect(form.getByRole('button', { name: 'Save' })).toBeDisabled()
  await form.getByRole('radio', { name: 'Valve assembly' }).check()
  // The search leaves one radio button, and it isn't the chosen line. Save must therefore send a
  // choice that is no longer in the list.
  await form.getByPlaceholder('Search lines...').fill('coating')
  await form.getByPlaceholder('Search lines...').press('Enter')
  await expect(form.getByRole('radio')).toHaveCount(1)
  await expect(form.getByText('Selected: Valve assembly')).toBeVisible()
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(form).toHaveCount(0)
  // The record's lineId has changed by now, so the lookup gives the new line.
  expect(platform.records.items.get(run.lineId).name).toBe('Valve assembly')
})

test('a line is told which of its sensors count, each for one thing', async ({ page, platform, signIn }) => {
  const { items, sensors } = platform.records
  const line = items.first(({ name }) => name === 'Valve assembly')!
  const [counter] = sensors.where(({ itemId }) => itemId === line.id)
  await signIn(people.admin, `/prd/admin/lines/${line.id}`)
  await page.getByRole('button', { name: 'Edit sensors' }).click()

  const form = page.getByRole('dialog', { name: 'Sensors assignment' })
  await expect(form.getByText(counter!.name)).toBeVisible()
  await form.getByLabel('Scrap pieces').click()
  // The sensor already counts something else here, so it can't be picked for scrap until Clear has
  // released it.
  await expect(page.getByRole('option', { name: counter!.name })).toHaveAttribute('aria-disabled', 'true')
  await page.keyboard.press('Escape')
  await form.getByRole('button', { name: 'Clear' }).click()
  await form.getByLabel('Scrap pieces').click()
  await page.getByRole('option', { name: counter!.name }).click()
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(form).toHaveCount(0)
  // The first purpose has lost its sensor and shows a dash; the second now has it.
  await expect(page.getByRole('region', { name: 'Sensors' }).getByRole('definition')).toHaveText(['-', counter!.name])
})
