import type { Locator } from '@playwright/test'
import { test } from './gallery.ts'
import { expect, people } from './support.ts'

// One worker builds the gallery once for all of them.
test.describe.configure({ mode: 'default' })

const now = new Date('2021-03-10T09:00:00+01:00')

test('periods are picked by mouse and keyboard, within their limits', async ({ page, signIn }) => {
  await page.clock.setFixedTime(now)
  await signIn(people.admin, '/gallery?show=pickers')
  const [day, week, month] = [0, 1, 2].map(place => page.getByLabel('Since').nth(place)) as [Locator, Locator, Locator]

  await day.click()
  await expect(page.getByRole('button', { name: '11 March 2021' })).toHaveCount(0)
  await page.getByRole('button', { name: '9 March 2021' }).click()
  await expect(day).toHaveValue('09 March 2021')
  await expect(page.getByRole('button', { name: '9 March 2021' })).toHaveCount(0)

  // The last week reaches to its Sunday; the week of a day in January may be one of the year before.
  await week.press('Enter')
  await expect(page.getByRole('button', { name: '14 March 2021', pressed: true })).toBeVisible()
  await expect(page.getByRole('button', { name: '15 March 2021' })).toHaveCount(0)
  await page.keyboard.press('PageUp')
  await page.keyboard.press('PageUp')
  await page.getByRole('button', { name: '3 January 2021' }).press('Enter')
  await expect(week).toHaveValue('W53 2020')
  await expect(week).toBeFocused()

  await month.press('Space')
  await expect(page.getByRole('button', { name: 'April 2021' })).toBeDisabled()
  await page.keyboard.press('ArrowUp')
  await page.keyboard.press('Enter')
  await expect(month).toHaveValue('December 2020')
})
