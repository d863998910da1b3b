/*
 * Tests the rules, called applets, that watch a property of an item and act on its values: the
 * dialog of five steps that makes and edits them, their log and their page. The steps are name,
 * item with its properties, condition, kind of action and the action's details, so a test that
 * edits the action first has to go on four times. Platform records are used in both directions:
 * tests feed measured values or change a rule while its dialog is open, as another user would, and
 * afterwards read from the same objects what was stored.
 */
import type { Page } from '@playwright/test'
import type { ExternalSystem, NotificationDeliveryParams } from '../app/modules/rct/records.ts'
import type { Platform } from '../platform/server.ts'
import { expect, people, test } from './support.ts'

/**
 * Fits the dialog for a new rule as well as the one for editing. It is looked up anew at each use,
 * so it can also be asked whether the dialog is gone.
 */
const dialogOf = (page: Page) => page.getByRole('dialog', { name: /applet/ })
/**
 * Moves on by one step. The click waits until the button is enabled, so a step that isn't filled
 * in properly makes the test fail here.
 */
const goOn = (page: Page) => dialogOf(page).getByRole('button', { name: 'Next' }).click()

/** Lets a property measure some values, one after another. */
function measure({ records, pass }: Platform, item: string, name: string, ...values: number[]) {
  const place = records.items.first(entry => entry.name === item)!
  const property = records.sensorProperties.first(entry => entry.itemId === place.id && entry.name === name)!
  // Turns off the property's simulation, so that no invented values come between the ones fed
  // here.
  property.simulation = null
  for (const value of values) {
    // Each value is dated into the middle of the second that pass() then lets go by. The first
    // gets now + 500 and the time moves to now + 1000; the second gets now + 1500 and the time
    // moves to now + 2000. So the values stay in order and none is still in the future when its
    // second is over.
    records.fedValues.add({ propertyId: property.id, value, timestamp: Date.now() + (ahead += 1000) - 500 })
    pass(1000)
  }
}
let ahead = 0
// What pass() has advanced belongs to the platform of one test, so the count starts at 0 again for
// the next.
test.beforeEach(() => void (ahead = 0))

test('a rule made in five steps opens a request as soon as a value is too high', async ({ page, platform, signIn }) => {
  // Gives the property a value below the later threshold of 410, so that a rise can be told from a
  // value that was high all along.
  measure(platform, 'Transformer room', 'Voltage', 400)
  await signIn(people.admin, '/rct/admin/applets')
  await page.getByRole('button', { name: 'New applet' }).click()
  const dialog = dialogOf(page)
  // The tags in the name have to appear as plain characters wherever the name is shown, in the
  // heading of the rule and in the title of the request it opens.
  await dialog.getByLabel('Name').fill('Voltage <b>too high</b>')
  await goOn(page)
  await dialog.getByLabel('Item').fill('Transformer')
  await page.getByRole('option', { name: 'Transformer room' }).click()
  await dialog.getByRole('checkbox', { name: 'NUM - Voltage' }).click()
  await goOn(page)
  await dialog.getByRole('radio', { name: /Rises above/ }).check()
  await dialog.getByRole('textbox', { name: 'Threshold' }).fill('410')
  await goOn(page)
  // Chooses one kind of action first, looks at its step and then goes back for another. What is
  // saved at the end must belong to the second choice.
  await dialog.getByRole('radio', { name: /Activity planning/ }).check()
  await goOn(page)
  // An administrator finds what is his company's, though he has no role there.
  await dialog.getByLabel('Item').fill('Transformer')
  await page.getByRole('option', { name: 'Transformer room' }).click()
  await dialog.getByRole('button', { name: 'Previous' }).click()
  await dialog.getByRole('radio', { name: /Request opening/ }).check()
  await goOn(page)
  await dialog.getByLabel('Category').fill('Electrical')
  await page.getByRole('option', { name: 'Electrical fault' }).click()
  const description = dialog.getByRole('textbox', { name: 'Description' })
  // Enter finishes the entry and leaves the field; it neither stays there nor saves the dialog.
  await description.press('Enter')
  await expect(description).not.toBeFocused()
  // The first call that stores the rule is disturbed. One press of Save must nevertheless lead to
  // the page of the rule, and the list compared below has a single entry, so the rule wasn't
  // created twice.
  platform.next('POST', 'applets', { lose: true })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('heading', { name: 'Voltage <b>too high</b>' })).toBeVisible()
  expect(platform.records.applets.where(({ name }) => name.startsWith('Voltage'))).toMatchObject([
    { actions: [{ json: { maintenanceAssistances: [] } }] },
  ])
  await expect(page.getByText('Electrical fault')).toBeVisible()

  // 405 is still below the threshold of 410 and 415 is above it, so the second value is the one
  // that sets off the rule and appears in its log.
  measure(platform, 'Transformer room', 'Voltage', 405, 415)
  await page.getByRole('button', { name: 'Reload' }).first().click()
  await expect(page.getByRole('table').getByRole('row', { name: /Voltage.*415/ })).toBeVisible()
  await page.goto(`${platform.address}/vorkanta-app/#/mnt/admin/requests`)
  await expect(page.getByText('Voltage <b>too high</b> on Transformer room')).toBeVisible()
})

test('a rule whose item is gone can watch another one', async ({ page, platform, signIn }) => {
  const { applets, items } = platform.records
  const applet = applets.first(({ name }) => name.startsWith('Press'))!
  // The item disappears before the page is opened, so the dialog starts with a rule that points to
  // nothing.
  items.remove(items.get(applet.objectId))
  await signIn(people.admin, `/rct/admin/applets/${applet.id}`)
  await page.getByRole('button', { name: /^Actions/ }).click()
  await page.getByRole('menuitem', { name: 'Edit applet' }).click()
  await goOn(page)
  const dialog = dialogOf(page)
  await expect(dialog.getByText('choose another one')).toBeVisible()
  await dialog.getByRole('combobox', { name: 'Item' }).fill('Transformer')
  await page.getByRole('option', { name: 'Transformer room' }).click()
  await dialog.getByRole('checkbox', { name: 'NUM - Voltage' }).click()
  // The check is that the step can be completed again: with a new item and one of its properties
  // the way forward is open.
  await expect(dialog.getByRole('button', { name: 'Next' })).toBeEnabled()
})

test('parameters go where the cursor was, can be undone, and show as tags', async ({ page, platform, signIn }) => {
  const applet = platform.records.applets.first(({ name }) => name.startsWith('Press'))!
  await signIn(people.admin, `/rct/admin/applets/${applet.id}`)
  await page.getByRole('button', { name: /^Actions/ }).click()
  await page.getByRole('menuitem', { name: 'Edit applet' }).click()
  // Four presses lead from the first step to the fifth, where the action is described.
  for (let step = 1; step < 5; step++) await goOn(page)
  const dialog = dialogOf(page)
  // The label is matched loosely, so other elements could answer to it as well; the second
  // condition keeps the text area alone.
  const message = dialog.getByLabel('Message', { exact: false }).and(dialog.locator('textarea'))
  await message.fill('Alarm now {{foo}}')
  // Puts the cursor behind the five letters of "Alarm". The first parameter goes there and the
  // second right behind it, so the cursor has to move along with what was inserted, although each
  // press of a button takes the focus from the field.
  await message.evaluate((field: HTMLTextAreaElement) => field.setSelectionRange(5, 5))
  await dialog.getByRole('button', { name: 'Date of detection' }).click()
  await dialog.getByRole('button', { name: 'Item name' }).click()
  await expect(message).toHaveValue('Alarm{{timeStamp}}{{objectName}} now {{foo}}')
  // One undo takes back one insertion, not the whole text.
  await page.keyboard.press('Control+z')
  await expect(message).toHaveValue('Alarm{{timeStamp}} now {{foo}}')

  // By keyboard alone.
  await dialog.getByRole('button', { name: 'State · Property' }).press('Enter')
  await page.getByRole('menuitem', { name: 'Detected value' }).press('Enter')
  await expect(message).toHaveValue('Alarm{{timeStamp}}{{State_STRING_value}} now {{foo}}')
  await message.press('Enter')
  await expect(message).not.toBeFocused()
  // Parameters that the rule can fill are marked as known. The made-up "foo" stays in the text and
  // is marked as unknown.
  await expect(dialog.locator('.param-tag.known')).toHaveText(['timeStamp', 'State_STRING_value'])
  await expect(dialog.locator('.param-tag.unknown')).toHaveText('foo')

  // One character more than the 255 allowed. The text isn't cut off; it stays, with a count and a
  // message, and blocks Save until it is shortened.
  await message.fill('x'.repeat(256))
  await expect(dialog.getByText('256/255')).toBeVisible()
  await expect(dialog.getByRole('button', { name: 'Save' })).toBeDisabled()
  await expect(dialog.getByText('The inserted text is too long')).toBeVisible()
  await message.fill('Look at {{objectName}}')

  // An administrator has no bell.
  await dialog.getByLabel('Select by users').fill('Benassi')
  await expect(page.locator('.q-menu').getByText('No element')).toBeVisible()
  await dialog.getByLabel('Select by users').fill('Haddad')
  await page.getByRole('option', { name: 'Omar Haddad' }).click()
  // A user who was chosen stays in the list with a remark, so that nobody adds him twice.
  await expect(page.getByRole('option', { name: 'Omar Haddad' })).toContainText('User already inserted')
  await page.keyboard.press('Escape')
  // Meanwhile somebody else does the same.
  Object.assign(applet.actions[0]!, { json: { info: { content: 'Run' }, recipients: { users: [], categories: [] } } })
  // The rule was changed while the dialog was open, so the first Save stops and names the part in
  // conflict: Actions and nothing else. The second Save puts one's own version in its place.
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByRole('alert').filter({ hasText: 'Somebody else has changed this' }).locator('b')).toHaveText(['Actions'])
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toHaveCount(0)
  await expect(page.getByText('Omar Haddad')).toBeVisible()
  // On the page of the rule a parameter is a tag with its bare name, without the braces.
  await expect(page.getByText('Look at objectName')).toBeVisible()
})

test('what another system has answered is shown as text, and its secrets stay hidden', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/rct/admin/log')
  await page.getByRole('button', { name: 'Filter' }).click()
  // With no criterion chosen there is nothing to confirm.
  await expect(page.getByRole('button', { name: 'Confirm' })).toBeDisabled()
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Show error: Hot and shaking spindle' }).first().click()
  // If the answer were inserted as markup, the h1 tags would not be part of the visible text.
  await expect(page.getByRole('dialog', { name: 'Action failed' })).toContainText('<h1>502 Bad Gateway</h1>')
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const applet = platform.records.applets.first(({ name }) => name.startsWith('Hot'))!
  // A header that has the name of a text.
  Object.assign((applet.actions[0]!.json as ExternalSystem).httpRequest.headers!, { from: 'plant 2' })
  await page.goto(`${platform.address}/vorkanta-app/#/rct/admin/applets/${applet.id}`)
  await expect(page.getByText('X-Plant')).toBeVisible()
  await expect(page.getByText('from', { exact: true })).toBeVisible()
  // The headers are awaited first, because an absence is also true of a page that is still
  // loading. Their names may be seen; the value with the access token may not.
  await expect(page.getByText('Bearer')).toHaveCount(0)
})

test('the body of a call that was hidden counts again once it is back on the screen', async ({ page, platform, signIn }) => {
  const applet = platform.records.applets.first(({ name }) => name.startsWith('Hot'))!
  await signIn(people.admin, `/rct/admin/applets/${applet.id}`)
  await page.getByRole('button', { name: /^Actions/ }).click()
  await page.getByRole('menuitem', { name: 'Edit applet' }).click()
  for (let step = 1; step < 5; step++) await goOn(page)
  const dialog = dialogOf(page)
  // A GET has no body, so the field disappears. Back at POST it has to be there again, and at the
  // end its content has to be part of what is stored.
  await dialog.getByRole('radio', { name: 'GET' }).check()
  await expect(dialog.getByLabel('Body')).toHaveCount(0)
  await dialog.getByRole('radio', { name: 'POST' }).check()
  const address = dialog.getByRole('textbox', { name: 'URL' })
  await address.fill('mes')
  const [fault, button] = await Promise.all(
    [dialog.getByText('Invalid URL'), dialog.getByRole('button', { name: 'Item name' }).first()].map(each => each.boundingBox()),
  )
  // The lower edge of the message must not reach below the upper edge of the buttons, or the two
  // would overlap.
  expect(fault!.y + fault!.height).toBeLessThanOrEqual(button!.y)
  // With all of the old text selected, the pasted text replaces "mes" instead of being added to
  // it.
  await address.selectText()
  // A browser doesn't insert text for a paste event made by a script, so the value checked
  // afterwards is the work of the page's own handler. It removes the line breaks and blanks around
  // the address and leaves the parameter in braces as it is.
  await address.evaluate(field => {
    const clipboardData = new DataTransfer()
    clipboardData.setData('text/plain', '\n https://mes.valdorsa.example/{{objectName}}\r\n')
    field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }))
  })
  await expect(address).toHaveValue('https://mes.valdorsa.example/{{objectName}}')
  // What isn't finished stays while one looks at another step, and isn't saved.
  const [body, header] = [dialog.getByRole('textbox', { name: 'Body' }), dialog.getByLabel('Header', { exact: true })]
  // Kept to repair the body later: a comma at the end makes the JSON invalid.
  const text = await body.inputValue()
  await body.fill(`${text},`)
  await header.fill('X-Line')
  await dialog.getByRole('button', { name: 'Previous' }).click()
  await goOn(page)
  await expect(body).toHaveValue(`${text},`)
  await body.fill(text)
  await expect(header).toHaveValue('X-Line')
  // The body is valid again, but the half-entered header still blocks Save. Emptying its field
  // removes the obstacle.
  await expect(dialog.getByRole('button', { name: 'Save' })).toBeDisabled()
  await header.fill('')
  await dialog.getByRole('button', { name: 'Test connection' }).click()
  // The ratio of 1 demands that the whole message is in view, not just its edge, so the dialog
  // must bring it there if needed.
  await expect(dialog.getByText('No answer from mes.valdorsa.example.')).toBeInViewport({ ratio: 1 })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toHaveCount(0)
  // The body is stored as an object, not as the text that was typed.
  expect(applet.actions[0]!.json).toMatchObject({ httpRequest: { method: 'POST', body: { machine: '{{objectName}}' } } })
})

test('a call is stored as it is shown, also after a look at what others have changed', async ({ page, platform, signIn }) => {
  const applet = platform.records.applets.first(({ name }) => name.startsWith('Hot'))!
  // A function, because the action's data is replaced by new objects during the test; a reference
  // taken once would go on showing the old call.
  const request = () => (applet.actions[0]!.json as ExternalSystem).httpRequest
  await signIn(people.admin, `/rct/admin/applets/${applet.id}`)
  await page.getByRole('button', { name: /^Actions/ }).click()
  await page.getByRole('menuitem', { name: 'Edit applet' }).click()
  for (let step = 1; step < 5; step++) await goOn(page)
  const dialog = dialogOf(page)
  const body = dialog.getByRole('textbox', { name: 'Body' })
  // What isn't finished stays with another method that has a body.
  await body.fill('{"machine":')
  await dialog.getByRole('radio', { name: 'PUT' }).check()
  await expect(body).toHaveValue('{"machine":')
  await dialog.getByRole('radio', { name: 'POST' }).check()
  await body.fill('{"machine": "own"}')
  // Somebody else's version differs in the body alone; the copy keeps the other settings of the
  // call.
  applet.actions[0]!.json = { ...applet.actions[0]!.json, httpRequest: { ...request(), body: { machine: 'theirs' } } }
  await dialog.getByRole('button', { name: 'Save' }).click()
  await dialog.getByRole('button', { name: 'Show their changes' }).click()
  await expect(body).toHaveValue(/theirs/)
  // Looking at their version must not cost one's own: the text has to come back, and the following
  // Save has to send what is on the screen.
  await dialog.getByRole('button', { name: 'Show my changes' }).click()
  await expect(body).toHaveValue(/own/)
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toHaveCount(0)
  // Compares the body completely, so a leftover or a mixture of both versions would be noticed.
  expect(request().body).toEqual({ machine: 'own' })

  // Others may also have chosen another kind of action.
  await page.getByRole('button', { name: /^Actions/ }).click()
  await page.getByRole('menuitem', { name: 'Edit applet' }).click()
  for (let step = 1; step < 5; step++) await goOn(page)
  await body.fill('{"machine": "mine"}')
  // Now the other version is a notice instead of a call. The form has to change to a message field
  // for theirs, and back to the call with its body for one's own.
  applet.actions = platform.records.applets.first(({ actions }) => actions[0]!.type.code === 'NOTIFICATION_DELIVERY')!.actions
  await dialog.getByRole('button', { name: 'Save' }).click()
  await dialog.getByRole('button', { name: 'Show their changes' }).click()
  await expect(dialog.getByRole('textbox', { name: 'Message' })).toBeVisible()
  await dialog.getByRole('button', { name: 'Show my changes' }).click()
  await expect(body).toHaveValue(/mine/)
})

test('an assistant whom somebody else has chosen with another item stays', async ({ page, platform, signIn }) => {
  const { applets, items, users } = platform.records
  const applet = applets.first(({ actions }) => actions[0]!.type.code === 'MNT_ACTIVITY_PLANNING')!
  await signIn(people.admin, `/rct/admin/applets/${applet.id}`)
  await page.getByRole('button', { name: /^Actions/ }).click()
  await page.getByRole('menuitem', { name: 'Edit applet' }).click()
  // The name is the one thing this user changes. He passes through the remaining steps without
  // touching the item or the assistants.
  await dialogOf(page).getByLabel('Name').fill('Yearly service')
  for (let step = 1; step < 5; step++) await goOn(page)
  const { id, firstName, surname } = users.first(({ email }) => email === people.maintenanceAssistant)!
  const item = items.first(({ name }) => name === 'Test bench A')!
  const action = applet.actions[0]!.json as unknown as { request: object }
  const maintenanceAssistances = [{ user: { id, firstName, surname } }]
  // Somebody else changes the item and the assistant together while the dialog is open. An
  // assistant depends on the item, so a program that sees the item change might empty that choice.
  action.request = { ...action.request, item: { id: item.id, name: item.name }, maintenanceAssistances }
  await dialogOf(page).getByRole('button', { name: 'Save' }).click()
  await expect(dialogOf(page)).toHaveCount(0)
  expect(applet).toMatchObject({
    name: 'Yearly service',
    actions: [{ json: { request: { item: { id: item.id }, maintenanceAssistances } } }],
  })
  // The changes lie in different parts of the rule, so one press of Save is enough and both are
  // kept. A single PUT shows that they were brought together before anything was sent.
  expect(platform.requests.filter(({ method, path }) => method === 'PUT' && path.includes('applets'))).toHaveLength(1)
})

test('what the program proposes for a notice follows the property, and a time frame stays while one types', async ({
  page,
  platform,
  signIn,
}) => {
  const applet = platform.records.applets.first(({ name }) => name.startsWith('Press'))!
  const action = applet.actions[0]!.json as NotificationDeliveryParams
  // A text made up entirely of parameters, two of which name the property State. It has to be
  // rewritten when the rule watches another property.
  action.info.content = '{{State_STRING_name}}: {{State_STRING_value}} on {{objectName}}'
  await signIn(people.admin, `/rct/admin/applets/${applet.id}`)
  await page.getByRole('button', { name: /^Actions/ }).click()
  await page.getByRole('menuitem', { name: 'Edit applet' }).click()
  const dialog = dialogOf(page)
  await goOn(page)
  // The first click takes State away, the second chooses Force in its place.
  await dialog.getByRole('checkbox', { name: 'TEXT - State' }).click()
  await dialog.getByRole('checkbox', { name: 'NUM - Force' }).click()
  await goOn(page)
  // Empties the field and types digit by digit, so the number passes through nothing and 1 before
  // it is 12. The time frame must survive these stages; it is checked below as 15 minutes, 900,000
  // milliseconds.
  await dialog.getByLabel('occurrences').fill('')
  await page.keyboard.type('12')
  await dialog.getByRole('radio', { name: /Rises above/ }).check()
  await dialog.getByRole('textbox', { name: 'Threshold' }).fill('410')
  await goOn(page)
  await goOn(page)
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toHaveCount(0)
  // The notice now speaks of Force without anybody having edited it, while its recipients are
  // still the ones it had at the start.
  expect(applet).toMatchObject({
    trigger: { occurrences: 12, timeFrame: 15 * 60_000 },
    actions: [{ json: { info: { content: expect.stringContaining('{{Force_NUMERIC_name}}') }, recipients: action.recipients } }],
  })
})
