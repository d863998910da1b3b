import type { Locator } from '@playwright/test'
import { userTypes } from '../app/core/constants.ts'
import type { Platform } from '../platform/server.ts'
import { expect, people, test } from './support.ts'

type Records = Platform['records']

/** Two people change one record at once. */
interface Encounter<R extends object> {
  at: string | ((records: Records) => string)
  /** The buttons that open the dialog. */
  by: string[]
  find: (records: Records) => R
  /** What is typed into which field, or done else. */
  own: [label: string, text: string] | ((dialog: Locator) => Promise<void>)
  /** What somebody else saves while the dialog is open. */
  others: (record: R) => void
  /** How the record stands in the end. */
  both: { [Name in keyof R]?: unknown }
}
const encounter = <R extends object>(row: Encounter<R>) => row as unknown as Encounter<object>

const named = <R extends { name: string | null }>(rows: Iterable<R>, name: string) => [...rows].find(row => row.name === name)!
const ownGroup = ({ groups }: Records) => named(groups, 'Meccanica Valdorsa')
const amadou = ({ users }: Records) => users.first(({ firstName }) => firstName === 'Amadou')!
const pump = ({ skus }: Records) => skus.first(({ code }) => code === 'P20-STD')!
const spindle = ({ requests }: Records) => requests.first(({ title }) => title === 'Spindle runs hot')!
const filter = { componentId: 98001, quantity: 2 }
const compressor = ({ items }: Records) => named(items, 'Compressor 1')
const picture = 7

const tables = {
  'people and groups': [
    encounter({
      at: '/users',
      by: ['Actions: Amadou Diallo', 'Edit user'],
      find: amadou,
      own: ['Surname *', 'Diallo Sow'],
      others: user => (user.firstName = 'Amadou B.'),
      both: { surname: 'Diallo Sow', firstName: 'Amadou B.' },
    }),
    encounter({
      at: '/customers',
      by: ['Actions: Cartiera Lunamonte', 'Edit customer'],
      find: ({ groups }) => groups.first(({ name }) => name.includes('Lunamonte'))!,
      own: ['Name *', 'Lunamonte'],
      others: customer => (customer.imageId = picture),
      both: { name: 'Lunamonte', imageId: picture },
    }),
    encounter({
      at: '/contacts',
      by: ['Actions: Adele Formenti', 'Edit contact'],
      find: ({ contacts }) => named(contacts, 'Adele'),
      own: ['Tax code', 'FRMDLA80A41F205X'],
      others: contact => (contact.supplier = true),
      both: { taxCode: 'FRMDLA80A41F205X', supplier: true },
    }),
    encounter({
      at: '/settings',
      by: ['Edit: General settings'],
      find: ownGroup,
      own: ['Start business day', '7:30'],
      others: group => (group.timeZoneId = 'Europe/Madrid'),
      both: { workingDayStartTime: '07:30:00', timeZoneId: 'Europe/Madrid' },
    }),
    encounter({
      at: '/settings',
      by: ['Edit: Production'],
      find: ownGroup,
      own: dialog => dialog.getByRole('checkbox', { name: 'Operator' }).click(),
      others: group => (group.productionRoles = [userTypes.PRD_SUPERVISOR]),
      both: { productionRoles: [userTypes.PRD_SUPERVISOR, userTypes.PRD_OPERATOR] },
    }),
  ],
  'items and what they measure': [
    encounter({
      at: '/items',
      by: ['Actions: Casteldoro depot', 'Edit item'],
      find: ({ items }) => named(items, 'Casteldoro depot'),
      own: ['Producer', 'Edilcasa'],
      others: item => (item.serialNumber = 'C-7'),
      both: { producer: 'Edilcasa', serialNumber: 'C-7' },
    }),
  ],
  'work and goods': [
    encounter({
      at: records => `/mnt/admin/requests/${spindle(records).id}`,
      by: ['Actions: Spindle runs hot', 'Close'],
      find: spindle,
      async own(dialog) {
        await dialog.getByLabel('Status *').click()
        await dialog.page().getByRole('option', { name: 'Solved', exact: true }).click()
        await dialog.getByLabel('Solution *').fill('Cleaned')
      },
      others: request => (request.replacements = [filter]),
      both: { solutionDescription: 'Cleaned', replacements: [filter] },
    }),
    encounter({
      at: '/sku',
      by: ['Actions: P20-STD', 'Edit sku'],
      find: pump,
      own: ['Description', 'Pump'],
      others: sku => (sku.targetSpeed = 0.3),
      both: { description: 'Pump', targetSpeed: 0.3 },
    }),
    encounter({
      at: '/wrh/admin/products',
      by: ['Actions: Ball bearing 17 mm', 'Edit product'],
      find: ({ products }) => named(products, 'Ball bearing 17 mm'),
      own: ['Description', 'Sealed'],
      others: product => (product.serialNumber = '0815'),
      both: { ds: 'Sealed', serialNumber: '0815' },
    }),
  ],
}

for (const [subject, encounters] of Object.entries(tables)) {
  test(`neither of two people undoes what the other has changed: ${subject}`, async ({ page, platform: { address, records }, signIn }) => {
    await signIn(people.admin)
    for (const { at, by, find, own, others, both } of encounters) {
      await test.step(by.join(', '), async () => {
        await page.goto(`${address}/vorkanta-app/#${typeof at === 'string' ? at : at(records)}`)
        for (const name of by)
          await page
            .getByRole(name === by[0] ? 'button' : 'menuitem', { name, exact: true })
            .first()
            .click()
        const [record, dialog] = [find(records), page.getByRole('dialog')]
        await (typeof own === 'function' ? own(dialog) : dialog.getByLabel(own[0]).first().fill(own[1]))
        others(record)
        await dialog.getByRole('button', { name: 'Save' }).click()
        await expect(dialog).toBeHidden()
        expect(record).toMatchObject({ ...both })
      })
    }
  })
}

test('a list whose entries nothing tells apart stays as one of both has written it', async ({ page, platform: { records }, signIn }) => {
  const item = compressor(records)
  const property = records.sensorProperties.first(({ name, itemId }) => name === 'Pressure' && itemId === item.id)!
  await signIn(people.admin, `/tel/admin/items/${item.id}?pageType=GRAPHS`)
  await page.getByRole('button', { name: 'Edit thresholds: Pressure' }).first().click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Name *').first().fill('Calm')
  const count = property.thresholds.push({ description: 'Burst', min: 20, max: null, color: '#795548' })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await dialog.getByRole('button', { name: 'Show their changes' }).click()
  await expect(dialog.getByLabel('Name *')).toHaveCount(count)
  await dialog.getByRole('button', { name: 'Show my changes' }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  expect(property.thresholds.map(({ description }) => description)).toContain('Calm')
  expect(property.thresholds).toHaveLength(count - 1)
})

const saying = (dialog: Locator, text: string) => dialog.getByRole('alert').filter({ hasText: text })

test('who changes what somebody else has changed too is told, and can look at it before one of both counts', async ({
  page,
  platform: { records },
  signIn,
  join,
}) => {
  const address = '/contacts'
  const [other] = await Promise.all([join(people.italianAdmin, address), signIn(people.admin, address)])
  await other.getByRole('button', { name: 'Azioni: Adele Formenti' }).click()
  await other.getByRole('menuitem', { name: 'Modifica contatto' }).click()
  await page.getByRole('button', { name: 'Actions: Adele Formenti' }).click()
  await page.getByRole('menuitem', { name: 'Edit contact' }).click()
  const [theirs, own] = [other, page].map(each => each.getByRole('dialog'))

  await theirs!.getByLabel('Nome *', { exact: true }).fill('Adelina')
  await theirs!.getByLabel('Cognome *').fill('Formenti Riva')
  await theirs!.getByRole('button', { name: 'Salva' }).click()
  await expect(theirs!).toBeHidden()

  const [name, taxCode] = [own!.getByLabel('Name *', { exact: true }), own!.getByLabel('Tax code')]
  await name.fill('Adela')
  await taxCode.fill('FRMDLA80A41F205X')
  await own!.getByRole('button', { name: 'Save' }).click()
  const question = saying(own!, 'Somebody else has changed this in the meantime')
  await expect(question.locator('b')).toHaveText(['Name'])
  await question.getByRole('button', { name: 'Show their changes' }).click()
  await expect(name).toHaveValue('Adelina')
  await expect(taxCode).toHaveValue('FRMDLA80A41F205X')
  await question.getByRole('button', { name: 'Show my changes' }).click()
  await expect(name).toHaveValue('Adela')
  await own!.getByRole('button', { name: 'Save' }).click()
  await expect(own!).toBeHidden()
  expect(records.contacts.first(({ taxCode }) => taxCode === 'FRMDLA80A41F205X')).toMatchObject({ name: 'Adela', surname: 'Formenti Riva' })
})

test('what was typed into a record that somebody else has deleted stays on the screen', async ({ page, platform: { records }, signIn }) => {
  await signIn(people.admin, '/sku')
  await page.getByRole('button', { name: 'Actions: P20-STD' }).click()
  await page.getByRole('menuitem', { name: 'Edit sku' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Description').fill('A long story')
  records.skus.remove(pump(records))
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(saying(dialog, 'Somebody else has deleted this')).toBeVisible()
  await expect(page.locator('.toast')).toHaveCount(0)
  await expect(dialog.getByLabel('Description')).toHaveValue('A long story')
})
