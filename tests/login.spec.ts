import type { Page } from '@playwright/test'
import { readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { expect, people, test } from './support.ts'

const dist = process.env.DIST ?? 'dist'

async function fill(page: Page, email: string, password = 'Demo2026') {
  await page.getByLabel('Email', { exact: true }).fill(email)
  await page.getByLabel('Password').fill(password)
}
const login = (page: Page) => page.getByRole('button', { name: 'Login' })

test('the login screen is light, and comes from one host', async ({ page, platform }) => {
  const asked: string[] = []
  page.on('request', request => !request.url().startsWith('data:') && asked.push(request.url()))
  await page.goto(`${platform.address}/vorkanta-app/`)
  await expect(login(page)).toBeVisible()
  await page.waitForLoadState('networkidle')

  const files = asked.map(url => new URL(url).pathname.replace(/^\/vorkanta-app\//, '') || 'index.html')
  const weigh = (file: string) => {
    const path = join(dist, file)
    // The settings are the installation's own, and a font is compressed as it is.
    if (file === 'settings.json') return readFileSync(join(dist, 'settings.example.json')).length
    return statSync(/\.woff2$/.test(file) ? path : `${path}.gz`).size
  }
  const weight = files.reduce((sum, file) => sum + weigh(file), 0)
  expect(asked.filter(url => !url.startsWith(platform.address))).toEqual([])
  expect(files.length).toBeLessThanOrEqual(10)
  expect(weight, files.join(', ')).toBeLessThanOrEqual(200_000)
})

test('a refused login says why, and keeps what was typed', async ({ page, platform }) => {
  await page.goto(`${platform.address}/vorkanta-app/`)
  await fill(page, 'laura.benassi', 'wrong')
  await expect(page.getByRole('alert')).toHaveText('Invalid email')
  await expect(login(page)).toBeDisabled()

  // Within a plant an address may do without a dot.
  await fill(page, 'admin@plant', 'wrong')
  await expect(login(page)).toBeEnabled()
  await expect(page.getByRole('alert')).toHaveCount(0)

  await fill(page, people.admin, 'wrong')
  await login(page).click()
  await expect(page.getByRole('status')).toContainText(/password/i)
  await expect(page.getByLabel('Email', { exact: true })).toHaveValue(people.admin)
  await expect(login(page)).toBeEnabled()

  await page.route('**/v1/login', route => route.abort())
  await login(page).click()
  await expect(page.getByRole('status')).toContainText('An error has occurred')
})

test.describe("markup in a server's message", () => {
  test.use({ provokes: /inline event handler/ })

  test('can format it, and nothing else', async ({ page, platform }) => {
    await page.goto(`${platform.address}/vorkanta-app/`)
    await fill(page, people.admin)
    const toast = page.locator('.toast').last()

    for (const [message, drawn] of [
      ['<b onclick="alert(1)" style="position:fixed">Ann</b><br>is locked', '<b>Ann</b><br>is locked'],
      ['<img src=x onerror="document.title=1">Ben<iframe src="//x"></iframe>', 'Ben'],
      ['<script>document.title=1</script><a href="javascript:alert(1)">Carl</a>', 'Carl'],
    ] as const) {
      platform.next('POST', '/q6e-auth-web/v1/login', { status: 409, body: { message } })
      await login(page).click()
      await expect(toast).toContainText(/Ann|Ben|Carl/)
      await expect.poll(() => toast.locator('.safe-markup').innerHTML()).toBe(drawn)
    }
    await expect(page).toHaveTitle('Vorkanta Demo')
  })
})

async function signOut(page: Page) {
  await page.getByRole('banner').getByRole('button', { name: 'User' }).click()
  await page.getByText('Logout').click()
}

test('the e-mail is remembered until the user wants it forgotten', async ({ page, platform, signIn }) => {
  await page.goto(`${platform.address}/vorkanta-app/`)
  await page.getByRole('checkbox', { name: 'Remember email' }).click()
  await signIn(people.admin)
  await signOut(page)
  await expect(page.getByLabel('Email', { exact: true })).toHaveValue(people.admin)
  await expect(page.getByRole('checkbox', { name: 'Remember email' })).toBeChecked()

  await page.getByRole('checkbox', { name: 'Remember email' }).click()
  await signIn(people.admin)
  await signOut(page)
  await expect(page.getByLabel('Email', { exact: true })).toHaveValue('')
})

test('the branded edition stays with whoever belongs to it', async ({ page, platform, signIn }) => {
  await page.goto(`${platform.address}/vorkanta-app/#/login`)
  await expect(page.getByRole('heading', { name: 'Enter your credentials' })).toBeVisible()
  await page.goto(`${platform.address}/vorkanta-app/#/dalvorne/login`)
  await expect(page.getByRole('heading', { name: 'SMART FACTORY 4.0' })).toBeVisible()

  await fill(page, people.dalvorneAdmin)
  await login(page).click()
  await expect(page.getByRole('main').getByText('Continuous Production')).toBeVisible()
  await signOut(page)
  await expect(page.getByLabel('Email', { exact: true })).toBeVisible()
  await page.goto(`${platform.address}/vorkanta-app/#/login`)
  await expect(page.getByRole('heading', { name: 'SMART FACTORY 4.0' })).toBeVisible()

  await signIn(people.admin)
  await expect(page.getByText('Welcome to')).toBeVisible()
})

test.describe("in a phone's browser", () => {
  test.use({
    userAgent: 'Mozilla/5.0 (Linux; Android 16; Pixel 9) AppleWebKit/537.36 Chrome/140.0 Mobile Safari/537.36',
    viewport: { width: 390, height: 844 },
  })

  test('the login screen leads to the store', async ({ page, platform }) => {
    await page.goto(`${platform.address}/vorkanta-app/`)
    await expect(page.getByRole('link', { name: 'Google Play' })).toHaveAttribute('href', /android$/)
    await expect(login(page)).toHaveCount(0)
  })
})

test('a browser that keeps nothing can still be worked with', async ({ page, signIn }) => {
  await page.addInitScript(() => {
    for (const name of ['localStorage', 'sessionStorage']) {
      Object.defineProperty(window, name, {
        configurable: true,
        get: () => {
          throw new DOMException('Denied', 'SecurityError')
        },
      })
    }
  })
  await signIn(people.admin)
  await expect(page.getByText('Active modules')).toBeVisible()
})

test.describe('damaged settings and storage', () => {
  test.use({ provokes: /settings\.json/ })

  test('never leave a blank page', async ({ page, platform }) => {
    const address = `${platform.address}/vorkanta-app/`
    await page.route('**/settings.json', route => route.fulfill({ json: { serverPath: 7 } }))
    await page.goto(address)
    await expect(page.getByRole('alert')).toContainText('serverPath')
    await page.unroute('**/settings.json')

    await page.evaluate(() => {
      localStorage.setItem('vorkanta-logged-user', '{"accessToken":')
      localStorage.setItem('vorkanta-dalvorne-session', 'maybe')
    })
    await page.getByRole('button', { name: 'Reload' }).click()
    await expect(login(page)).toBeVisible()
  })
})
