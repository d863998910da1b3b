import { expect, people, test } from './support.ts'

/** What each role finds in its side bar, menus folded open. */
const menus: [who: keyof typeof people, home: string, entries: string[], missing: string[]][] = [
  ['admin', 'Home', ['Users', 'Users cost', 'Contacts'], ['Groups']],
  ['italianAdmin', 'Home', ['Utenti', 'Contatti'], ['Gruppi']],
  ['warehouseManager', 'Home', ['Contacts'], ['Users']],
  ['superAdmin', 'Home', ['Super administrators', 'Sales agents', 'Groups'], ['Users', 'Contacts']],
  ['salesAgent', 'Home', ['Groups'], ['Super administrators']],
]

for (const [who, home, entries, missing] of menus) {
  test(`the side bar of the ${who}`, async ({ page, signIn }) => {
    await signIn(people[who])
    await expect(page.getByRole('heading', { level: 1, name: home })).toBeVisible()
    const bar = page.getByRole('complementary').or(page.locator('.side-bar')).first()
    await bar.getByRole('button', { name: /Main navigation|Menu principale/i }).click()
    for (const name of entries) await expect(bar.getByRole('link', { name, exact: true })).toBeVisible()
    for (const name of missing) await expect(bar.getByRole('link', { name, exact: true })).toHaveCount(0)
  })
}

test('an address leads where its user may be', async ({ page, platform, signIn }) => {
  const program = `${platform.address}/vorkanta-app/#`
  await page.goto(`${program}/users`)
  await expect(page).toHaveURL(/#\/login$/)

  await signIn(people.operator)
  for (const address of ['/users', '/nowhere', '/super/home', '/login', '/customers//users']) {
    await page.goto(program + address)
    await expect(page, address).toHaveURL(/#\/home$/)
  }
  await page.evaluate(() => localStorage.clear())
  await signIn(people.salesAgent)
  for (const address of ['/home', '/super/users', '/users']) {
    await page.goto(program + address)
    await expect(page, address).toHaveURL(/#\/super\/home$/)
  }
})

test('an address without its record leads to the list', async ({ page, platform, signIn }) => {
  await signIn(people.productionManager)
  for (const address of ['orders//subproduction/7', 'orders/subproduction/7', 'orders/']) {
    await page.goto(`${platform.address}/vorkanta-app/#/prc/manager/${address}`)
    await expect(page, address).toHaveURL(/#\/prc\/manager\/orders$/)
    await page.goto(`${platform.address}/vorkanta-app/#/home`)
  }
})

test('going back closes a dialog instead of leaving its page', async ({ page, signIn }) => {
  await signIn(people.admin, '/informations')
  await page.getByRole('button', { name: 'Licenses' }).click()
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog')).toBeVisible()

  await page.goBack()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page).toHaveURL(/#\/informations$/)
})

test('going back leads where one came from', async ({ page, platform, signIn }) => {
  await signIn(people.warehouseManager, '/informations')
  const title = page.getByRole('heading', { level: 1 })
  await expect(title).toHaveText('Informations')
  await page.goto(`${platform.address}/vorkanta-app/#/contacts`)
  await page.getByRole('link', { name: 'Acciai Montorfano', exact: true }).click()
  await expect(title).toHaveText('Contact details')
  await page.goBack()
  await expect(title).toHaveText('Contacts')
  await page.goBack()
  await expect(title).toHaveText('Informations')
  await page.goForward()
  await page.goForward()
  await expect(title).toHaveText('Contact details')

  // Closed to him, and so as if it had never been there.
  await page.goto(`${platform.address}/vorkanta-app/#/users`)
  await expect(title).toHaveText('Home')
  await page.goBack()
  await expect(title).toHaveText('Contact details')
})

test('the chosen language is there again at the next login', async ({ page, platform, signIn }) => {
  await signIn(people.admin)
  await page.getByRole('button', { name: 'User' }).click()
  await page.getByRole('button', { name: 'Italiano' }).click()
  await expect(page.getByText('Moduli attivi')).toBeVisible()
  await expect.poll(() => platform.requests.some(({ method, path }) => method === 'PUT' && path.endsWith('/users/ownProfile'))).toBe(true)
  await page.reload()
  await expect(page.getByText('Moduli attivi')).toBeVisible()
})

test('the bell lists the notices, and those that arrive meanwhile', async ({ page, platform, signIn }) => {
  const { vrkId } = platform.records.users.where(user => user.email === people.operator)[0]!
  const notice = (code: string) => platform.publish(vrkId, { code: `VORKANTA.${code}` })
  notice('PRODUCTION.INSTANCE_START')
  notice('PRODUCTION.INSTANCE_END')

  await signIn(people.operator)
  await page.getByRole('button', { name: 'Notifications: 2' }).click()
  const list = page.getByRole('dialog', { name: 'Notifications' })
  await expect(list.getByText('PRO', { exact: true })).toHaveCount(2)
  await expect(page.getByRole('button', { name: 'Notifications', exact: true })).toBeVisible()

  await expect(async () => {
    notice('REACT.TEL_TRIGGER_ACTIVATION')
    await expect(list.getByText('RCT').first()).toBeVisible({ timeout: 500 })
  }).toPass()

  // Who has opened the list needn't be told of it.
  await page.keyboard.press('Escape')
  notice('PRODUCTION.INSTANCE_START')
  await expect(page.locator('.toast').last()).toBeVisible()
  await page.getByRole('button', { name: /^Notifications/ }).click()
  await expect(list).toBeVisible()
  await expect(page.locator('.toast')).toHaveCount(0, { timeout: 1500 })
})

test('a lost profile or group leaves a way on', async ({ page, platform, signIn }) => {
  platform.next('GET', '/vorkanta-core/v1/users/ownProfile', { status: 500 })
  await page.goto(`${platform.address}/vorkanta-app/`)
  await page.getByLabel('Email', { exact: true }).fill(people.admin)
  await page.getByLabel('Password').fill('Demo2026')
  await page.getByRole('button', { name: 'Login' }).click()
  await expect(page.getByRole('alert')).toContainText('Your profile could not be loaded')
  await page.getByRole('alert').getByRole('button', { name: 'Logout' }).click()
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible()

  platform.next('GET', '/vorkanta-core/v1/groups/ownGroup', { status: 500 })
  await signIn(people.admin)
  await expect(page.getByText('The menu could not be loaded')).toBeVisible()
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByRole('button', { name: 'Main navigation' })).toBeVisible()
})

test('a session that the server has ended leads to the login page', async ({ page, platform, signIn }) => {
  await signIn(people.admin)
  platform.next('GET', '/vorkanta-core/v1/users', { status: 401, body: { code: 11 } })
  await page.goto(`${platform.address}/vorkanta-app/#/users`)
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible()
  expect(await page.evaluate(() => Object.keys(sessionStorage))).toEqual([])
})

test('a sign-out in another tab ends this one too', async ({ page, platform, signIn }) => {
  await signIn(people.admin)
  await page.evaluate(() => {
    localStorage.clear()
    document.title = 'Laura'
  })
  await page.goto(`${platform.address}/vorkanta-app/#/users`)
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible()
  await expect(page).toHaveTitle('Vorkanta Demo')
})

test.describe("code that can't be loaded", () => {
  test.use({ provokes: /Unable to preload CSS|dynamically imported module/ })

  test('leaves a way on, and comes with its styles later', async ({ context, page, platform, signIn }) => {
    await page.route('**/assets/contacts-*', route => route.abort())
    await signIn(people.admin)
    await page.getByRole('button', { name: 'Main navigation' }).click()
    const contacts = page.getByRole('link', { name: 'Contacts' })
    const message = page.locator('.toast')
    await contacts.click()
    await expect(message).toContainText('A part of the program could not be loaded')
    await expect(page.getByText('Active modules')).toBeVisible()
    await context.setOffline(true)
    await contacts.click()
    await expect(message).toContainText('There is no internet connection to load this part')

    await context.setOffline(false)
    await page.unrouteAll()
    await contacts.click()
    await expect(page.getByRole('main').getByRole('list').first()).toHaveCSS('container-type', 'inline-size')

    await page.route('**/assets/frame-*', route => route.abort())
    await page.goto(`${platform.address}/vorkanta-app/#/home`)
    await page.reload()
    await expect(page.getByRole('alert')).toContainText('An error has occurred')
    await page.unrouteAll()
    await page.getByRole('button', { name: 'Reload' }).click()
    await expect(page.getByText('Active modules')).toBeVisible()
  })
})

test('an outage is told, and its end offers a reload, wherever the page is scrolled to', async ({ page, context, signIn }) => {
  await signIn(people.admin, '/users')
  await page.getByRole('article').last().scrollIntoViewIfNeeded()
  await context.setOffline(true)
  await expect(page.getByRole('alert').filter({ hasText: 'No internet connection' })).toBeInViewport()
  await context.setOffline(false)
  await expect(page.getByText('Internet connection is restored')).toBeInViewport()
})

test('a menu stays folded open until its user signs out', async ({ page, signIn }) => {
  const menu = page.getByRole('button', { name: 'Main navigation' })
  await signIn(people.admin)
  await expect(menu).toHaveAttribute('aria-expanded', 'false')
  await menu.click()
  await page.reload()
  await expect(menu).toHaveAttribute('aria-expanded', 'true')

  await page.getByRole('button', { name: 'User' }).click()
  await page.getByText('Logout').click()
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible()
  expect(await page.evaluate(() => Object.keys(sessionStorage))).toEqual([])
  await signIn(people.admin)
  await expect(menu).toHaveAttribute('aria-expanded', 'false')
})

test('whoever comes by keyboard goes on in the page, which says its name', async ({ page, signIn }) => {
  await signIn(people.admin)
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('main', { name: 'Home' })).toBeFocused()

  await page.getByRole('button', { name: 'Main navigation' }).press('Enter')
  const contacts = page.getByRole('link', { name: 'Contacts', exact: true })
  await contacts.press('Enter')
  await expect(page.getByRole('main', { name: 'Contacts' })).toBeFocused()
  await expect(page).toHaveTitle('Contacts - Vorkanta Demo')
  await expect(contacts).toHaveAttribute('aria-current', 'page')

  // The menu that led on gives the focus back to its button, which is still there.
  await page.getByRole('button', { name: 'User' }).press('Enter')
  await page.getByRole('link', { name: 'Settings' }).press('Enter')
  await expect(page.getByRole('main', { name: 'Settings' })).toBeFocused()
})

test('without a camera the scanner says so, and goes', async ({ page, signIn }) => {
  await signIn(people.operator)
  await page.getByRole('button', { name: 'QR-Code Scanner' }).click()
  await expect(page.getByText('The app is not autorized to open the camera')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('the side bar shrinks to its icons, and grows with the window', async ({ page, signIn }) => {
  await signIn(people.admin)
  await page.setViewportSize({ width: 800, height: 900 })
  const scanner = page.locator('.side-bar').getByText('QR-Code Scanner')
  await page.getByRole('button', { name: 'Menu', exact: true }).click()
  await expect(scanner).toBeHidden()
  await page.getByRole('button', { name: 'QR-Code Scanner' }).hover()
  await expect(page.getByRole('tooltip')).toHaveText('QR-Code Scanner')

  await page.setViewportSize({ width: 1400, height: 900 })
  await expect(scanner).toBeVisible()
})

test.describe('on a narrow screen', () => {
  test.use({ viewport: { width: 390, height: 844 } })

  test('the side bar lies over the page, and leaves with a choice', async ({ page, signIn }) => {
    await signIn(people.admin)
    await page.getByRole('button', { name: 'Menu', exact: true }).click()
    await page.getByRole('button', { name: 'Main navigation' }).click()
    await page.getByRole('link', { name: 'Users', exact: true }).click()
    await expect(page.getByRole('heading', { level: 1, name: 'Users' })).toBeVisible()
    await expect(page.getByRole('link', { name: 'Users', exact: true })).not.toBeInViewport()
    expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(390)
  })

  test('side bar and page follow the width, also when a phone is turned while a dialog is open', async ({ page, signIn }) => {
    await signIn(people.admin, '/contacts')
    const bar = page.locator('.side-bar')
    for (const [width, height, left] of [
      [844, 390, 0],
      [390, 844, -250],
    ] as const) {
      await page.getByRole('button', { name: 'Add' }).click()
      await page.setViewportSize({ width, height })
      await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
      await expect.poll(async () => (await bar.boundingBox())?.x).toBe(left)
      await expect.poll(async () => (await page.getByRole('main').boundingBox())?.width).toBe(left ? width : width - 250)
    }
  })
})

test('augmented reality says why it has no picture, and closes', async ({ page, signIn }) => {
  await signIn(people.admin)
  await page.getByRole('button', { name: 'Augmented reality' }).click()
  await expect(page.frameLocator('iframe').getByRole('alert')).toContainText('error has occured during camera opening')
  await page.getByRole('button', { name: 'Close' }).click()
  await expect(page.locator('iframe')).toHaveCount(0)
})

for (const [browser, userAgent, isTold] of [
  ['Chrome', undefined, 1],
  // It holds no calls.
  ['Safari', 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.4 Safari/605.1.15', 0],
] as const) {
  test.describe(browser, () => {
    test.use({ userAgent })

    test('who waits for the connection of calls is told above the page, which still fits the window', async ({ page, signIn }) => {
      await page.routeWebSocket(/socket\.io/, () => {})
      await signIn(people.operator, '/nowhere')
      await page.clock.install()
      await page.reload()
      await expect(page.getByRole('banner')).toBeVisible()
      await page.clock.runFor(5000)
      await expect(page.locator('.shell-panels').getByText('Connection in progress')).toHaveCount(isTold)
      expect(await page.evaluate(() => document.documentElement.scrollHeight - innerHeight)).toBe(0)
    })
  })
}

test('links that lead out of the program share a window', async ({ context, page, signIn }) => {
  await signIn(people.operator, '/informations')
  const privacy = page.getByRole('button', { name: 'Privacy' })
  const [site] = await Promise.all([context.waitForEvent('page'), privacy.click()])
  await site.waitForLoadState()
  await Promise.all([site.waitForEvent('load'), privacy.click()])
  expect(context.pages()).toHaveLength(2)
})
