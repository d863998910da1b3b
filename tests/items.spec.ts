/*
 * Takes a machine from its printed code to being edited, given parts, deleted and printed, for
 * several kinds of user. The browser starts with a camera that shows the code of one robot, so a
 * scan leads to that machine. The expected results are then read from platform.records, or from
 * the requests the platform has received. Answers queued with platform.next have to be in place
 * before the click that asks for them.
 */
import type { Page } from '@playwright/test'
import { qrTextOf } from '../platform/items/itemViews.ts'
import { createRecords } from '../platform/records.ts'
import { cameraSeeing } from './fakeCamera.ts'
import { expect, people, test } from './support.ts'

/**
 * The camera needs its picture before a test has a platform, so the robot comes from a separate
 * set of records. Its id is later used on platform.records as well, which holds only while
 * createRecords gives the robot the same id in both.
 */
const records = createRecords()
const robot = records.items.where(item => item.name === 'Loading robot')[0]!
// Launch options belong to the browser, not to a single page, so this stands at the top level and
// holds for the whole file.
test.use({ launchOptions: cameraSeeing(qrTextOf(records, robot)) })

const scan = (page: Page) => page.getByRole('button', { name: 'QR-Code Scanner' }).click()

/** Goes on from the printed code to the machine's page. */
async function find(page: Page) {
  await scan(page)
  await page.getByRole('dialog', { name: 'Available actions' }).getByRole('button', { name: 'Show item details' }).click()
  const found = page.getByRole('main')
  return {
    found,
    act: async (action: string) => {
      // The pattern is open at its end, so the button is still found after the machine has become
      // "Loading robot B".
      await found.getByRole('button', { name: /^Actions: Loading robot/ }).click()
      await page.getByText(action, { exact: true }).click()
    },
  }
}

test('an administrator scans a machine, corrects it and adds a part with the people who work on it', async ({ page, platform, signIn }) => {
  await signIn(people.admin)
  const { found, act } = await find(page)
  await expect(found.getByRole('heading', { name: 'Loading robot', exact: true })).toBeVisible()

  await act('Edit item')
  const editor = page.getByRole('dialog', { name: 'Edit item' })
  await expect(editor.getByText('Montelago plant')).toBeVisible()
  await expect(editor.getByLabel('Name *')).toBeFocused()
  await editor.getByLabel('Name *').fill('')
  await expect(editor.getByRole('button', { name: 'Save' })).toBeDisabled()
  await editor.getByLabel('Name *').fill('Loading robot B')
  await editor.getByLabel('Tags').fill('Needs care')
  await page.getByRole('option', { name: 'NEW Needs care' }).click()
  await page.keyboard.press('Escape')

  // This answer serves one request only: the first Save meets the 400 and shows its message in the
  // dialog, and the second, with the form unchanged, reaches the records.
  platform.next('PUT', `items/${robot.id}`, { status: 400, body: { violationReport: { name: ['Already taken'] } } })
  await editor.getByRole('button', { name: 'Save' }).click()
  await expect(editor.getByRole('alert')).toContainText('Already taken')
  await editor.getByRole('button', { name: 'Save' }).click()
  await expect(found.getByRole('heading', { name: 'Loading robot B', exact: true })).toBeVisible()
  await expect(found.getByText('Needs care')).toBeVisible()

  await act('Add sub-item')
  const part = page.getByRole('dialog', { name: 'New item' })
  await part.getByLabel('Name *').fill('Camera')
  await part.getByLabel('Type *').click()
  await expect(page.getByRole('option', { name: 'Line', exact: true })).toBeDisabled()
  await page.getByRole('option', { name: 'Generic' }).click()
  await part.getByRole('button', { name: 'Save' }).click()

  const users = page.getByRole('dialog', { name: 'Associate users to item' })
  // Looking at the readers of Telemetry only brings up a notice that they are associated already.
  // It must add nothing, which is why the roles compared at the end hold the warehouse manager
  // alone.
  await users.getByRole('tab', { name: 'Telemetry' }).click()
  await users.getByRole('button', { name: 'Roles' }).click()
  await users.getByRole('button', { name: 'Reader' }).click()
  await expect(page.getByText('Users already associated')).toBeVisible()
  await users.getByRole('tab', { name: 'Warehouse' }).click()
  await users.getByRole('button', { name: 'Name' }).click()
  await users.getByRole('button', { name: 'Alessia Marangon' }).click()
  await users.getByRole('button', { name: 'Save' }).click()
  await expect(users).toBeHidden()

  // Read only once the dialog is hidden, since before that the part may be there without its
  // users.
  const camera = platform.records.items.where(item => item.name === 'Camera')[0]!
  expect(camera.parentId).toBe(robot.id)
  expect(camera.associations.map(({ role }) => role)).toEqual(['USER.WRH.WRH_MANAGER'])
})

test('who goes on before the users of a role have come gets them all the same', async ({ page, platform, signIn }) => {
  const roles = () => platform.records.items.get(robot.id).associations.map(({ role }) => role)
  // Without this check the last line could pass on a role that the robot had from the start.
  expect(roles()).not.toContain('USER.WRH.WRH_MANAGER')
  await signIn(people.admin, `/items/${robot.id}`)
  await page.getByRole('region', { name: 'Associated users' }).getByRole('button', { name: 'Edit' }).click()
  const dialog = page.getByRole('dialog', { name: 'Associate users to item' })
  await dialog.getByRole('tab', { name: 'Warehouse' }).click()
  await dialog.getByRole('button', { name: 'Roles' }).click()
  // Queued before "Manager" is clicked, so the users of that role take two seconds to come. The
  // change of tab and the Save fall into that gap, and the manager must still end up in the
  // associations.
  platform.next('GET', 'users', { delay: 2000 })
  await dialog.getByRole('button', { name: 'Manager' }).click()
  await dialog.getByRole('tab', { name: 'Telemetry' }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  expect(roles()).toContain('USER.WRH.WRH_MANAGER')
})

test('a machine is deleted only while nobody uses it', async ({ page, platform, signIn }) => {
  const { templates } = platform.records
  // A template that names the robot is enough to count as use. Once it is removed, the same action
  // asks for confirmation instead of refusing.
  const template = templates.add({ itemId: robot.id })
  await signIn(people.admin)
  const first = await find(page)
  await first.act('Delete item')
  await expect(page.getByText('You can not remove the item because it is in use')).toBeVisible()

  templates.remove(template)
  const { act } = await find(page)
  await act('Delete item')
  const question = page.getByRole('dialog', { name: 'Confirm' })
  await expect(question).toContainText('This action will delete all related sub-item')
  await question.getByRole('button', { name: 'Confirm' }).click()
  await expect(page).toHaveURL(/\/home$/)
  expect(platform.records.items.find(robot.id)).toBeUndefined()
})

test('an operator prints the code of a machine, and nothing else', async ({ page, platform, signIn }) => {
  await signIn(people.operator)
  const { found } = await find(page)
  await found.getByRole('button', { name: /^Actions/ }).press('Enter')
  await expect(page.getByRole('menuitem')).toHaveText(['Download QR Code', 'Download AR Marker'])
  // The menu has two entries, and going up from its start lands on the last, "Download AR Marker".
  await page.getByRole('menu').press('ArrowUp')
  await page.keyboard.press('Enter')
  const sheet = page.getByRole('dialog', { name: 'Download AR Marker' })
  await sheet.getByRole('slider').press('ArrowRight')
  await expect(sheet.getByText('2 cm')).toBeVisible()
  // The wait begins before the click and is awaited after it, as a download that starts at once
  // would otherwise be missed.
  const download = page.waitForEvent('download')
  await sheet.getByRole('button', { name: 'Download' }).click()
  expect((await download).suggestedFilename()).toBe('qr-code.pdf')
  // Query values arrive as text: one step of the slider gives 2 cm, and so dim is '2'.
  const { query } = platform.requests.findLast(({ path }) => path.endsWith('/qrCodes'))!
  expect(query).toMatchObject({ dim: '2', itemId: String(robot.id), marker: 'true' })
})

test('the scanner refuses the code of another company, and closes when the user goes back', async ({ page, platform, signIn }) => {
  // Only the running platform's group changes. The camera still shows the code made from the other
  // records, so the two no longer agree.
  platform.records.groups.get(robot.groupId).vrkId = '4711'
  await signIn(people.admin, '/users')
  await scan(page)
  await expect(page.getByText('Invalid QR-Code')).toBeVisible()

  // A camera request that never settles keeps the scanner open. Otherwise it would read the code
  // at once and there would be no open dialog to go back from.
  await page.evaluate(() => (navigator.mediaDevices.getUserMedia = () => new Promise(() => {})))
  await page.getByRole('button', { name: 'QR-Code Scanner' }).click()
  const scanner = page.getByRole('dialog', { name: 'QR-Code Scanner' })
  await expect(scanner).toBeVisible()
  await page.goBack()
  await expect(scanner).toBeHidden()
  await expect(page).toHaveURL(/\/users$/)
})
