import { expect, people, test } from './support.ts'

test('a tab starts afresh when somebody else has signed in beside it', async ({ context, page, platform, signIn }) => {
  await signIn(people.admin)
  const other = await context.newPage()
  await other.goto(`${platform.address}/vorkanta-app/#/users`)
  await expect(other.getByText('Laura Benassi').first()).toBeVisible()

  // Neither a renewed session nor the same user's next one takes his work away.
  await other.getByLabel('Search user...').fill('half a na')
  await page.reload()
  await page.getByRole('button', { name: 'User' }).click()
  await page.getByText('Logout').click()
  await signIn(people.admin)
  await expect(other.getByLabel('Search user...')).toHaveValue('half a na')

  await page.getByRole('button', { name: 'User' }).click()
  await page.getByText('Logout').click()
  await signIn(people.customerAdmin)
  await expect(other.getByText('Anna Rovaris').first()).toBeVisible()
  await expect(other.getByText('Laura Benassi')).toHaveCount(0)
})
