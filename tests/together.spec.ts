import type { Locator } from '@playwright/test'
import { userTypes } from '../app/core/constants.ts'
import type { Platform } from '../platform/server.ts'
import { choose, expect, people, test } from './support.ts'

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

test('what two people add to one list, or write into different entries of it, is all kept', async ({
  page,
  platform: { records },
  signIn,
}) => {
  const open = async (address: string, ...names: (string | RegExp)[]) => {
    await page.goto(`${page.url().split('#')[0]}#${address}`)
    for (const name of names)
      await page
        .getByRole(name === names[0] ? 'button' : 'menuitem', { name })
        .first()
        .click()
    return page.getByRole('dialog')
  }
  const save = async (dialog: Locator) => {
    await dialog.getByRole('button', { name: 'Save' }).click()
    await expect(dialog).toBeHidden()
  }
  await signIn(people.admin)

  const item = compressor(records)
  const property = records.sensorProperties.first(({ name, itemId }) => name === 'Pressure' && itemId === item.id)!
  const names = property.thresholds.map(({ description }) => description)
  const thresholds = await open(`/tel/admin/items/${item.id}?pageType=GRAPHS`, 'Edit thresholds: Pressure')
  await thresholds.getByLabel('Name *').first().fill('Calm')
  property.thresholds.push({ description: 'Burst', min: 20, max: null, color: '#795548' })
  await save(thresholds)
  expect(property.thresholds.map(({ description }) => description)).toEqual(['Calm', ...names.slice(1), 'Burst'])

  const contact = named(records.contacts, 'Adele')
  const { length } = contact.emails
  const email = await open('/contacts', 'Actions: Adele Formenti', 'Edit contact')
  await email.getByRole('button', { name: 'Add: Email' }).click()
  await email.getByLabel('Address *').last().fill('adele@formenti.example')
  await email.getByLabel('Type *').nth(length).click()
  await page.getByRole('option', { name: 'Work' }).click()
  contact.emails.push({ ...contact.emails[0]!, address: 'office@formenti.example', preferred: false })
  await save(email)
  expect(contact.emails.slice(length).map(({ address }) => address)).toEqual(['office@formenti.example', 'adele@formenti.example'])

  const request = spindle(records)
  request.replacements = []
  const parts = await open(`/mnt/admin/requests/${request.id}`, /^Manage$/)
  await parts.getByRole('button', { name: /^Add/ }).click()
  await choose(parts.getByLabel('Component'), 'Flame sensor')
  request.replacements = [filter]
  await save(parts)
  expect(request.replacements).toHaveLength(2)
})

test('two people write down what they have measured at different controls', async ({ page, platform: { records }, signIn }) => {
  const run = records.productions.first(run => !run.endTime && records.items.get(run.lineId).name === 'Turning line 1')!
  const controls = run.stages[1]!.ipcList
  for (const { properties } of controls) for (const property of properties) property.values = property.values.map(() => ({ value: null }))
  await signIn(people.operator, `/prd/operator/lines/${run.lineId}`)
  await page.getByRole('button', { name: 'Edit properties: IPC' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('group', { name: 'IPC 2' }).getByLabel(`${controls[1]!.properties[0]!.name} 1`).fill('40.1')
  controls[0]!.properties[0]!.values[0] = { value: 39.9 }
  // The pieces have come to the next control meanwhile.
  controls.push({ ...structuredClone(controls[0]!), number: controls.length + 1 })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  expect(run.stages[1]!.ipcList.slice(0, 2).map(({ properties }) => properties[0]!.values[0]!.value)).toEqual([39.9, 40.1])
})

test('who chooses another sales agent than somebody else is told', async ({ page, platform: { records }, signIn }) => {
  await signIn(people.superAdmin, '/super/groups')
  const group = ownGroup(records)
  const agents = records.users.where(({ email }) => email.includes('vorkanta.example'))
  await page.getByRole('article').filter({ hasText: group.name }).getByRole('button', { name: 'Actions' }).click()
  await page.getByRole('menuitem', { name: 'Edit group' }).click()
  const dialog = page.getByRole('dialog')
  const agent = dialog.getByLabel('Sales agent')
  await agent.click()
  const other = page
    .getByRole('option')
    .filter({ hasNotText: group.salesAgentIds.length ? records.users.get(group.salesAgentIds[0]!).surname : 'nobody' })
    .first()
  const name = (await other.textContent())!.trim()
  await other.click()
  group.salesAgentIds = [agents.find(({ id }) => !group.salesAgentIds.includes(id))!.id]
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(saying(dialog, 'Somebody else has changed this').locator('b')).toHaveText(['Sales agent'])
  await expect(dialog.getByText(name)).toBeVisible()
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
