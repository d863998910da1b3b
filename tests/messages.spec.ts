import type { Page } from '@playwright/test'
import { act, expect, people, press, test } from './support.ts'

/** The controls that lie under the message shown; of a dialog, nothing may. */
const covered = (page: Page) =>
  page.evaluate(() => {
    const message = document.querySelector('.toast')!
    const box = message.getBoundingClientRect()
    return [...document.querySelectorAll(document.querySelector('.dialog') ? '.dialog' : 'button, a, input')]
      .filter(control => {
        const { left, right, top, bottom } = control.getBoundingClientRect()
        return right > box.left && left < box.right && bottom > box.top && top < box.bottom && !message.contains(control)
      })
      .map(control => control.outerHTML.slice(0, 100))
  })

for (const viewport of [
  { width: 1400, height: 900 },
  { width: 390, height: 700 },
]) {
  test(`a message covers no control, and goes when it is no longer true: ${viewport.width} pixels`, async ({ page, platform, signIn }) => {
    const message = page.getByRole('status').locator('.toast')
    const settled = async (text: string) => {
      await expect(message).toContainText(text)
      await expect(message).toHaveCSS('opacity', '1')
    }
    await page.setViewportSize(viewport)
    await page.goto(`${platform.address}/vorkanta-app/#/login`)
    await page.getByLabel('Email', { exact: true }).fill(people.admin)
    await page.getByLabel('Password').fill('Demo2025')
    await page.getByRole('button', { name: 'Login' }).click()
    await settled('password')
    expect(await covered(page)).toEqual([])

    await signIn(people.admin, '/users')
    await expect(page.getByText('1 - 15 of 36')).toBeVisible()
    await expect(message).toHaveCount(0)
    platform.next('GET', 'users', {
      status: 409,
      body: {
        code: 7,
        message:
          'The list of users is being <b>moved</b> to another place, which takes a few minutes; ask again later. Whoever is in a hurry can ask the people of the office, who have it on paper.',
      },
    })
    await page.getByRole('search').getByRole('button', { name: 'Next page' }).click()
    await settled('moved')
    expect(await covered(page)).toEqual([])
    // However long it is, it can be read from its beginning.
    const [frame, text] = await Promise.all([message.boundingBox(), message.locator('div').first().boundingBox()])
    expect(text!.y).toBeGreaterThanOrEqual(frame!.y)
    if (viewport.width > 600) expect(await message.evaluate(box => box.scrollHeight - box.clientHeight)).toBe(0)

    await page.getByRole('button', { name: 'Add', exact: true }).click()
    const dialog = page.getByRole('dialog', { name: 'New user' })
    await dialog.locator('input[type=file]').setInputFiles({ name: 'large.png', mimeType: 'image/png', buffer: Buffer.alloc(10_485_761) })
    await settled('too large')
    expect(await covered(page)).toEqual([])
  })
}

test('what was refused after its dialog was closed stays told while the list loads again', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/customers')
  await act(page, 'Caseificio Pian di Rovo', 'Deactivate')
  platform.next('PUT', 'groups/1031/deactivation', { delay: 1000, status: 409, body: { code: 5, message: 'Its orders are open' } })
  await press(page, 'Confirm')
  await press(page, 'Close')
  const message = page.locator('.toast')
  await expect(message).toContainText('Its orders are open')
  const loaded = page.waitForResponse(/ownCustomers\?/)
  await press(page, 'Reload')
  await loaded
  await expect(page.getByRole('button', { name: 'Reload', exact: true })).toBeEnabled()
  await expect(message).toContainText('Its orders are open')
})
