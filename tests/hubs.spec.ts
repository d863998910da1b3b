import { act, expect, people, test } from './support.ts'

test('an administrator binds a sensor to a machine, no faster than it can', async ({ page, platform, signIn }) => {
  const spare = platform.records.sensors.first(({ name }) => name === 'Spare')!
  spare.minSamplingSpeed = 5
  await signIn(people.admin, '/sensorHubs')
  await page.getByRole('link', { name: 'Open details: HB-2204-0118' }).click()
  const box = page.getByRole('region', { name: 'Sensors' })
  await box.getByRole('button', { name: 'Sensors management' }).click()

  const dialog = page.getByRole('dialog', { name: 'Sensors management' })
  const sensor = dialog.getByRole('group', { name: 'Spare' })
  const speed = sensor.getByLabel('Sampling speed')
  await expect(speed).toBeDisabled()
  await sensor.getByLabel('Item').fill('Oven')
  await expect(page.getByRole('option')).toHaveText(['Oven'])
  // Past the last one the arrow key marks the first again.
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(speed).toHaveValue('5')
  await speed.fill('4')
  await expect(sensor).toContainText('Min sampling speed : 5')
  await expect(dialog.getByRole('button', { name: 'Save' })).toBeDisabled()
  await speed.fill('6')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  await expect(box.getByRole('listitem').filter({ hasText: 'Spare' })).toContainText(/Oven.*6 Min/)
  expect(spare.currentSamplingSpeed).toBe(6)
})

test('the staff adds a sensor to a hub, and reads its log as it grows', async ({ page, platform, signIn }) => {
  await signIn(people.superAdmin, `/super/sensorHubs/${platform.records.hubs.first(({ serial }) => serial === 'HB-2204-0117')!.id}`)
  await act(page, 'HB-2204-0117', 'Edit hub')
  const dialog = page.getByRole('dialog', { name: 'Edit hub' })
  await dialog.getByRole('button', { name: 'Add sensor' }).click()
  await expect(dialog.getByLabel('Name *').last()).toBeFocused()
  // What is missing may be folded away.
  await dialog.getByRole('button', { name: 'Infeed', exact: true }).click()
  await dialog.getByRole('button', { name: 'Save' }).click({ force: true })
  await expect(dialog.getByLabel('Name *').last()).toBeFocused()
  await page.keyboard.type('Ejector')
  await dialog.getByLabel('Sensor type *').last().click()
  await page.getByRole('option', { name: 'Photocell' }).click()
  await dialog.getByLabel('Min sampling speed *').last().fill('2')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('region', { name: 'Sensors' })).toContainText('Ejector')

  const log = page.getByRole('region', { name: 'Log' })
  await expect(log).toContainText('1 - 20 of 288')
  platform.pass(5000)
  await log.getByRole('button', { name: 'Reload' }).click()
  await expect(log).toContainText('1 - 20 of 289')

  await log.getByRole('button', { name: 'Filter' }).click()
  await page.getByRole('dialog', { name: 'Filter' }).getByLabel('Level').click()
  await page.getByRole('option', { name: 'ERROR' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(log.getByRole('row').filter({ hasText: 'TRACE' })).toHaveCount(0)
  await expect(log.getByRole('row').filter({ hasText: 'ERROR' }).first()).toBeVisible()

  platform.next('PUT', 'log', { status: 500 })
  const level = page.getByRole('radio', { name: 'WARN' })
  await level.click()
  await expect(page.getByRole('radio', { name: 'TRACE' })).toBeChecked()
  await level.click()
  await expect(level).toBeChecked()
  await page.getByRole('button', { name: 'Deactivate' }).click()
  await expect(page.getByRole('button', { name: 'Activate' })).toBeVisible()
})
