import { expect, people, test } from './support.ts'

test('an administrator signs in and stands in the main shell', async ({ page, signIn }) => {
  await signIn(people.admin)
  await expect(page.getByRole('heading', { name: 'Home' })).toBeVisible()
  await page.getByRole('button', { name: 'Main navigation' }).click()
  await page.getByRole('link', { name: 'Users', exact: true }).click()
  await expect(page.getByText('1 - 15 of 36')).toBeVisible()
})
