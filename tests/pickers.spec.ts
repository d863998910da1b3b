import type { Locator } from '@playwright/test'
import { test } from './gallery.ts'
import { expect, people } from './support.ts'

// One worker builds the gallery once for all of them.
test.describe.configure({ mode: 'default' })

const now = new Date('2021-03-10T09:00:00+01:00')

test('periods are picked by mouse and keyboard, within their limits', async ({ page, signIn }) => {
  await page.clock.install({ time: now })
  await signIn(people.admin, '/gallery?show=pickers')
  const [day, week, month] = [0, 1, 2].map(place => page.getByLabel('Since').nth(place)) as [Locator, Locator, Locator]

  await day.click()
  await expect(page.getByRole('button', { name: '11 March 2021' })).toHaveCount(0)
  await page.getByRole('button', { name: '9 March 2021', exact: true }).click()
  await expect(day).toHaveValue('09 March 2021')
  await expect(page.getByRole('button', { name: '9 March 2021', exact: true })).toHaveCount(0)

  // The last week reaches to its Sunday; the week of a day in January may be one of the year before.
  await week.press('Enter')
  await expect(page.getByRole('button', { name: '14 March 2021', pressed: true })).toBeVisible()
  await expect(page.getByRole('button', { name: '15 March 2021' })).toHaveCount(0)
  await page.keyboard.press('PageUp')
  await page.keyboard.press('PageUp')
  await page.getByRole('button', { name: '3 January 2021', exact: true }).press('Enter')
  await expect(week).toHaveValue('W53 2020')
  await expect(week).toBeFocused()
  // Where December ends, its last week doesn't.
  await week.press('Enter')
  await expect(page.locator('.q-date__calendar-item').filter({ hasText: /^3$/ }).last()).toBeVisible()
  await page.keyboard.press('Escape')

  await month.press('Space')
  await expect(page.getByRole('button', { name: 'April 2021' })).toBeDisabled()
  await expect(page.getByRole('button', { name: 'March 2021' })).toBeFocused()
  await page.keyboard.press('ArrowUp')
  await page.keyboard.press('Enter')
  await expect(month).toHaveValue('December 2020')
})

test('a range keeps its ends in order and out of the future', async ({ page, signIn }) => {
  await page.clock.install({ time: now })
  await signIn(people.admin, '/gallery?show=pickers')

  const archive = page.getByRole('region', { name: 'Archive' })
  await archive.getByLabel('Until').click()
  await expect(page.getByRole('button', { name: '11 March 2021' })).toHaveCount(0)
  await page.getByRole('button', { name: '4 March 2021', exact: true }).click()
  await expect(archive.getByLabel('Since')).toHaveValue('4 March 2021')
  await archive.getByRole('button', { name: 'Remove' }).click()
  await expect(archive.getByLabel('Since')).toHaveValue('')
  await expect(archive.getByLabel('Until')).toHaveValue('')

  const log = page.getByRole('region', { name: 'Log' })
  const [since, until] = [log.getByLabel('Since: Time'), log.getByLabel('Until: Time')]
  await log.getByLabel('Since', { exact: true }).click()
  await page.getByRole('button', { name: '10 March 2021', exact: true }).click()
  await expect(since).toHaveValue('00:00')
  await expect(until).toHaveValue('23:59')
  await expect(log.getByRole('alert')).toHaveCount(0)
  await log.getByRole('button', { name: 'Remove' }).click()

  await since.fill('7')
  await since.press('Tab')
  await expect(since).toHaveValue('07:00')
  await expect(until).toHaveValue('07:00')
  await expect(log.getByLabel('Since', { exact: true })).toHaveValue('10 March 2021')

  await since.fill('7:15')
  await since.press('Tab')
  await expect(until).toHaveValue('07:00')
  await expect(log.getByRole('alert')).toHaveText('Invalid period')
  await until.fill('10')
  await until.press('Tab')
  await expect(log.getByRole('alert')).toHaveText('invalid future days')

  // Without a time the last day counts whole.
  await until.fill('')
  await until.press('Tab')
  await expect(until).toHaveValue('23:59')
  await expect(log.getByRole('alert')).toHaveCount(0)

  // Half a time stays as it was typed; a whole one counts again.
  await until.fill('8:3')
  await until.press('Tab')
  await expect(until).toHaveValue('8:3')
  await expect(log.getByText('Invalid', { exact: true })).toBeVisible()
  await until.fill('8:30')
  await until.press('Tab')
  await expect(until).toHaveValue('08:30')
  await expect(log.getByRole('alert')).toHaveCount(0)

  await until.fill('8:3')
  await log.getByRole('button', { name: 'Remove' }).click()
  await expect(until).toHaveValue('')

  // The hour alone is a time.
  await log.getByRole('button', { name: 'Select' }).first().click()
  await page.locator('.q-time').getByText('7', { exact: true }).click()
  await expect(since).toHaveValue('07:00')
  await page.keyboard.press('Escape')
  await expect(since).toHaveValue('07:00')
  // With the minutes it is whole.
  await log.getByRole('button', { name: 'Select' }).first().click()
  for (const hand of ['9', '30']) await page.locator('.q-time').getByText(hand, { exact: true }).click()
  await expect(page.locator('.q-time')).toHaveCount(0)
  await expect(since).toHaveValue('09:30')
})

test('the strip of a week follows the chosen day and the arrows', async ({ page, signIn }) => {
  await page.clock.install({ time: new Date('2021-01-10T09:00:00+01:00') })
  await signIn(people.admin, '/gallery?show=pickers')

  const strip = page.getByRole('region', { name: 'Week' })
  const sunday = strip.getByRole('button', { name: 'Sunday 10 January' })
  await expect(strip.getByText('W1', { exact: true })).toBeVisible()
  await sunday.click()
  await expect(strip.getByText('W1', { exact: true })).toBeVisible()
  await expect(sunday).toHaveAttribute('aria-pressed', 'true')
  await strip.getByRole('button', { name: 'W53' }).click()
  await expect(strip.getByText('December 2020 - January 2021')).toBeVisible()
  await expect(strip.getByRole('button', { name: 'Sunday 3 January' })).toBeVisible()
})

test('numbers, durations and times say what is wrong and go on', async ({ page, signIn }) => {
  await signIn(people.admin, '/gallery?show=inputs')

  const pieces = page.getByLabel('Pieces')
  const less = page.getByRole('button', { name: '- 1' }).first()
  const fault = page.getByText('MIN: 1 MAX: 5')
  await expect(page.getByRole('button', { name: '+ 1' }).first()).toBeDisabled()
  await less.click()
  await expect(pieces).toHaveValue('4')
  await expect(fault).toHaveCount(1)
  await pieces.fill('9 pcs')
  await expect(pieces).toHaveValue('9')
  await expect(fault).toHaveCount(2)
  await less.click()
  await expect(pieces).toHaveValue('5')
  await expect(fault).toHaveCount(1)

  // What isn't taken leaves the cursor where it is.
  const port = page.getByLabel('Port')
  await port.press('Home')
  await page.keyboard.type('1x2')
  await expect(port).toHaveValue('128883')

  const save = page.getByRole('button', { name: 'Save' })
  await expect(save).toBeEnabled()
  await page.getByLabel('Hours (0-23)').fill('24')
  await expect(save).toBeDisabled()
  await expect(page.getByLabel('Days')).toHaveValue('1')
  await page.getByLabel('Hours (0-23)').fill('')
  await expect(page.getByLabel('Hours (0-23)')).toHaveValue('0')
  await expect(save).toBeEnabled()

  await page.getByLabel('Do not set duration').click()
  await expect(page.getByLabel('Days').nth(1)).toHaveValue('0')

  const start = page.getByLabel('Start business day')
  await start.fill('6:7')
  await start.press('Enter')
  await expect(save).toBeDisabled()
  await start.fill('6:30')
  await start.press('Enter')
  await expect(save).toBeEnabled()
})

test.describe('for who wants little motion', () => {
  test.use({ contextOptions: { reducedMotion: 'reduce' } })

  test('a calendar opens in its days too', async ({ page, signIn }) => {
    await signIn(people.admin, '/gallery?show=pickers')
    await page.getByLabel('Since').nth(2).press('Enter')
    await expect(page.locator('.months').getByRole('button', { pressed: true })).toBeFocused()
  })
})
