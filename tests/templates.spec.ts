import type { Locator } from '@playwright/test'
import type { Platform } from '../platform/server.ts'
import { obstacles } from './obstacles.ts'
import { act, choose, expect, people, test } from './support.ts'

const templateNamed = (platform: Platform, name: string) => platform.records.templates.first(template => template.name === name)!
const pageOf = (platform: Platform, name: string, role = 'admin') => `/prd/${role}/templates/${templateNamed(platform, name).id}`

test('a manager writes a template, first as a draft, and is led to what it lacks', async ({ page, platform, signIn }) => {
  await signIn(people.productionManager, '/prd/manager/templates')
  await page.getByRole('button', { name: 'New template' }).click()
  const dialog = page.getByRole('dialog')
  const asDraft = dialog.getByRole('button', { name: 'Save as draft' })
  await dialog.getByLabel('Name *').fill('Gate valve')
  await expect(asDraft).toBeDisabled()
  await choose(dialog.getByLabel('Business unit - Line *'), 'Valve assembly')
  await dialog.getByRole('button', { name: 'Add stage' }).click()
  platform.next('POST', 'draft', { status: 400, body: { message: 'Not now' } })
  await asDraft.click()
  await expect(dialog.getByRole('alert')).toContainText('Not now')
  await expect(dialog.getByLabel('Name *').first()).toHaveValue('Gate valve')
  await asDraft.click()

  await expect(page.getByRole('heading', { name: 'Gate valve' })).toBeVisible()
  await expect(page.getByText('Status Draft')).toBeVisible()
  await act(page, 'Gate valve', 'Edit template')
  await dialog.getByRole('button', { name: 'Add stage' }).click()
  await expect(dialog.getByRole('img', { name: 'Invalid' })).toHaveCount(2)

  // The first of the stages is folded away.
  const next = dialog.getByRole('button', { name: 'Next' })
  for (const name of ['Assembly', 'Control']) {
    await next.click({ force: true })
    await expect(dialog.getByLabel('Name *').filter({ visible: true }).last()).toBeFocused()
    await page.keyboard.type(name)
    // An arrow key doesn't lead away from the only one that was found.
    await dialog.getByLabel('Category *').filter({ visible: true }).fill('Quality control')
    await expect(page.getByRole('option')).toHaveText('Quality control')
    await page.keyboard.press('ArrowDown')
    await page.keyboard.press('Enter')
    await dialog.getByRole('radio', { name: 'Temporal production' }).filter({ visible: true }).check()
  }
  await expect(dialog.getByRole('img', { name: 'Invalid' })).toHaveCount(0)
  await next.dblclick()
  await expect(dialog.getByRole('article')).toHaveCount(2)
  await expect(dialog.getByText('Required field')).toHaveCount(0)

  platform.next('PUT', String(templateNamed(platform, 'Gate valve').id), { status: 500 })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByRole('alert')).toBeVisible()
  await dialog.getByRole('button', { name: 'Back' }).click()
  await expect(dialog.getByRole('alert')).toHaveCount(0)
  await expect(dialog.getByLabel('Name *').filter({ visible: true }).last()).toHaveValue('Control')
  await next.click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  await expect(page.getByText('Status Visible')).toBeVisible()
  expect(templateNamed(platform, 'Gate valve').stages.map(({ name }) => name)).toEqual(['Assembly', 'Control'])
})

test('on a phone, the form of an added stage comes into view', async ({ page, signIn }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await signIn(people.productionManager, '/prd/manager/templates')
  await page.getByRole('button', { name: 'New template' }).click()
  const dialog = page.getByRole('dialog')
  for (const count of [1, 2]) {
    await dialog.getByRole('button', { name: 'Add stage' }).click()
    const panel = dialog.locator('.stage-fold').last()
    await expect(panel.getByRole('button', { name: `${count} -` })).toBeInViewport({ ratio: 1 })
    await expect(panel.getByLabel('Name *')).toBeInViewport({ ratio: 1 })
    await expect(panel.getByLabel('Name *')).toBeFocused()
  }
})

test('a property made in one list is offered in the others, and changes in all of them', async ({ page, platform, signIn }) => {
  await signIn(people.admin, pageOf(platform, 'Dosing pump'))
  await act(page, 'Dosing pump', 'Edit template')
  const dialog = page.getByRole('dialog')
  const testRun = dialog.locator('.stage-fold').filter({ hasText: 'Test run' })
  const add = async (place: Locator, name: string) => {
    await place.getByRole('button', { name: 'Add property' }).last().click()
    await choose(place.getByRole('group', { name: 'Property' }).getByLabel('Name *'), name)
  }
  await add(testRun, 'Seal')
  const own = testRun.getByRole('group', { name: 'Seal' })
  await own.getByLabel('Type *').click()
  await page.getByRole('option', { name: 'List of values' }).click()
  await own.getByRole('button', { name: '0 VALUES' }).click()
  await page.getByRole('button', { name: 'Add value' }).click()
  await page.getByLabel('Value', { exact: true }).fill('Viton')
  await page.keyboard.press('Escape')

  const properties = dialog.locator('.template-form > div').first()
  await add(properties, 'Seal')
  const copy = properties.getByRole('group', { name: 'Seal' })
  await expect(copy).toContainText('NEW')
  await expect(copy.getByRole('button', { name: '1 VALUE: Seal' })).toBeVisible()
  await copy.getByLabel('Enable multiple values insertion').check()
  await expect(own.getByLabel('Quantity *')).toHaveValue('2')
  // What belongs to another template can't be changed here.
  await add(properties, 'Batch of material')
  await expect(properties.getByRole('group', { name: 'Batch of material' })).toContainText(
    'Impeller 40 mm: This property is editable only on this template',
  )
  // A name is looked up for its own row, though another one is removed meanwhile.
  await properties.getByRole('button', { name: 'Add property' }).click()
  await page.keyboard.type('Customer order')
  await properties.getByRole('button', { name: 'Remove: Batch of material' }).click()
  await expect(properties.getByRole('group', { name: 'Customer order' })).toBeVisible()
  await expect(properties.getByRole('group', { name: 'Property', exact: true })).toHaveCount(0)

  await dialog.getByRole('button', { name: 'Next' }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  const seals = [...platform.records.templateProperties].filter(({ name }) => name === 'Seal')
  expect(seals).toEqual([
    expect.objectContaining({
      valueType: 'ENUM',
      array: true,
      arrayDimension: 2,
      enumValues: [expect.objectContaining({ value: 'Viton' })],
    }),
  ])
  const { propertyIds, stages } = templateNamed(platform, 'Dosing pump')
  expect(propertyIds).toContain(seals[0]!.id)
  expect(stages[1]!.propertyIds).toContain(seals[0]!.id)
})

test('the stages of a template are changed one by one', async ({ page, platform, signIn }) => {
  await signIn(people.productionManager, pageOf(platform, 'Impeller 40 mm', 'manager'))
  const names = page.getByRole('article').getByRole('heading', { level: 2 })
  const ofSetUp = page.getByRole('button', { name: 'Actions: Set-up' })
  await ofSetUp.press('Enter')
  await expect(page.getByRole('menu')).toBeFocused()
  // The first stage can't move up, which the arrow keys pass over.
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowDown', 'Enter']) await page.keyboard.press(key)
  await expect(names).toHaveText(['Turning', 'Set-up', 'Quality control'])
  await expect(ofSetUp).toBeFocused()
  await act(page, 'Set-up', 'Move up')
  await expect(names).toHaveText(['Set-up', 'Turning', 'Quality control'])
  await act(page, 'Turning', 'Move up')
  await expect(names).toHaveText(['Turning', 'Set-up', 'Quality control'])

  await page.getByRole('button', { name: 'Add stage' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Name *').fill('Washing')
  await choose(dialog.getByLabel('Category *'), 'Cleaning')
  await dialog.getByRole('radio', { name: 'Pieces production' }).check()
  await dialog.getByLabel('% Scraps').fill('101')
  await expect(dialog.getByText('Invalid number')).toBeVisible()
  await dialog.getByLabel('% Scraps').fill('1')
  const place = dialog.getByLabel('Sequence order number *')
  await expect(place).toHaveValue('4')
  await place.fill('1')
  platform.next('POST', 'stages', { lose: true })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(names).toHaveText(['Washing', 'Turning', 'Set-up', 'Quality control'])

  await act(page, 'Turning', 'Delete stage')
  await page.getByRole('button', { name: 'Confirm' }).press('Enter')
  await expect(names).toHaveText(['Washing', 'Set-up', 'Quality control'])
  await expect(ofSetUp).toBeFocused()
})

test('two people work on one template: stages are numbered anew, and a property stays as one of them has changed it', async ({
  join,
  page,
  platform,
  signIn,
}) => {
  const template = templateNamed(platform, 'Impeller 40 mm')
  const property = platform.records.templateProperties.get(template.propertyIds[0]!)
  const { required } = property
  await signIn(people.admin, pageOf(platform, template.name))
  const office = await join(people.productionManager, pageOf(platform, template.name, 'manager'))
  const describe = async (dialog: Locator, name: string) => {
    await dialog.getByLabel('Name *').filter({ visible: true }).last().fill(name)
    await choose(dialog.getByLabel('Category *').filter({ visible: true }), 'Quality control')
    await dialog.getByRole('radio', { name: 'Temporal production' }).filter({ visible: true }).check()
  }

  await act(page, template.name, 'Edit template')
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('group', { name: property.name }).getByLabel('Required').click()
  await dialog.getByRole('button', { name: 'Add stage' }).click()
  await describe(dialog, 'Mine')

  await office.getByRole('button', { name: 'Add stage' }).click()
  const other = office.getByRole('dialog')
  await describe(other, 'Theirs')
  await other.getByRole('button', { name: 'Add property' }).click()
  await choose(other.getByRole('group', { name: 'Property' }).getByLabel('Name *'), property.name)
  await other.getByRole('button', { name: 'Save' }).click()
  await expect(other).toBeHidden()

  await dialog.getByRole('button', { name: 'Next' }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  expect(template.stages.slice(-2).map(({ name }) => name)).toEqual(['Theirs', 'Mine'])
  expect(property.required).toBe(!required)
  const { stages } = platform.requests.findLast(({ method, path }) => method === 'PUT' && path.endsWith(`/${template.id}`))!.body as {
    stages: { sequenceOrderNumber: number }[]
  }
  expect(stages.map(({ sequenceOrderNumber }) => sequenceOrderNumber)).toEqual([1, 2, 3, 4, 5])
})

test('a stage is saved that others have moved behind a new one meanwhile', async ({ page, platform, signIn }) => {
  const template = templateNamed(platform, 'Impeller 40 mm')
  await signIn(people.admin, pageOf(platform, template.name))
  await act(page, 'Quality control', 'Edit stage')
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Name *').first().fill('Control')
  template.stages.splice(2, 0, { ...template.stages[0]!, id: 1, name: 'Theirs' })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  expect(template.stages.map(({ name }) => name)).toEqual(['Set-up', 'Turning', 'Theirs', 'Control'])
})

test('templates are filtered, hidden, cloned and deleted', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/prd/admin/templates')
  await act(page, 'Shaft 25 mm', 'Hide template')
  await page.getByRole('button', { name: 'Confirm' }).click()
  const row = page.getByRole('listitem').filter({ hasText: 'Shaft 25 mm' })
  await expect(row.getByRole('img', { name: 'Hidden' })).toBeVisible()

  await page.getByRole('button', { name: 'Filter' }).click()
  await page.getByLabel('Status').click()
  await page.getByRole('option', { name: 'Read only' }).click()
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('1 - 1 of 1')).toBeVisible()
  await page.getByRole('button', { name: 'Actions: Powder coating' }).click()
  await expect(page.getByRole('menuitem')).toHaveText(['Clone template'])
  await page.getByRole('menuitem').click()
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByLabel('Name *').first()).toHaveValue('Powder coating (copy)')
  await expect(dialog.getByLabel('Business unit - Line *')).toHaveValue('')
  await choose(dialog.getByLabel('Business unit - Line *'), 'Powder coating')
  await dialog.getByRole('button', { name: 'Next' }).click()
  platform.next('POST', 'productionTemplates', { lose: true })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  expect(platform.records.templates.where(({ name }) => name === 'Powder coating (copy)')).toHaveLength(1)
  expect(templateNamed(platform, 'Powder coating (copy)')).toMatchObject({ readOnly: false, visibilityStatus: 'INSTANTIABLE' })

  // Opened by its address, a page has none to go back to.
  await page.goto('about:blank')
  await page.goto(`${platform.address}/vorkanta-app/#${pageOf(platform, 'Shaft 25 mm')}`)
  await act(page, 'Shaft 25 mm', 'Delete template')
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page).toHaveURL(/#\/prd\/admin\/templates$/)
  expect(templateNamed(platform, 'Shaft 25 mm')).toBeUndefined()
})

test('of a long template only the open stage has a form, and what is wrong in another one is known', async ({ page, platform, signIn }) => {
  const pump = templateNamed(platform, 'Process pump, complete')
  pump.stages[2]!.categoryId = null
  await signIn(people.admin, pageOf(platform, pump.name))
  await act(page, pump.name, 'Edit template')
  const dialog = page.getByRole('dialog')
  const panels = dialog.locator('.stage-fold')
  await expect(panels).toHaveCount(12)
  await expect(dialog.locator('.stage-form')).toHaveCount(1)
  await expect(panels.nth(2).getByRole('img', { name: 'Invalid' })).toBeVisible()
  await dialog.getByRole('button', { name: 'Next' }).click({ force: true })
  await expect(panels.nth(2).getByLabel('Category *')).toBeFocused()

  const up = dialog.getByRole('button', { name: 'Move up: Bearings' })
  await up.press('Enter')
  await expect(panels.nth(1)).toContainText('Bearings')
  await expect(up).toBeFocused()
  await dialog.getByRole('button', { name: 'Delete stage: Bearings' }).click()
  await expect(panels.nth(1).getByRole('button', { name: '2 Shaft' })).toBeFocused()
})

test.describe('by touch', () => {
  test.use({ isMobile: true, hasTouch: true, viewport: { width: 390, height: 844 }, contextOptions: { reducedMotion: 'reduce' } })

  test('the editor can be read and used by everybody', async ({ page, platform, signIn }) => {
    await signIn(people.admin, pageOf(platform, 'Impeller 40 mm'))
    await act(page, 'Impeller 40 mm', 'Edit template')
    const dialog = page.getByRole('dialog')
    await dialog.getByRole('button', { name: '2 Turning' }).click()
    await expect(dialog.getByLabel('Pieces number')).toBeVisible()
    for (const width of [390, 1400]) {
      await page.setViewportSize({ width, height: 900 })
      await expect.poll(() => obstacles(page), String(width)).toEqual([])
    }
    await dialog.getByRole('button', { name: 'Next' }).click()
    await expect(dialog.getByRole('article')).toHaveCount(3)
    await expect.poll(() => obstacles(page)).toEqual([])
  })
})
