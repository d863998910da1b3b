import { devices, type Locator } from '@playwright/test'
import { becomePhone } from './fakePhone.ts'
import { expect, people, press, test } from './support.ts'

test.use(devices['Pixel 7'])

const upright = { screen: { width: 390, height: 844 }, bars: { top: 24, bottom: 48 } }
const turned = { screen: { width: 960, height: 768 }, bars: { top: 24, right: 48 } }

for (const [name, { screen, bars }] of Object.entries({ upright, turned })) {
  test(`the system's bars cover nothing on a phone that is held ${name}`, async ({ page, platform, signIn }) => {
    const phone = await becomePhone(page)
    const { id } = platform.records.requests.first(({ title }) => title === 'Spindle runs hot')!
    await signIn(people.maintenanceAssistant, `/mnt/maintenance-assistant/requests/${id}`)
    const free = await phone.turnOn(screen, bars)
    const expectFree = async (control: Locator) => {
      const { x, y, width, height } = (await control.boundingBox())!
      expect.soft(y, `top of ${control.toString()}`).toBeGreaterThanOrEqual(free.top)
      expect.soft(y + height, `foot of ${control.toString()}`).toBeLessThanOrEqual(free.top + free.height)
      expect.soft(x + width, `right of ${control.toString()}`).toBeLessThanOrEqual(free.left + free.width)
    }

    await press(page, 'Chat')
    await expectFree(page.getByRole('textbox', { name: 'Type Message' }))
    const bar = page.getByRole('banner')
    await expectFree(bar.getByRole('button').last())
    expect.soft((await bar.boundingBox())!.height).toBe(57 + free.top)

    await page.goto(`${platform.address}/vorkanta-app/#/mnt/maintenance-assistant/planning`)
    const add = page.getByRole('button', { name: 'New activity' })
    await expectFree(add)
    await add.click()
    await expectFree(page.getByRole('button', { name: 'Save' }))
  })
}

test('on a phone on its side, a field and its button have room beside the keyboard', async ({ page, signIn }) => {
  await becomePhone(page)
  await page.setViewportSize({ width: 844, height: 366 })
  await signIn(people.maintenanceAssistant, '/mnt/maintenance-assistant/planning')
  await press(page, 'New activity')
  // What the keyboard leaves.
  await page.setViewportSize({ width: 844, height: 170 })
  for (const label of ['Title', 'Description']) {
    await page.getByLabel(label).focus()
    await expect(page.getByLabel(label)).toBeInViewport({ ratio: 0.5 })
    await expect(page.getByRole('button', { name: 'Save' })).toBeInViewport({ ratio: 1 })
  }
})

test('the back key closes a calendar, a clock and a filter, and nothing beneath', async ({ page, signIn }) => {
  const phone = await becomePhone(page)
  const dialogs = page.getByRole('dialog')
  const expectBack = async (left: number) => {
    await expect(dialogs).toHaveCount(left + 1)
    await phone.pressBack()
    await expect(dialogs).toHaveCount(left)
  }
  await signIn(people.admin, '/mnt/admin/requests')
  await press(page, 'Filter')
  await dialogs.getByLabel('Since').click()
  await expectBack(1)
  await expectBack(0)
  await expect(page).toHaveURL(/requests$/)

  await page.goto(page.url().replace('requests', 'planning'))
  await press(page, 'New activity')
  await dialogs.getByLabel('Title').fill('Check the belt')
  await dialogs.getByLabel('Since *').click()
  await expectBack(1)
  await dialogs.getByRole('button', { name: 'Select' }).first().click()
  await expectBack(1)
  await expect(dialogs.getByLabel('Title')).toHaveValue('Check the belt')
})

test('the back key closes what lies on top, then goes back, and leaves the app from its first page', async ({ page, signIn }) => {
  const phone = await becomePhone(page)
  await signIn(people.admin, '/home')
  await page.goto(page.url().replace('/home', '/users'))
  await expect(page.getByRole('button', { name: 'Add' })).toBeVisible()
  await press(page, 'Menu')
  const sideBar = page.getByRole('navigation', { name: 'Main navigation' })
  await expect(sideBar).toBeInViewport()
  await phone.pressBack()
  await expect(sideBar).not.toBeInViewport()

  await press(page, 'Add')
  const editor = page.getByRole('dialog', { name: 'New user' })
  await editor.getByLabel('Language').click()
  await expect(page.getByRole('listbox')).toBeVisible()

  await phone.pressBack()
  await expect(page.getByRole('listbox')).toHaveCount(0)
  await expect(editor).toBeVisible()
  await phone.pressBack()
  await expect(editor).toHaveCount(0)
  await expect(page).toHaveURL(/users$/)

  await phone.pressBack()
  await expect(page).toHaveURL(/home$/)
  expect(await phone.calls()).not.toContain('minimizeApp')
  await phone.pressBack(false)
  expect(await phone.calls()).toContain('minimizeApp')
})
