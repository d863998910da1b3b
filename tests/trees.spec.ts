import type { Locator, Page } from '@playwright/test'
import { test } from './gallery.ts'
import { expect, people } from './support.ts'

// One worker builds the gallery once for all of them.
test.describe.configure({ mode: 'default' })

const sample = (page: Page, title: string) => page.locator('.card').filter({ has: page.getByRole('heading', { name: title }) })
/** The others may be there before it. */
const firstTree = (page: Page) => page.locator('.card').first().getByRole('tree')
const row = (tree: Page | Locator, name: string) => tree.getByRole('treeitem', { name: `${name}, ` })
const expectCurrent = (tree: Locator, name: string) =>
  expect
    .poll(async () =>
      tree
        .page()
        .locator(`[id="${await tree.getAttribute('aria-activedescendant')}"]`)
        .getAttribute('aria-label'),
    )
    .toMatch(name)
const fold = (item: Locator) => item.getByRole('button', { name: /^(Expand|Collapse)$/ }).click()

test('the items tree remembers what was open, loads the rest on demand and survives a lost request', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/gallery?show=trees')
  const tree = firstTree(page)
  await fold(row(tree, 'Montelago plant'))
  await expect(row(tree, 'Tool store')).toBeVisible()

  platform.next('GET', 'items', { status: 503 })
  await fold(row(tree, 'Tool store'))
  await expect(row(tree, 'Tool store')).toHaveAttribute('aria-expanded', 'false')
  await fold(row(tree, 'Tool store'))
  await expect(row(tree, 'Cabinet 10')).toBeVisible()
  await expect(row(tree, 'Cabinet 11')).toHaveCount(0)
  await tree.getByText('Show others').click()
  await expectCurrent(tree, 'Cabinet 11')
  await tree.press('ArrowDown')
  await expectCurrent(tree, 'Cabinet 12')

  await page.reload()
  await expect(row(tree, 'Cabinet 10')).toBeVisible()

  // The deletion moves the next child up into the page that is shown.
  await row(tree, 'Cabinet 1').getByRole('button', { name: 'Actions' }).click()
  await page.getByText('Delete item').click()
  const question = page.getByRole('dialog', { name: 'Confirm' })
  await expect(question).toContainText('This action will delete all related sub-item')
  await question.getByRole('button', { name: 'Confirm' }).click()
  await expect(row(tree, 'Cabinet 11')).toBeVisible()
  await expect(row(tree, 'Cabinet 1')).toHaveCount(0)
  await expect(row(tree, 'Cabinet 2').getByRole('button', { name: 'Actions' })).toBeFocused()
})

test('a copy appears in the tree where it went', async ({ page, signIn }) => {
  await signIn(people.admin, '/gallery?show=trees')
  const tree = firstTree(page)
  await fold(row(tree, 'Casteldoro depot'))
  await row(tree, 'Forklift 3').getByRole('button', { name: 'Actions' }).click()
  await page.getByText('Clone branch').click()
  const dialog = page.getByRole('dialog', { name: 'Clone branch' })
  await row(dialog, 'Returns').click()
  await expect(row(dialog, 'Returns')).toBeChecked()
  // Whoever searches saves nothing.
  await dialog.getByRole('searchbox').press('Enter')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await fold(row(tree, 'Returns'))
  await expect(row(tree, 'Forklift 3')).toHaveCount(2)
})

test('a tree works by keyboard', async ({ page, signIn }) => {
  await signIn(people.admin, '/gallery?show=trees')
  const tree = sample(page, 'One item').getByRole('tree')
  await tree.press('End')
  await tree.press('ArrowRight')
  await expect(row(tree, 'Machining')).toBeVisible()
  for (const [key, name] of [
    ['ArrowRight', 'Assembly'],
    ['ArrowDown', 'Finished goods'],
    ['ArrowLeft', 'Montelago plant'],
    ['Home', 'Casteldoro depot'],
    ['ArrowDown', 'Montelago plant'],
  ] as const) {
    await tree.press(key)
    await expectCurrent(tree, name)
  }
  await tree.press('Space')
  await expect(page.getByRole('heading', { name: 'One item, Montelago plant' })).toBeVisible()
  await tree.press('ArrowLeft')
  await expect(row(tree, 'Machining')).toHaveCount(0)
  await tree.press('Enter')
  await expect(page.getByRole('heading', { name: 'One item, none' })).toBeVisible()
})

test('the item that is being edited can be neither chosen nor opened', async ({ page, signIn }) => {
  await signIn(people.admin, '/gallery?show=trees')
  const edited = row(sample(page, 'One item'), 'Casteldoro depot')
  // It may still move while the trees above it load.
  await expect(() => edited.click({ force: true, timeout: 1000 })).toPass()
  await expect(edited.getByRole('img', { name: 'Current item' })).toBeVisible()
  await expect(edited.getByRole('button')).toHaveCount(0)
  await expect(page.getByRole('heading', { name: 'One item, none' })).toBeVisible()
})

test('the lines of a unit are ticked together, and one by one', async ({ page, signIn }) => {
  await signIn(people.admin, '/gallery?show=trees')
  const tree = sample(page, 'Lines of a SKU').getByRole('tree')
  await row(tree, 'Turning line 1').click()
  await expect(row(tree, 'Machining')).toHaveAttribute('aria-checked', 'mixed')
  await row(tree, 'Machining').click()
  await expect(row(tree, 'Milling line')).toBeChecked()
  await row(tree, 'Machining').click()
  await expect(row(tree, 'Turning line 1')).not.toBeChecked()
})

test('an administrator gives a user roles on a branch', async ({ page, signIn }) => {
  await signIn(people.admin, '/gallery?show=trees')
  const tree = sample(page, 'Roles of a person').getByRole('tree')
  const depot = row(tree, 'Casteldoro depot')
  await fold(depot)
  await row(tree, 'Returns').click()
  await expect(row(tree, 'Returns').getByRole('checkbox')).toHaveCount(3)
  await depot.getByText('Casteldoro depot').click()
  await expect(row(tree, 'Forklift 3')).toBeChecked()
  await expect(row(tree, 'Forklift 3')).toBeDisabled()
  await depot.getByRole('checkbox', { name: 'Supervisor' }).click()
  await expect(row(tree, 'Returns').getByRole('checkbox', { name: 'Supervisor' })).not.toBeChecked()
  await depot.getByText('Casteldoro depot').click()
  await expect(row(tree, 'Returns')).not.toBeChecked()
})

test('a tree of thousands finds, scrolls and counts', async ({ page, signIn }) => {
  await signIn(people.admin, '/gallery?show=treeFilters')
  const destination = sample(page, 'Destination')
  await destination.getByLabel('Search item...').fill('gauge 50.9')
  await expect(row(destination, 'Gauge 50.96')).toBeVisible({ timeout: 30_000 })
  await expect(row(destination, 'Cabinet 49')).toHaveCount(0)
  await destination.getByLabel('Search item...').fill('')
  await expect(row(destination, 'Casteldoro depot')).toBeVisible()
  await destination.getByRole('tree').press('End')
  await expect(row(destination, 'Tap 50.95')).toBeInViewport()
  await expect(row(destination, 'Casteldoro depot')).toHaveCount(0)

  const customer = sample(page, 'Maintenance')
  await expect(customer.getByRole('button', { name: '9 Selected items' })).toBeVisible()
})
