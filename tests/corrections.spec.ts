/*
 * Checks what ends up stored when a form and the server drift apart: somebody types on while a
 * save is running, another person changes the same record, or an answer gets lost. The tests use
 * the page like a user, but also reach into `platform.records`, both to play the other person and
 * to read the result. Delays and lost answers are set up before the click on Save, as they must be
 * in place when the request goes out. After a clash the user can look at the other version or save
 * again over it.
 */
import type { Locator, Page } from '@playwright/test'
import { act, choose, expect, loseAnswers, people, test } from './support.ts'

/**
 * Returns the server's own record and not a copy, so later changes to it can be read or made
 * through the result. The name has to exist, as a missing one gives undefined in spite of the
 * type.
 */
const named = <R extends { name: string | null }>(rows: Iterable<R>, name: string) => [...rows].find(row => row.name === name)!
const clash = 'Somebody else has changed this in the meantime'
const lostAnswer = 'Try again: nothing is saved twice'
/**
 * The exact name keeps "Save as draft" from matching as well.
 */
const save = (page: Page) => page.getByRole('dialog').getByRole('button', { name: 'Save', exact: true }).click()

test('a form that is closed half-typed while it saves ends with what was valid', async ({ page, platform, signIn }) => {
  const contact = named(platform.records.contacts, 'Adele')
  // Remembered as text now, because the record may change during the test.
  const { address } = contact.emails[0]!
  await signIn(people.admin, '/contacts')
  await act(page, 'Adele Formenti', 'Edit contact')
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Tax code').fill('FRMDLA80A41F205X')
  // The answer takes four seconds, so the surname and the half-typed address are entered while the
  // first save is still under way.
  platform.next('PUT', `contacts/${contact.id}`, { delay: 4000 })
  await save(page)
  await dialog.getByLabel('Surname *').fill('Formenti Riva')
  // He pauses before he goes on.
  await page.waitForTimeout(2500)
  await dialog.getByLabel('Address *').fill('a.formenti@')
  await dialog.getByRole('button', { name: 'Close' }).last().click()
  // The surname was typed after the first request had gone out, so it takes another save, which
  // may end after the form is closed. Hence the wait of up to 20 seconds.
  await expect.poll(() => contact, { timeout: 20_000 }).toMatchObject({ taxCode: 'FRMDLA80A41F205X', surname: 'Formenti Riva' })
  // "a.formenti@" is not a valid address, so the old one stays while the valid surname is kept.
  expect(contact.emails[0]!.address).toBe(address)
})

for (const [what, correct, stored] of [
  ['speed', (sensor: Locator) => sensor.getByLabel('Sampling speed').fill('9'), { item: 'Oven', speed: 9 }],
  [
    'name, which is still being typed when the answer comes,',
    async (sensor: Locator) => {
      // Both cases start from Oven at speed 6. Here the item is replaced as well, and the speed
      // ends at 1: the 6 was typed for the item that was given up.
      const item = sensor.getByRole('combobox', { name: 'Item' })
      await item.fill('Compressor 1')
      // Five seconds outlast the answer, which is delayed by two. It arrives while the new name is
      // typed but not yet chosen, and must not overwrite it.
      await sensor.page().waitForTimeout(5000)
      await item.press('Enter')
    },
    { item: 'Compressor 1', speed: 1 },
  ],
] as const)
  test(`a choice that is corrected while it saves is stored as corrected: its ${what}`, async ({ page, platform, signIn }) => {
    // Found by its name before the item is assigned, and read again only when the dialog has
    // closed.
    const spare = platform.records.sensors.first(({ name }) => name === 'Spare')!
    await signIn(people.admin, '/sensorHubs')
    await page.getByRole('link', { name: 'Open details: HB-2204-0118' }).click()
    await page.getByRole('button', { name: 'Sensors management' }).click()
    const dialog = page.getByRole('dialog')
    const sensor = dialog.getByRole('group', { name: 'Spare' })
    await choose(sensor.getByLabel('Item'), 'Oven')
    await sensor.getByLabel('Sampling speed').fill('6')
    platform.next('POST', 'sensors', { delay: 2000 })
    await save(page)
    await correct(sensor)
    await expect(dialog).toBeHidden()
    const { itemId, currentSamplingSpeed: speed } = spare
    expect({ item: platform.records.items.get(itemId!).name, speed }).toEqual(stored)
  })

test('the form shows, edits and saves the same message after a look at that of others', async ({ page, platform, signIn }) => {
  const applet = platform.records.applets.first(({ name }) => name.startsWith('Press'))!
  // A function, because `actions` is replaced below. A reference fetched once would go on pointing
  // into the old array.
  const info = () => (applet.actions[0]!.json as unknown as { info: { content: string } }).info
  await signIn(people.admin, `/rct/admin/applets/${applet.id}`)
  await page.getByRole('button', { name: /^Actions/ }).click()
  await page.getByRole('menuitem', { name: 'Edit applet' }).click()
  const dialog = page.getByRole('dialog', { name: /applet/ })
  // Four clicks on Next lead from the first to the fifth step, where the message is.
  for (let step = 1; step < 5; step++) await dialog.getByRole('button', { name: 'Next' }).click()
  const message = dialog.getByLabel('Message', { exact: false }).and(dialog.locator('textarea'))
  await message.fill('Mine')
  // The actions are copied before they are edited, so whatever still holds the old array doesn't
  // change along with the record.
  applet.actions = structuredClone(applet.actions)
  info().content = 'Theirs'
  await save(page)
  await expect(dialog.getByRole('alert')).toContainText(clash)
  await dialog.getByRole('button', { name: 'Show their changes' }).click()
  await expect(message).toHaveValue('Theirs')
  await message.fill('Ours')
  await save(page)
  await expect(dialog).toBeHidden()
  expect(info().content).toBe('Ours')
})

test('a file that is uploaded after a clash takes its place, and so does the next one', async ({ page, platform, signIn }) => {
  const { documents, documentVersions, documentFiles } = platform.records
  const document = documents.get(53_002)
  const version = documentVersions.get(document.versionIds[0]!)
  await signIn(people.admin, '/dctx/admin/documents/53002')
  await page
    .getByRole('button', { name: /^Actions/ })
    .first()
    .click()
  await page.getByText('Edit document').click()
  const dialog = page.getByRole('dialog', { name: 'Edit document' })
  const versionName = dialog.getByLabel('Version name *').filter({ visible: true })
  await versionName.fill('Checked')
  // Changed behind the form's back, which makes the first save clash.
  version.versionName = 'Rejected'
  await save(page)
  await expect(dialog.getByRole('alert')).toContainText(clash)
  await dialog.getByRole('button', { name: 'Show their changes' }).click()
  await expect(versionName).toHaveValue('Rejected')
  for (const name of ['first.txt', 'second.txt']) {
    // Only buttons whose label ends like a file name match, not those that remove something else.
    // In the second round, a file uploaded after the clash is itself replaced.
    await dialog
      .getByRole('button', { name: /^Remove: .*\.\w+$/ })
      .first()
      .click()
    await dialog
      .locator('input[type=file]')
      .first()
      .setInputFiles({ name, mimeType: 'text/plain', buffer: Buffer.from(name) })
    await expect(dialog.getByText(name)).toBeVisible()
  }
  await save(page)
  await expect(dialog).toBeHidden()
  expect(version.files.map(({ id }) => documentFiles.get(id).name)).toContain('second.txt')
})

test('a stage whose answer was lost is replaced, though somebody has changed it', async ({ page, platform, signIn }) => {
  const template = named(platform.records.templates, 'Impeller 40 mm')
  // A number taken before the stage is added. It serves below to tell the new stages from the old
  // ones.
  const { length } = template.stages
  await signIn(people.productionManager, `/prd/manager/templates/${template.id}`)
  await act(page, 'Impeller 40 mm', 'Edit template')
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Add stage' }).click()
  await dialog.getByLabel('Name *').filter({ visible: true }).last().fill('Washing')
  await choose(dialog.getByLabel('Category *').filter({ visible: true }).last(), 'Cleaning')
  await dialog.getByRole('radio', { name: 'Pieces production' }).filter({ visible: true }).last().check()
  await dialog.getByRole('button', { name: 'Next' }).click()
  const answerAgain = await loseAnswers(page, String(template.id), 'PUT')
  await save(page)
  await expect(dialog.getByRole('alert')).toContainText(lostAnswer)
  await answerAgain()
  // The stage has been stored although the form never heard of it.
  expect(template.stages).toHaveLength(length + 1)
  template.stages.at(-1)!.name = 'Rinsing'
  await save(page)
  await expect(dialog.getByRole('alert')).toContainText(clash)
  await save(page)
  await expect(dialog).toBeHidden()
  // One new stage is left, under the name in the form. A second "Washing" would mean it was stored
  // twice, and "Rinsing" that the form's version was lost.
  expect(template.stages.slice(length).map(({ name }) => name)).toEqual(['Washing'])
})

test('a draft whose answer was lost becomes final, and not a second template', async ({ page, platform, signIn }) => {
  await signIn(people.productionManager, '/prc/manager/templates')
  await page.getByRole('button', { name: 'New template' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Name *').fill('Gate valve with drive')
  await choose(dialog.getByLabel('Business unit *'), 'Assembly')
  const answerAgain = await loseAnswers(page, 'draft')
  await dialog.getByRole('button', { name: 'Save as draft' }).click()
  await expect(dialog.getByRole('alert')).toContainText(lostAnswer)
  await answerAgain()
  await save(page)
  // The first save after the lost answer finds the draft already there and stops to say so. Only
  // the next one makes it final.
  await expect(dialog.getByRole('alert')).toContainText('only the draft has been saved')
  await save(page)
  await expect(dialog).toBeHidden()
  const templates = platform.records.orderTemplates.where(({ name }) => name === 'Gate valve with drive')
  // Comparing the whole list checks two things at once: there is a single template of this name,
  // and it is no longer a draft.
  expect(templates.map(({ visibilityStatus }) => visibilityStatus)).toEqual(['INSTANTIABLE'])
})
