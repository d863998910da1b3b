import { expect, people, test } from './support.ts'

test('the home page leads to the pages of a module, also after a lost load', async ({ page, platform, signIn }) => {
  await signIn(people.admin)
  const module = page.getByRole('main').getByRole('button', { name: 'MNT for customers' })
  await module.click()
  await expect(page.getByRole('main').getByRole('link', { name: 'Customers' })).toBeVisible()

  platform.next('GET', '/vorkanta-core/v1/groups/ownGroup', { status: 500 })
  await page.getByRole('button', { name: 'Reload' }).click()
  await page.getByRole('alert').getByRole('button', { name: 'Reload' }).click()

  await expect(module).toHaveAttribute('aria-expanded', 'false')
  await module.click()
  await page.getByRole('main').getByRole('link', { name: 'Customers' }).click()
  await expect(page.getByRole('heading', { name: 'Customers' })).toBeVisible()
})

test('everybody can read the agreement and the licences', async ({ page, platform, signIn }) => {
  await signIn(people.operator, '/informations')
  platform.next('GET', '/q6e-auth-web/v1/groupContracts/latestVersion', {
    body: {
      id: 9,
      text: '<h1 style="color:red">Agreement</h1><img src="x"><a href="https://vorkanta.example/terms">Terms</a><a href="javascript:alert(1)">More</a>',
    },
  })
  await page.getByRole('button', { name: 'Terms of condition' }).click()
  const agreement = page.getByRole('dialog', { name: 'Contract' })
  await expect
    .poll(() => agreement.locator('.safe-markup').innerHTML())
    .toBe('<h1>Agreement</h1><a href="https://vorkanta.example/terms">Terms</a><a>More</a>')
  await agreement.getByRole('button', { name: 'Close' }).click()

  platform.next('GET', '/q6e-auth-web/v1/licenses', { status: 503 })
  await page.getByRole('button', { name: 'Licenses' }).click()
  const licences = page.getByRole('dialog', { name: 'Licenses' })
  await licences.getByRole('button', { name: 'Reload' }).click()
  await expect(licences.getByRole('cell', { name: 'MIT' }).first()).toBeVisible()
})
