/*
 * Browser tests of documents: writing them with versions and files, sharing them with readers,
 * hiding them, and viewing PDFs. Most sign in, act through the page and then compare the page with
 * the platform's records. Those records are live objects: a test changes one directly to play a
 * second person who saves while a dialog is open, and reads the same object to see what the page
 * has stored. Prepared answers and network faults are set up before the step that meets them. The
 * PDF tests build files of their own, big enough to tell partial loading from a full download.
 */
import type { Page } from '@playwright/test'
import { randomBytes } from 'node:crypto'
import { userTypes } from '../app/core/constants.ts'
import { pdf, text } from '../platform/printouts/pdf.ts'
import { act, expect, people, test, tokenOf } from './support.ts'

const documentManager = 'francesca.novello@valdorsa.example'
const reader = 'hans.oberleitner@valdorsa.example'

const plan = { name: 'Plan & layout+1.txt', mimeType: 'text/plain', buffer: Buffer.from('N10 G54') }
/**
 * A string name matches any part of the heading regardless of case, so "Foundation" also finds
 * "Foundation <b>plan</b>".
 */
const row = (page: Page, name: string) => page.getByRole('listitem').filter({ has: page.getByRole('heading', { name }) })

test('a manager writes a document with its file, and a reader opens it', async ({ page, join, signIn }) => {
  await signIn(documentManager, '/dctx/manager/documents')
  await page.getByRole('button', { name: 'Nuovo documento' }).click()
  const editor = page.getByRole('dialog', { name: 'Nuovo documento' })
  await editor.getByRole('button', { name: 'Aggiungi lingua' }).click()
  await page.getByRole('menuitem', { name: 'English' }).click()
  await expect(editor.getByLabel('English *')).toBeFocused()
  // The tags belong to the name: the heading has to show them as plain characters further down,
  // not as bold text.
  await editor.getByLabel('English *').fill('Foundation <b>plan</b>')
  await expect(editor.getByText('Inserire almeno un item o una sku')).toBeVisible()
  await editor.getByLabel('Item *').fill('Lathe TR-42')
  await page.getByRole('option', { name: 'Lathe TR-42' }).click()
  await editor.getByRole('button', { name: 'Aggiungi versione' }).click()
  await editor.getByLabel('Nome versione *').fill('Rev. A')
  await editor.getByRole('button', { name: 'Aggiungi file' }).click()
  await editor.locator('input[type=file]').setInputFiles(plan)
  await expect(editor.getByText(plan.name)).toBeVisible()
  await editor.getByRole('button', { name: 'Salva' }).click()

  await expect(page.getByRole('heading', { name: 'Foundation <b>plan</b>' })).toBeVisible()
  await page.getByRole('button', { name: 'Modifica: Lettori' }).click()
  // A tap on the name does as well as one on the box.
  await page.getByRole('dialog').getByText('Hans Oberleitner').click({ force: true })
  await page.getByRole('dialog').getByRole('button', { name: 'Salva' }).click()
  await expect(page.getByRole('region', { name: 'Lettori' })).toContainText('Hans Oberleitner')

  // The reader gets a page of their own beside the manager's, in English where the manager's is in
  // Italian, so the labels below change language.
  const other = await join(reader, '/dctx/consumer/documents')
  await other.getByPlaceholder('Search document').fill('foundation')
  await other.keyboard.press('Enter')
  await expect(other.getByRole('button', { name: 'New document' })).toHaveCount(0)
  // The wait starts before the click and is awaited after it; awaiting it here would block the
  // test for good.
  const download = other.waitForEvent('download')
  await row(other, 'Foundation')
    .getByRole('button', { name: /^Actions/ })
    .click()
  // Given an array, the check also demands that this is the sole entry, so a reader is offered
  // nothing that edits.
  await expect(other.getByRole('menuitem')).toHaveText(['Open default version'])
  await other.getByRole('menuitem').click()
  // The ampersand, the spaces and the plus sign have to survive the way from upload to download.
  expect((await download).suggestedFilename()).toBe('Plan & layout+1.txt')
})

test('an upload tells how far it is, can be called off, and a cut one is no file', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/dctx/admin/documents/53002?tab=VERSIONS')
  await page.getByRole('button', { name: 'Add version' }).click()
  const editor = page.getByRole('dialog', { name: 'Add version' })
  await editor.getByLabel('Version name *').fill('2030')
  await editor.getByRole('button', { name: 'Add file' }).click()
  const chooser = editor.locator('input[type=file]')

  // The bytes go out at once but the answer is held back, so the bar reaches 100% while the upload
  // is still unfinished and Save has to stay disabled.
  platform.next('POST', 'documents/upload', { delay: 30_000 })
  await chooser.setInputFiles({ ...plan, buffer: Buffer.alloc(5_000_000, 'x') })
  await expect(editor.getByText('100%')).toBeVisible()
  // Cancelling makes sense only once the platform has the request, so wait until it is the latest
  // one recorded.
  await expect.poll(() => platform.requests.at(-1)?.path).toContain('upload')
  await expect(editor.getByRole('button', { name: 'Save' })).toBeDisabled()
  await editor.getByRole('button', { name: /^Cancel/ }).click()
  await expect(editor.getByRole('progressbar')).toHaveCount(0)
  // Calling an upload off is the user's own wish and must not be told as an error.
  await expect(page.getByRole('alert')).toHaveCount(0)

  // Only one upload is cut; with times: 1 the later ones reach the platform again.
  await page.route('**/documents/upload', route => route.abort('connectionreset'), { times: 1 })
  await chooser.setInputFiles(plan)
  await expect(editor.getByRole('alert')).toContainText('The file has not arrived')
  await chooser.setInputFiles({ ...plan, buffer: Buffer.alloc(0) })
  await expect(editor.getByRole('alert')).toContainText('The file is empty')
  // One byte more than 10 × 1024 × 1024 = 10,485,760.
  await chooser.setInputFiles({ ...plan, buffer: Buffer.alloc(10_485_761) })
  await expect(page.getByText('The selected file is too large. It must be less than: 10.00MB')).toBeVisible()
  await expect(editor.getByRole('button', { name: 'Save' })).toBeDisabled()

  await chooser.setInputFiles(plan)
  // The version is stored although its answer is lost. One press of Save still has to close the
  // editor, and the count of 1 below shows that it wasn't stored twice.
  platform.next('POST', 'documents/53002/versions', { lose: true })
  await editor.getByRole('button', { name: 'Save' }).click()
  await expect(editor).toBeHidden()
  await expect(page.getByRole('button', { name: '2030', exact: true })).toHaveCount(1)
})

test('two people who edit one document keep what each has written', async ({ page, platform, signIn }) => {
  // The live record, not a copy: assignments to it below count as another person's saves.
  const document = platform.records.documents.get(53_002)
  await signIn(people.admin, '/dctx/admin/documents/53002')
  const edit = async () => {
    await page
      .getByRole('button', { name: /^Actions/ })
      .first()
      .click()
    await page.getByText('Edit document').click()
  }
  await edit()
  const editor = page.getByRole('dialog', { name: 'Edit document' })
  await editor.getByLabel('English *').fill('Yearly plan')
  // The other person changes a field that this editor leaves alone, so both changes fit together
  // and Save closes without a question.
  document.hidden = true
  await editor.getByRole('button', { name: 'Save' }).click()
  await expect(editor).toBeHidden()
  expect(document).toMatchObject({ hidden: true, name: { en: 'Yearly plan' } })

  await edit()
  await editor.getByLabel('English *').fill('My plan')
  // Now both have changed the name. The first Save has to stop and keep "My plan" in the field;
  // the second one, pressed after the warning, overwrites "Their plan".
  document.name = { en: 'Their plan' }
  await editor.getByRole('button', { name: 'Save' }).click()
  await expect(editor.getByRole('alert')).toContainText('Somebody else has changed this in the meantime')
  await expect(editor.getByLabel('English *')).toHaveValue('My plan')
  await editor.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('heading', { name: 'My plan' })).toBeVisible()

  const version = platform.records.documentVersions.get(document.versionIds[0]!)
  await edit()
  // The editor can hold a field for each version, of which only the open one's is visible. The
  // locator is looked up anew at each use, so after "Add version" it means the new version's
  // field.
  const versionName = editor.getByLabel('Version name *').filter({ visible: true })
  await versionName.fill('Checked')
  // This clashes with "Checked", while the version added next clashes with nothing.
  version.versionName = 'Rejected'
  await editor.getByRole('button', { name: 'Add version' }).click()
  await versionName.fill('Brand-new')
  await editor.getByRole('button', { name: 'Add file' }).filter({ visible: true }).click()
  await editor.locator('input[type=file]').last().setInputFiles(plan)
  await expect(editor.getByText(plan.name)).toBeVisible()
  await editor.getByRole('button', { name: 'Save' }).click()
  // Taking their changes gives up "Checked" for "Rejected" but must leave the unsaved new version
  // in the editor.
  await editor.getByRole('button', { name: 'Show their changes' }).click()
  await expect(editor.getByRole('button', { name: 'Rejected', exact: true })).toBeVisible()
  await expect(versionName).toHaveValue('Brand-new')
  await editor.getByRole('button', { name: 'Save' }).click()
  await expect(editor).toBeHidden()
  // The ids are read after the save, as the new version has none before it.
  const names = document.versionIds.map(id => platform.records.documentVersions.get(id).versionName)
  expect(names).toEqual(expect.arrayContaining(['Rejected', 'Brand-new']))
})

test('a version and the readers keep what others have added while one edits them', async ({ page, platform, signIn }) => {
  const document = platform.records.documents.get(53_002)
  const version = platform.records.documentVersions.get(document.versionIds[0]!)
  const [first, second] = platform.records.users.where(({ roles }) => roles.includes(userTypes.DCTX_CONSUMER))
  // A known start: whoever is in the list later was put there by this test.
  document.userIds = []
  await signIn(people.admin, '/dctx/admin/documents/53002')
  await act(page, version.versionName, 'Edit version')
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Version name *').fill('Checked')
  // Another person adds a file while the dialog is open. Saving just the changed name must not
  // send the old list of files over it.
  const added = platform.records.documentFiles.add({
    name: 'torque.txt',
    data: plan.buffer,
    type: plan.mimeType,
    groupId: document.groupId,
  })
  version.files.push({ id: added.id, languageIds: [] })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('region', { name: 'Default version' })).toContainText('torque.txt')
  expect(version.versionName).toBe('Checked')

  await page.getByRole('button', { name: 'Edit: Readers' }).click()
  await dialog.getByRole('checkbox', { name: new RegExp(first!.surname) }).click()
  // The dialog was opened on an empty list and has the first reader ticked; meanwhile the second
  // one is stored. The save has to add its own change to the stored list, giving both. The lists
  // are sorted for comparison because their order doesn't matter.
  document.userIds = [second!.id]
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  expect(document.userIds.toSorted()).toEqual([first!.id, second!.id].toSorted())

  await page.getByRole('button', { name: 'Edit: Readers' }).click()
  await dialog.getByRole('checkbox', { name: new RegExp(first!.surname) }).click()
  // Unticking the first reader leaves the second alone, even when the answer to that save gets
  // lost.
  platform.next('PUT', 'users', { lose: true })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  expect(document.userIds).toEqual([second!.id])
  // Ticking the same reader again shows that the lost answer has left no stale state behind: the
  // list goes from one reader back to two.
  await page.getByRole('button', { name: 'Edit: Readers' }).click()
  await dialog.getByRole('checkbox', { name: new RegExp(first!.surname) }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  expect(document.userIds.toSorted()).toEqual([first!.id, second!.id].toSorted())
})

test('a manager hides a document and a version, and still sees both', async ({ page, platform, signIn }) => {
  const { id, versionIds } = platform.records.documents.first(document => document.versionIds.length > 1 && !document.hidden)!
  const [first, second] = versionIds.map(platform.records.documentVersions.get)
  // Hiding needs a version that is visible and isn't the default one. If the first is hidden
  // already or is the default, the second is taken.
  const other = first!.hidden || first!.id === platform.records.documents.get(id).defaultVersionId ? second! : first!
  await signIn(people.admin, `/dctx/admin/documents/${id}`)
  await act(page, other.versionName, 'Hide version')
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByRole('button', { name: `Hidden version ${other.versionName}` })).toBeVisible()

  await page
    .getByRole('button', { name: /^Actions/ })
    .first()
    .click()
  await page.getByRole('menuitem', { name: 'Hide document' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Hidden document', { exact: true })).toBeVisible()
  // The manager still sees the contents of the hidden document, not just a notice.
  await expect(page.getByRole('region', { name: 'Default version' })).toBeVisible()

  await page.goto(`${platform.address}/vorkanta-app/#/dctx/admin/documents`)
  await page.getByPlaceholder('Search document').fill(platform.records.documents.get(id).name.en!)
  await page.keyboard.press('Enter')
  // Several documents may match the search, hence the first mark.
  await expect(page.getByRole('img', { name: 'Hidden document' }).first()).toBeVisible()
})

test('the documents of a machine and of a product stand on their pages', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/items/10004?tab=MODULES&moduleTab=DCTX')
  // Registered before the clicks, because the file opens in a window of its own only after
  // Confirm.
  const popup = page.waitForEvent('popup')
  await row(page, 'Lathe TR-40: parameters').waitFor()
  await page.getByRole('button', { name: 'Lathe TR-40: operating manual', exact: true }).click()
  const chooser = page.getByRole('dialog', { name: 'Select a file' })
  // Nothing is chosen yet, so there is nothing to confirm.
  await expect(chooser.getByRole('button', { name: 'Confirm' })).toBeDisabled()
  await chooser.getByText('English').click()
  await chooser.getByRole('button', { name: 'Confirm' }).click()
  await expect((await popup).getByText('1 of 4')).toBeVisible()

  await page.goto(`${platform.address}/vorkanta-app/#/sku/65001?tab=MODULES&moduleTab=DCTX`)
  await page.getByRole('button', { name: 'New document' }).click()
  // Started from a product's page, the new document already names that product by its code.
  await expect(page.getByRole('dialog', { name: 'New document' }).getByText(platform.records.skus.get(65_001).code)).toBeVisible()
})

test('a large PDF shows its first page before it is here, and its last one without what lies between', async ({
  page,
  platform,
  signIn,
}) => {
  const lines = Array.from({ length: 40 }, (_, number) => `Page ${number + 1}`)
  // A percent sign opens a PDF comment that ends with the line. Line breaks among the random bytes
  // are therefore replaced, or the rest would be read as drawing commands. Random bytes hardly
  // compress, so 40 pages of 1,300,000 bytes come to about 52 MB.
  const filler = () =>
    `% ${randomBytes(1_300_000)
      .toString('latin1')
      .replace(/[\r\n]/g, ' ')}`
  const large = pdf(
    'Large',
    lines.map(line => [text(20, 40, 20, line), sheet => sheet.addContent(filler())]),
  )
  expect(large.length).toBeGreaterThan(50_000_000)
  const { id } = platform.records.documentFiles.add({ name: 'large.pdf', data: large })
  await signIn(people.admin)
  const token = await tokenOf(page)

  /** The share of the file that was asked for. */
  const loaded = () =>
    platform.requests.reduce((sum, { headers }) => {
      // Requests without a range add 0, and "bytes=0-65535" adds 65,535. A range that is asked for
      // twice counts twice.
      const [, from, to] = /^bytes=(\d+)-(\d+)$/.exec(String(headers.range)) ?? []
      return sum + Number(to ?? 0) - Number(from ?? 0)
    }, 0) / large.length

  await page.goto(`${platform.address}/vorkanta-app/#/pdf-viewer?pdfId=${id}&token=${token}`)
  await expect(page.locator('.textLayer').first()).toContainText('Page 1')
  // Without this check the upper limits would also pass if the viewer fetched the whole file
  // without ranges, since that counts as 0.
  expect(loaded()).toBeGreaterThan(0)
  // A page is about 1/40 of the file, or 2.5%, so a fifth leaves room for some eight pages.
  expect(loaded()).toBeLessThan(0.2)
  await page.getByRole('region', { name: 'PDF' }).press('End')
  await expect(page.locator('.textLayer').last()).toContainText('Page 40')
  // Reading everything between the first page and the last would bring the share close to 1.
  expect(loaded()).toBeLessThan(0.4)
})

test('pages of a PDF that were lost with the network come once it is back', async ({ page, context, platform, signIn }) => {
  // Hex digits contain no line breaks, so nothing needs replacing here. Each page carries 400,000
  // of them, which keeps the last page from arriving along with the first.
  const filler = () => `% ${randomBytes(200_000).toString('hex')}`
  const long = pdf(
    'Long',
    Array.from({ length: 10 }, (_, number) => [text(20, 40, 20, `Page ${number + 1}`), sheet => sheet.addContent(filler())]),
  )
  const { id } = platform.records.documentFiles.add({ name: 'long.pdf', data: long })
  await signIn(people.admin)
  const token = await tokenOf(page)
  // The clock has to be in place before the viewer loads, so that the timers it sets can be moved
  // forward later.
  await page.clock.install()
  await page.goto(`${platform.address}/vorkanta-app/#/pdf-viewer?pdfId=${id}&token=${token}`)
  await expect(page.locator('.textLayer').first()).toContainText('Page 1')

  await context.setOffline(true)
  // The jump asks for pages that can't be fetched while offline.
  await page.getByRole('region', { name: 'PDF' }).press('End')
  await page.getByRole('button', { name: 'Download' }).click()
  await expect(page.locator('.toast')).toBeVisible()
  await context.setOffline(false)
  // Timers due within these 31 seconds fire now, without the test waiting for them.
  await page.clock.fastForward(31_000)
  await expect(page.locator('.textLayer').last()).toContainText('Page 10')
  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Download' }).click()
  expect((await download).suggestedFilename()).toBe('document.pdf')
})
