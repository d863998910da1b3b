/*
 * Tests that a hasty second press does no harm, and that a deliberate one isn't lost. The helper
 * sends both presses to one fixed spot with timestamps of its own, so the second lands on whatever
 * has taken the control's place. The tests then check that only the first press had an effect: on
 * a list, a save, a filter and a menu. The last test holds a press across the end of a button's
 * spinner instead.
 */
import type { Locator, Page } from '@playwright/test'
import { act, expect, people, test } from './support.ts'

/** Presses the place of a control twice within a tenth of a second, by the times that the page is told: a busy machine is late. */
async function pressTwice(page: Page, control: Locator, isTouch: boolean) {
  await control.scrollIntoViewIfNeeded()
  // Measured once, after scrolling: the second press must not follow a control that has moved or
  // gone.
  const box = (await control.boundingBox())!
  const place = { x: box.x + box.width / 2, y: box.y + box.height / 2 }
  // The DevTools protocol, which only Chromium speaks, lets the test set the time of each event.
  const browser = await page.context().newCDPSession(page)
  const start = Date.now() / 1000
  for (const clickCount of [1, 2]) {
    // The protocol counts in seconds: the presses are stamped 0.1 and 0.2 after the start, however
    // late they are sent.
    const timestamp = start + clickCount / 10
    if (isTouch) {
      await browser.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [place], timestamp })
      await browser.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
    } else {
      await browser.send('Input.dispatchMouseEvent', { type: 'mousePressed', button: 'left', clickCount, ...place, timestamp })
      await browser.send('Input.dispatchMouseEvent', { type: 'mouseReleased', button: 'left', clickCount, ...place, timestamp })
    }
    await page.waitForTimeout(100)
  }
}

for (const device of ['mouse', 'touch']) {
  test.describe(`pressed twice by ${device}`, () => {
    const isTouch = device === 'touch'
    test.use(isTouch ? { viewport: { width: 390, height: 800 }, hasTouch: true } : {})

    test('a bin removes one entry, and "Save" answers no question that nobody has read', async ({ page, platform, signIn }) => {
      const adele = platform.records.contacts.first(({ name }) => name === 'Adele')!
      // Three entries, so that another one moves up under the pointer when the first is removed. 3
      // − 1 = 2 have to remain.
      adele.emails = ['office', 'home', 'bills'].map(name => ({
        ...adele.emails[0]!,
        address: `${name}@formenti.example`,
        preferred: name === 'home',
      }))
      await signIn(people.admin, '/contacts')
      await act(page, 'Adele Formenti', 'Edit contact')
      const dialog = page.getByRole('dialog')
      await pressTwice(page, dialog.getByRole('button', { name: 'Remove: office@formenti.example' }), isTouch)
      await expect(dialog.getByRole('region', { name: 'Email' }).getByRole('listitem')).toHaveCount(2)

      await dialog.getByLabel('Tax code').fill('OWN')
      // A clash with the value just typed makes the first press on Save raise a question in place
      // of storing.
      adele.taxCode = 'THEIRS'
      const save = dialog.getByRole('button', { name: 'Save' })
      await pressTwice(page, save, isTouch)
      await expect(dialog.getByRole('alert')).toContainText('Somebody else has changed this in the meantime')
      // The second press must not have answered the question: the stored value is still theirs.
      // Only the separate click below overwrites it.
      await expect(save).toBeEnabled()
      expect(adele.taxCode).toBe('THEIRS')
      await save.click()
      await expect(dialog).toHaveCount(0)
      expect(adele.taxCode).toBe('OWN')
    })
  })
}

test('a double click on a choice leaves the filter open that it belongs to', async ({ page, platform, signIn }) => {
  await signIn(people.superAdmin, `/super/sensorHubs/${platform.records.hubs.first(({ serial }) => serial === 'HB-2204-0117')!.id}`)
  await page.getByRole('button', { name: 'Filter' }).click()
  const filter = page.getByRole('dialog', { name: 'Filter' })
  await filter.getByLabel('Level').click()
  // The list of options closes on the first press, so the second one falls on what lies beneath
  // it.
  await pressTwice(page, page.getByRole('option', { name: 'ERROR' }), false)
  await filter.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByRole('row').filter({ hasText: 'TRACE' })).toHaveCount(0)
})

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 800 }, hasTouch: true })

  test('a double tap in the side menu opens its page, and nothing on it', async ({ page, signIn }) => {
    await signIn(people.admin, '/home')
    await page.getByRole('button', { name: 'Menu' }).click()
    await page.getByRole('button', { name: 'Main navigation' }).click()
    await pressTwice(page, page.getByRole('link', { name: 'Contacts' }), true)
    await expect(page.getByText('Adele Formenti')).toBeVisible()
    // The address ends with the list itself; a second tap that opened a contact would have changed
    // it.
    await expect(page).toHaveURL(/contacts$/)
  })
})

test('a press on a button counts while its spinner fades out', async ({ page, platform, signIn }) => {
  await signIn(people.admin)
  // Slow enough for a busy machine. A real transition would be shorter, as the spinner has hardly faded in.
  await page.addStyleTag({ content: '.q-btn > .q-transition--fade-leave-active { transition: none 2s !important }' })
  // One failure for the opening of the page and one for the first Reload, so that the button comes
  // back and its spinner fades. The third request succeeds.
  for (let times = 0; times < 2; times++) platform.next('GET', 'contacts', { status: 500 })
  await page.goto(`${platform.address}/vorkanta-app/#/contacts`)
  const reload = page.getByRole('alert').getByRole('button', { name: 'Reload' })
  const fading = reload.locator('.q-transition--fade-leave-active')
  await reload.click()
  await expect(fading).toBeVisible()
  // The pointer still rests on the button from the click before. The press begins on a button with
  // a spinner and ends on one without, and has to count as one click all the same.
  await page.mouse.down()
  await expect(fading).toHaveCount(0)
  await page.mouse.up()
  await expect(page.getByText('Adele Formenti')).toBeVisible()
})
