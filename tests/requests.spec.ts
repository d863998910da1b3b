/*
 * Plays the life of a maintenance request in the browser: opening, accepting, chatting, closing,
 * and finding the right machine or category in a list. Where two people are involved, signIn
 * drives the first page and join opens a second one, and what one side does is awaited on the
 * other without a reload. Other tests change platform.records directly, before signing in to
 * prepare a state, or while a dialog is open to play somebody else's part. The objects taken from
 * the records are the stored ones, so a test can also read from them what was saved.
 */
import type { Page } from '@playwright/test'
import { becomePhone, phoneBrowser } from './fakePhone.ts'
import { act, expect, people, press, test } from './support.ts'

/**
 * Sends with Enter, as a user would, so the chat's text field has to be on the screen and enabled.
 */
const write = async (page: Page, text: string) => {
  await page.getByRole('textbox', { name: 'Type Message' }).fill(text)
  await page.keyboard.press('Enter')
}
/**
 * Looks inside the log alone and for the whole text, so that "Message 0" isn't found in "Message
 * 10", nor in a field or a notice elsewhere on the page.
 */
const says = (page: Page, text: string) => page.getByRole('log').getByText(text, { exact: true })

test('a request is opened, accepted, talked about and closed, and both sides see it', async ({ page, signIn, join, context }) => {
  // Both are signed in before the request exists, so its notice has to reach a page that is
  // already open.
  const [helper] = await Promise.all([join(people.maintenanceAssistant), signIn(people.maintenanceOperator, '/mnt/operator/requests')])
  await page.getByRole('button', { name: 'Request for assistance' }).click()
  const form = page.getByRole('dialog')
  await form.getByLabel('Title').fill('Belt is torn')
  await form.getByLabel('Item').fill('Test bench A')
  await page.getByRole('option', { name: 'Test bench A' }).click()
  await form.getByLabel('Category').fill('Torn part')
  await page.getByRole('option', { name: 'Torn part' }).click()
  await form.getByLabel('Priority').click()
  await page.getByRole('option', { name: 'High' }).click()
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('heading', { name: 'Belt is torn' })).toBeVisible()
  await expect(page.getByText('PENDING')).toBeVisible()

  // The assistant hears of it wherever he is.
  await helper.getByRole('button', { name: 'Notifications: 1' }).click()
  await helper.getByText('Michela Toffanin').first().click()
  await helper.getByRole('button', { name: 'Accept request' }).click()
  await helper.getByRole('button', { name: 'Confirm' }).click()
  // The operator's page goes from PENDING to OPENED by itself; nothing was pressed on it since the
  // request was saved.
  await expect(page.getByText('OPENED')).toBeVisible()

  await write(page, 'Can you come?')
  await expect(says(helper, 'Can you come?')).toBeVisible()
  await write(helper, 'On my way')
  await expect(says(page, 'On my way')).toBeVisible()

  // A word that an input method completes isn't sent yet.
  const field = page.getByRole('textbox', { name: 'Type Message' })
  await field.fill('はい')
  // Browsers report key code 229 for a key that an input method is handling. Enter then confirms
  // the word, and a field that had sent it would be empty afterwards.
  await field.dispatchEvent('keydown', { key: 'Enter', keyCode: 229 })
  await expect(field).toHaveValue('はい')

  // What is new counts on a phone until the chat is shown, however one gets there.
  await page.setViewportSize({ width: 390, height: 844 })
  // One message has come from the other side so far, "On my way", so the number behind the label
  // is 1. One's own messages don't count.
  await expect(page.getByRole('button', { name: /^Chat/ })).toHaveText(/1$/)
  // Changes the address by script instead of pressing the button, so the count has to follow what
  // is shown and not the press. On the next line the label ends with its word, without a number.
  await page.evaluate(() => (location.hash += '?tab=CHAT'))
  await expect(page.getByRole('button', { name: /^Chat/ })).toHaveText(/chat$/i)
  await page.setViewportSize({ width: 1400, height: 900 })

  // What is written without a connection arrives once it is back.
  await context.setOffline(true)
  await write(page, 'Bring a ladder')
  await expect(page.getByText('Waiting for the connection')).toBeVisible()
  await context.setOffline(false)
  // Waits longer than elsewhere, because the page first has to notice that the connection is back
  // and then send what it has kept.
  await expect(says(helper, 'Bring a ladder')).toBeVisible({ timeout: 20_000 })
  // Being offline is announced as waiting, not as an error. count() looks once and doesn't wait,
  // so this holds for the moment after the message has arrived.
  expect(await page.getByText('An error has occurred').count()).toBe(0)

  await act(helper, 'Belt is torn', 'Close')
  const closure = helper.getByRole('dialog')
  await closure.getByLabel('Status').click()
  await helper.getByRole('option', { name: 'Solved', exact: true }).click()
  await closure.getByLabel('Solution').fill('New belt')
  await closure.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('CLOSED')).toBeVisible()
  // An absence is confirmed at once if the page is merely late, so CLOSED is awaited first. Then
  // the operator can no longer write, and the text of the solution isn't shown to him.
  await expect(page.getByRole('textbox', { name: 'Type Message' })).toHaveCount(0)
  await expect(page.getByText('New belt')).toHaveCount(0)
})

test('a list may leave out what was replaced: closing a request asks for it', async ({ page, platform, signIn }) => {
  const { requests, components } = platform.records
  const part = components.first(({ description }) => description === 'Flame sensor')!
  // Puts a replaced part into the stored request itself, so that the platform can deliver it when
  // it is asked for that one request.
  requests.first(({ title }) => title === 'Spindle runs hot')!.replacements = [{ componentId: part.id, quantity: 2 }]
  // Fetches the real answer and passes it on without the replacements. The pattern wants a
  // question mark right after "requests", so it catches lists with search parameters and leaves
  // the address of a single request alone.
  await page.route(/requests\?/, async route => {
    const list = (await (await route.fetch()).json()) as { results: { replacements?: unknown }[] }
    for (const request of list.results) delete request.replacements
    await route.fulfill({ json: list })
  })
  await signIn(people.maintenanceAssistant, '/mnt/maintenance-assistant/requests')
  await act(page, 'Spindle runs hot', 'Close')
  // The part can't have come from the list, so seeing it proves that the dialog has asked for the
  // request.
  await expect(page.getByRole('dialog').getByText('Flame sensor')).toBeVisible()
})

test('who closes a request after somebody else is told, and corrects that closure', async ({ page, platform, signIn }) => {
  const request = platform.records.requests.first(({ title }) => title === 'Spindle runs hot')!
  await signIn(people.maintenanceAssistant, `/mnt/maintenance-assistant/requests/${request.id}`)
  await act(page, 'Spindle runs hot', 'Close')
  const closure = page.getByRole('dialog')
  await closure.getByLabel('Status').click()
  await page.getByRole('option', { name: 'Solved', exact: true }).click()
  await closure.getByLabel('Solution').fill('New filter')
  // The other closure has to come after the dialog was opened and filled in, and before Save. Any
  // earlier, and the page could have known of it, so there would be nothing to warn about.
  Object.assign(request, { currentStatus: 'CLOSED', solutionStatus: 'SOLVED', solutionDescription: 'Filter rinsed' })
  await closure.getByRole('button', { name: 'Save' }).click()
  await expect(closure.getByRole('alert')).toContainText('Somebody else has changed this in the meantime')
  // The first Save stops at the warning. The second one is a decision made with that knowledge,
  // and it replaces "Filter rinsed" with "New filter".
  await closure.getByRole('button', { name: 'Save' }).click()
  await expect(closure).toHaveCount(0)
  expect(request.solutionDescription).toBe('New filter')
})

test('a chat that has missed a message can be read back to the first one', async ({ page, platform, signIn }) => {
  const { requests, messages } = platform.records
  const request = requests.first(({ title }) => title === 'Spindle runs hot')!
  const add = (content: string, timestamp?: number) =>
    messages.add({ chatId: request.chatId!, userId: request.operatorIds[0], timestamp, content })
  // The times lie one millisecond apart and begin 10,000 seconds before the request was opened.
  // That makes their order clear, and even the last of the 90 is older than the opening.
  for (let count = 0; count < 90; count++) add(`Message ${count}`, request.openingTime - 10_000_000 + count)
  await signIn(people.maintenanceAssistant, `/mnt/maintenance-assistant/requests/${request.id}`)
  await expect(says(page, '58 °C now and steady.')).toBeInViewport()

  // Goes straight into the records, past the open page. Whatever that page counts from the newest
  // message is now off by one, which could make it skip a message or stop too early on the way
  // back.
  add('Nobody was told of this')
  const log = page.getByRole('log')
  await log.hover()
  // Each round turns the wheel once and looks for just 200 milliseconds, so the next turn comes
  // soon if the first message isn't in sight yet.
  await expect(async () => {
    await page.mouse.wheel(0, -1500)
    await expect(says(page, 'Message 0')).toBeInViewport({ timeout: 200 })
  }).toPass()
  const asked = () => platform.requests.filter(({ path }) => path.endsWith('/messages')).length
  // Once the first message is reached there is nothing left to load: half a second later the
  // number of calls must be the same, and below ten in all.
  const before = asked()
  await page.waitForTimeout(500)
  expect([asked(), asked() < 10]).toEqual([before, true])
})

test('in a chat of 10,000 messages one stays where one reads', async ({ page, platform, signIn, join }) => {
  const { requests, messages, users } = platform.records
  const request = requests.first(({ title }) => title === 'Spindle runs hot')!
  // Written to the records before anybody signs in, so both pages open a chat that already has its
  // full length.
  for (let count = 0; count < 10_000; count++) {
    messages.add({
      chatId: request.chatId!,
      userId: request.operatorIds[0],
      timestamp: request.openingTime - 10_000_000 + count,
      content: `Message ${count}`,
    })
  }
  const operator = users.get(request.operatorIds[0])
  const [other] = await Promise.all([
    join(operator.email, `/mnt/operator/requests/${request.id}`),
    signIn(people.maintenanceAssistant, `/mnt/maintenance-assistant/requests/${request.id}`),
  ])
  const log = page.getByRole('log')
  const rows = log.getByRole('listitem')
  await expect(says(page, '58 °C now and steady.')).toBeInViewport()
  // The chat opens at its end with a small part of the messages; loading all 10,000 would show up
  // here.
  expect(await rows.count()).toBeLessThanOrEqual(40)

  // Backwards without end, without a press of a button.
  await log.hover()
  await expect(async () => {
    await page.mouse.wheel(0, -1500)
    expect(await rows.count()).toBeGreaterThan(100)
  }).toPass()
  /** The message in the middle, and where it stands. */
  const place = () =>
    log.evaluate(element => {
      // This runs in the browser. Of all the elements under the middle of the log it takes the
      // row, and a point between two rows gives no text and 0.
      const { left, top, width, height } = element.getBoundingClientRect()
      const row = document.elementsFromPoint(left + width / 2, top + height / 2).find(part => part.matches('li'))
      return { text: row?.textContent, top: Math.round(row?.getBoundingClientRect().top ?? 0) }
    })
  let last = await place()
  // A turn of the wheel may still be on its way.
  await expect
    .poll(
      async () => {
        // Compares two readings 300 milliseconds apart and keeps the newer one. When they agree
        // the list has come to rest, and "last" is the position to compare with later.
        const before = last
        last = await place()
        return before.top === last.top && before.text === last.text
      },
      { intervals: [300] },
    )
    .toBe(true)

  // The new message is counted on the button instead of pulling the reader down to it.
  await write(other, 'Look at this')
  await expect(page.getByRole('button', { name: 'Newest messages' })).toContainText('1')
  const after = await place()
  expect(after.text).toBe(last.text)
  // Both positions are rounded, so 99.4 and 99.6 become 99 and 100. One pixel of difference
  // therefore isn't a movement.
  expect(Math.abs(after.top - last.top)).toBeLessThanOrEqual(1)

  await page.getByRole('button', { name: 'Newest messages' }).click()
  await expect(says(page, 'Look at this')).toBeInViewport()
})

test('machines of one name are told apart by where they are, and whose', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/mnt/admin/requests')
  await press(page, 'Filter')
  const filter = page.getByRole('dialog', { name: 'Filter' })
  const item = filter.getByLabel('Item')
  await item.click()
  // Escape has to meet an open list, or it would close the filter dialog instead.
  await expect(page.getByRole('option').first()).toBeVisible()
  await item.press('Escape')
  await expect(page.getByRole('option')).toHaveCount(0)
  await item.fill('motor')
  await expect(page.getByRole('option', { name: 'Dairy / Brine pump · Caseificio Pian di Rovo' })).toBeVisible()
  // Escape closes the list first, then the filter, also while another key is still pressed.
  await page.keyboard.down('r')
  await page.keyboard.down('Escape')
  await page.keyboard.up('r')
  await page.keyboard.up('Escape')
  await expect(page.getByRole('option')).toHaveCount(0)
  // Closing the list also drops what was typed, including the "r" that was pressed shortly before.
  // The next Escape finds no list and closes the filter.
  await expect(item).toHaveValue('')
  await item.press('Escape')
  await expect(filter).toHaveCount(0)

  await page.goto(`${platform.address}/vorkanta-app/#/mnt/admin/planning`)
  await press(page, 'New activity')
  await page.getByLabel('Item').fill('controller')
  await expect(page.getByRole('option', { name: 'Montelago plant / Machining / Milling line / Deburring cell' })).toBeVisible()
})

test('a list of what was found stays closed once one of it is chosen', async ({ page, signIn }) => {
  // The search waits a moment after the last key. With a clock of its own the test can stop inside
  // that pause.
  await page.clock.install()
  await signIn(people.maintenanceOperator, '/mnt/operator/requests')
  await press(page, 'Request for assistance')
  const item = page.getByLabel('Item *')
  const options = page.getByRole('option')

  await test.step('before what was typed is looked for', async () => {
    await item.click()
    await expect(options).not.toHaveCount(0)
    // From here on the page's time stands still except for runFor. After 100 milliseconds the
    // search hasn't begun and the old list is still there to choose from; the following 1000 would
    // let a forgotten search open it again.
    await page.clock.pauseAt(Date.now() + 60_000)
    await item.fill('a')
    await page.clock.runFor(100)
    await options.last().click()
    await page.clock.runFor(1000)
    await expect(options).toHaveCount(0)
    await page.clock.resume()
  })

  await test.step('while it is looked for', async () => {
    let answer = () => {}
    // The function given to a Promise runs at once, so "answer" is already the real one when the
    // route starts waiting for it.
    const held = new Promise<void>(resolve => (answer = resolve))
    await item.click()
    await expect(options).not.toHaveCount(0)
    await page.route(/search=b/, async route => {
      await held
      await route.continue()
    })
    // Set up before typing, since a request that is sent sooner would be missed. The same goes for
    // the response further down.
    const asked = page.waitForRequest(/search=b/)
    await item.fill('b')
    await asked
    await options.last().click()
    const answered = page.waitForResponse(/search=b/)
    answer()
    // The late answer has arrived completely, and the page gets another second of its time to act
    // on it. The list must stay closed all the same.
    await (await answered).finished()
    await page.clock.runFor(1000)
    await expect(options).toHaveCount(0)
  })
})

test.describe('in the phone app', () => {
  test.use(phoneBrowser)

  test('a category that was typed is taken when its list closes', async ({ page, signIn }) => {
    // Comes before signing in, so that the app finds the phone's surroundings when it starts.
    await becomePhone(page)
    await signIn(people.maintenanceOperator, '/mnt/operator/requests')
    await page.getByRole('button', { name: 'Request for assistance' }).click()
    // Its field is covered by its label.
    await page.getByLabel('Category').last().tap({ force: true })
    await page.keyboard.type('Squeaking')
    // Closes the list without Enter and without choosing an option, so the typed word has to be
    // taken over by the closing itself.
    await page.locator('.q-select__dialog-close').tap()
    await expect(page.getByRole('dialog').getByText('Squeaking')).toBeVisible()
  })
})
