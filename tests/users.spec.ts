import type { Page } from '@playwright/test'
import { act, expect, people, test } from './support.ts'

/** By keyboard, since a toast may still lie over the menu. */
async function signOut(page: Page) {
  await page.getByRole('banner').getByRole('button', { name: 'User' }).press('Enter')
  await page.getByRole('button', { name: 'Logout' }).press('Enter')
}

test('an administrator adds a user with roles and items, and that user signs in', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/users')
  await page.getByRole('button', { name: 'Add', exact: true }).click()

  const editor = page.getByRole('dialog', { name: 'New user' })
  await editor.getByLabel('Name *', { exact: true }).fill('Marta')
  await editor.getByLabel('Surname *').fill('Ghirardi')
  await editor.getByLabel('Email *').fill(people.operator)
  await editor.getByLabel('Language *').click()
  await page.getByRole('option', { name: 'English' }).click()
  await editor.getByLabel('Roles *').click()
  await page.getByRole('option', { name: 'MNT - Maintenance assistant' }).click()
  await page.keyboard.press('Escape')
  await editor.getByLabel('Tags').fill('Night shift')
  await expect(page.getByRole('option', { name: 'NEW Night shift' })).toBeVisible()
  await page.keyboard.press('Enter')
  await page.keyboard.press('Escape')
  await editor.getByLabel('Password *', { exact: true }).fill('Demo2026')
  await editor.getByLabel('Password confirmation *').fill('Demo2025')
  await expect(editor.getByText("Password doesn't match confirmation")).toBeVisible()
  await expect(editor.getByRole('button', { name: 'Save' })).toBeDisabled()
  await editor.getByLabel('Password confirmation *').fill('Demo2026')

  // Somebody else has this address: the form says so and keeps what was typed.
  await editor.getByRole('button', { name: 'Save' }).click()
  await expect(editor.getByText('This e-mail is already in use.')).toBeVisible()
  await editor.getByLabel('Email *').fill('marta.ghirardi@valdorsa.example')
  await editor.getByRole('button', { name: 'Save' }).click()

  const items = page.getByRole('dialog', { name: 'Associate items to user' })
  await items.getByText('Casteldoro depot').click()
  await items.getByRole('button', { name: 'Save' }).click()
  await expect(items).toBeHidden()
  await page.getByPlaceholder('Search user...').fill('ghirardi')
  await page.keyboard.press('Enter')
  await expect(
    page
      .getByRole('article')
      .filter({ hasText: 'Marta Ghirardi' })
      .getByRole('button', { name: /Associated items: [1-9]/ }),
  ).toBeVisible()
  expect(platform.records.categories.where(tag => tag.description === 'Night shift')).toHaveLength(1)

  await signOut(page)
  await signIn('marta.ghirardi@valdorsa.example')
  await expect(page.getByRole('banner')).toContainText('Marta Ghirardi')
  await expect(page.getByRole('banner')).toContainText('Maintenance assistant')
})

test('a user changes the own password and signs in with it', async ({ page, signIn }) => {
  await signIn(people.operator)
  await page.getByRole('banner').getByRole('button', { name: 'User' }).click()
  await page.getByText('Change password').click()

  const dialog = page.getByRole('dialog', { name: 'Change password' })
  await dialog.getByLabel('Old password *').fill('Demo2025')
  await dialog.getByRole('button', { name: 'Generate password' }).click()
  const password = await dialog.getByLabel('Password *', { exact: true }).inputValue()
  await expect(dialog.getByText('Secure', { exact: true })).toBeVisible()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByText('The old password is wrong.')).toBeVisible()
  await dialog.getByLabel('Old password *').fill('Demo2026')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Password changed')).toBeVisible()

  await signOut(page)
  await page.getByLabel('Email', { exact: true }).fill(people.operator)
  await page.getByLabel('Password').fill(password)
  await page.getByRole('button', { name: 'Login' }).click()
  await expect(page.getByRole('banner')).toContainText('Marco Pellizzari')
})

test('a new user of a customer works there as a maintenance operator', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/customers/1031/users')
  platform.next('GET', 'roles', { status: 500 })
  await page.getByRole('button', { name: 'Add', exact: true }).click()
  const editor = page.getByRole('dialog', { name: 'New user' })
  await editor.getByRole('button', { name: 'Reload' }).click()
  await editor.getByLabel('Name *', { exact: true }).fill('Pia')
  await editor.getByLabel('Surname *').fill('Zoni')
  await editor.getByLabel('Email *').fill('pia.zoni@rovo.example')
  await editor.getByLabel('Language *').click()
  await page.getByRole('option', { name: 'Italiano' }).click()
  await editor.getByRole('button', { name: 'Generate password' }).click()
  await editor.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('dialog', { name: 'Associate items to user' })).toBeVisible()
  const saved = platform.requests.findLast(({ method, path }) => method === 'POST' && path.endsWith('/users'))
  expect(saved?.body).toMatchObject({
    username: 'pia.zoni@rovo.example',
    group: { id: '1031' },
    vrkRoles: [{ code: 'USER.MNT.MNT_OPERATOR' }],
  })
})

test('the list of users comes back as it was left, also after a failure', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/users')
  await page.getByRole('button', { name: 'List view' }).click()
  await page.getByRole('button', { name: 'Filter' }).click()
  await page.getByLabel('Tags').click()
  await page.getByRole('option', { name: 'Quality' }).click()
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('1 - 2 of 2')).toBeVisible()
  expect(await page.evaluate(() => sessionStorage.getItem('vorkanta-users-filter'))).toContain('"viewMode":"LIST"')

  platform.next('GET', 'users', { status: 500 })
  await page.reload()
  await page.getByRole('main').getByRole('button', { name: 'Reload' }).last().click()
  await expect(page.getByText('Francesca Novello')).toBeVisible()
  await page.getByRole('button', { name: 'Filter' }).click()
  await expect(page.getByRole('button', { name: 'Remove: Quality' })).toBeVisible()
})

test('an account is closed and unlocked, but never the own one', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/users')
  const choose = async (user: string, action: string) => {
    await page.getByRole('article').filter({ hasText: user }).getByRole('button', { name: 'Actions' }).click()
    await page.getByRole('menuitem', { name: action, exact: true }).click()
    await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  }

  await choose('Daniele Fusaro', 'Unlock')
  await expect(page.getByRole('article').filter({ hasText: 'Daniele Fusaro' })).toContainText('Active')
  await page.getByRole('search').getByRole('button', { name: 'Next page' }).click()
  await expect(page.getByText('16 - 30 of 36')).toBeVisible()
  await choose('Laura Benassi', 'Deactivate')
  await expect(page.getByRole('dialog')).toContainText('You can’t deactivate your own account.')
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).last().click()

  await choose('Marco Pellizzari', 'Deactivate')
  await expect(page.getByRole('article').filter({ hasText: 'Marco Pellizzari' })).toContainText('Disabled')
  // Closing an account brings the same page again, unlocking one doesn't.
  await expect
    .poll(() =>
      platform.requests.flatMap(({ path, query }) => (/\/users$|Account$/.test(path) ? (query.pag ?? path.split('/').at(-1)) : [])),
    )
    .toEqual(['1', 'unlockAccount', '2', 'deactivateAccount', 'deactivateAccount', '2'])
})

test('a super administrator edits a user of a group; users of no group lead to the groups', async ({ page, platform, signIn }) => {
  await signIn(people.superAdmin, '/super/users')
  await expect(page).toHaveURL(/#\/super\/groups$/)
  await page.goto(`${platform.address}/vorkanta-app/#/super/users?groupId=1077`)
  await page.getByRole('article').filter({ hasText: 'Peter Lindqvist' }).getByRole('button', { name: 'Actions' }).click()
  await page.getByText('Edit user').click()
  await page.getByLabel('Surname *').fill('Lindholm')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('heading', { name: 'Peter Lindholm' })).toBeVisible()

  // A role that can't be had says why.
  await page.goto(`${platform.address}/vorkanta-app/#/super/users?groupId=1032`)
  await page.getByRole('button', { name: 'Add', exact: true }).click()
  await page.getByLabel('Roles *').press('ArrowDown')
  await expect(page.getByRole('option', { name: 'Internal maintenance is not active' })).toHaveCSS('opacity', '1')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.type('zz')
})

test('tags typed in haste are taken, and none is made twice', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/users')
  await page.getByRole('article').filter({ hasText: 'Andrea Cestari' }).getByRole('button', { name: 'Actions' }).click()
  await page.getByRole('menuitem', { name: 'Edit user' }).click()
  const editor = page.getByRole('dialog', { name: 'Edit user' })
  await editor.getByLabel('Roles *').press('ArrowDown')
  await page.getByRole('option', { name: 'Administrator' }).waitFor()
  await page.keyboard.press('Escape')

  await editor.getByLabel('Tags').focus()
  await page.keyboard.type('Logi', { delay: 100 })
  await expect(page.getByRole('option')).toHaveText(['NEW Logi', 'Logistics'])
  await page.keyboard.type('stics')
  await page.keyboard.press('Enter')
  await expect(editor.getByRole('button', { name: 'Remove: Logistics' })).toBeVisible()

  // "Save" waits until it is known which of the others there are.
  await page.keyboard.type('Night shift')
  await page.keyboard.press('Tab')
  await expect(editor.getByRole('button', { name: 'Remove: Night shift' })).toBeVisible()
  await editor.getByLabel('Tags').focus()
  platform.next('GET', 'userCategories', { delay: 300 })
  await page.keyboard.type('painting')
  await editor.getByRole('button', { name: 'Save' }).click()
  await expect(editor).toBeHidden()
  const saved = platform.requests.findLast(({ method }) => method === 'PUT')?.body as { categories: object[] }
  expect(saved.categories.slice(-3)).toMatchObject([
    { id: expect.any(Number), description: 'Logistics' },
    { id: null, description: 'Night shift' },
    { id: expect.any(Number), description: 'Painting' },
  ])
})

test('an hourly cost is changed', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/users-cost')
  await page.getByRole('button', { name: 'Edit cost: Amadou Diallo' }).click()
  const dialog = page.getByRole('dialog', { name: 'Edit cost' })
  // Typing replaces the former cost.
  await expect(dialog.getByLabel('Hourly cost *')).toHaveValue(/^[0-9.]+$/)
  await page.keyboard.type('-1')
  await expect(dialog.getByLabel('Hourly cost *')).toHaveValue('-1')
  await expect(dialog.getByText('Invalid number')).toBeVisible()
  await expect(dialog.getByRole('button', { name: 'Save' })).toBeDisabled()
  await dialog.getByLabel('Hourly cost *').fill('1,018.5')
  const asked = platform.requests.length
  // Reads the user as he is stored, and saves him; the list isn't loaded again.
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('article').filter({ hasText: 'Amadou Diallo' })).toContainText('1,018.5 €/h')
  // Only this user is read again, not the list.
  const { vrkId } = platform.records.users.first(({ firstName }) => firstName === 'Amadou')!
  const sent = platform.requests.slice(asked).filter(({ path }) => /\/users\b/.test(path))
  expect(sent.map(({ method, path }) => `${method} ${path.split('/users')[1]}`)).toEqual([`GET /${vrkId}`, `PUT /${vrkId}/price`])
})

test('nobody is saved without a role, where the server offers none', async ({ page, platform, signIn }) => {
  await signIn(people.superAdmin)
  for (let list = 0; list < 3; list++) platform.next('GET', 'roles', { body: { results: [] } })
  await page.goto(`${platform.address}/vorkanta-app/#/super/users/superAdmin`)
  await page.getByRole('button', { name: 'Add', exact: true }).click()
  const dialog = page.getByRole('dialog', { name: 'New user' })
  for (const [label, text] of Object.entries({ 'Name *': 'Ada', 'Surname *': 'Lotti', 'Email *': 'ada@vorkanta.example' }))
    await dialog.getByLabel(label, { exact: true }).fill(text)
  await dialog.getByLabel('Language *').click()
  await page.getByRole('option', { name: 'Italiano' }).click()
  await dialog.getByRole('button', { name: 'Generate password' }).click()
  await expect(dialog.getByText('Secure', { exact: true })).toBeVisible()
  await expect(dialog.getByRole('button', { name: 'Save' })).toBeDisabled()
})

test('a user moves from a hall to one of its lines, and whoever changes his items at the same time is told', async ({
  page,
  platform,
  signIn,
}) => {
  const { items, users } = platform.records
  const andrea = users.first(({ firstName }) => firstName === 'Andrea')!
  const places = () => items.where(({ associations }) => associations.some(({ userId }) => userId === andrea.id)).map(({ name }) => name)
  expect(places()).toEqual(['Machining'])
  await signIn(people.admin, '/users')
  await page.getByPlaceholder('Search user...').fill(andrea.surname)
  await page.keyboard.press('Enter')
  await act(page, `Andrea ${andrea.surname}`, 'Associate item')
  const dialog = page.getByRole('dialog', { name: 'Associate items to user' })
  const row = (name: string) => dialog.getByRole('treeitem', { name: `${name}, ` })
  await row('Machining').getByRole('button', { name: 'Expand' }).click()
  await expect(row('Turning line 1')).toBeChecked()
  await row('Machining').getByText('Machining').click()
  await expect(row('Turning line 1')).not.toBeChecked()
  await row('Turning line 1').getByText('Turning line 1').click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  expect(places()).toEqual(['Turning line 1'])

  await act(page, `Andrea ${andrea.surname}`, 'Associate item')
  await row('Milling line').getByText('Milling line').click()
  const line = items.first(({ name }) => name === 'Turning line 1')!
  const depot = items.first(({ name }) => name === 'Casteldoro depot')!
  depot.associations.push(line.associations.find(({ userId }) => userId === andrea.id)!)
  await dialog.getByRole('button', { name: 'Save' }).click()
  const question = dialog.getByRole('alert')
  await expect(question.locator('b')).toHaveText(['Items'])
  await expect(row('Casteldoro depot')).not.toBeChecked()
  await question.getByRole('button', { name: 'Show their changes' }).click()
  await expect(row('Casteldoro depot')).toBeChecked()
  await expect(row('Milling line')).not.toBeChecked()
  await question.getByRole('button', { name: 'Show my changes' }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  expect(places().toSorted()).toEqual(['Milling line', 'Turning line 1'])
})

test("a user's items are saved though the dialog is closed at once", async ({ page, platform, signIn }) => {
  const { items, users } = platform.records
  const andrea = users.first(({ firstName }) => firstName === 'Andrea')!
  const places = () => items.where(({ associations }) => associations.some(({ userId }) => userId === andrea.id)).map(({ name }) => name)
  await signIn(people.admin, '/users')
  await page.getByPlaceholder('Search user...').fill(andrea.surname)
  await page.keyboard.press('Enter')
  await act(page, `Andrea ${andrea.surname}`, 'Associate item')
  const dialog = page.getByRole('dialog', { name: 'Associate items to user' })
  await dialog.getByRole('treeitem', { name: 'Casteldoro depot, ' }).getByText('Casteldoro depot').click()
  platform.next('GET', `users/${andrea.vrkId}/itemsHierarchy`, { delay: 1000 })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await dialog.getByRole('button', { name: 'Close' }).click()
  await expect(dialog).toHaveCount(0)
  await expect.poll(places).toEqual(['Machining', 'Casteldoro depot'])
})
