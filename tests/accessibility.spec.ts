/*
 * Opens groups of pages as a user with a fitting role and expects `obstacles` to find nothing,
 * first on a wide screen, then at phone size. There it also opens the dialogs behind the add and
 * edit buttons and examines them in the same way.
 */
import { obstacles } from './obstacles.ts'
import { expect, people, test } from './support.ts'

/**
 * Each row becomes one test with a single sign-in. Addresses are what follows the `#`, including
 * the parameters that select a tab or a warehouse.
 */
const parts: [pages: string, who: keyof typeof people, addresses: string[]][] = [
  ['users and contacts', 'admin', ['/home', '/users', '/users-cost', '/contacts', '/contacts/60001']],
  ['SKUs', 'admin', ['/sku', '/sku/65001']],
  [
    'production templates',
    'productionManager',
    ['/prd/manager/templates', '/prd/manager/templates/75001', '/prd/manager/templates/75005?tab=STAGES'],
  ],
  ['customers and settings', 'admin', ['/customers', '/customers/1031/users', '/settings', '/informations']],
  ['groups of the platform', 'superAdmin', ['/super/home', '/super/groups', '/super/users/salesAgents', '/super/users?groupId=77']],
  [
    'warehouses',
    'warehouseManager',
    ['/wrh/manager/warehouses?warehouseId=10056', '/wrh/manager/products/82001?warehouseId=10056', '/wrh/manager/movements'],
  ],
  [
    'documents',
    'admin',
    [
      '/dctx/admin/documents',
      '/dctx/admin/documents/53002',
      '/dctx/admin/documents/53002?tab=VERSIONS',
      '/items/10004?tab=MODULES&moduleTab=DCTX',
    ],
  ],
  [
    'telemetry',
    'admin',
    ['/tel/admin/items', '/tel/admin/items/10004', '/tel/admin/items/10004?pageType=GRAPHS', '/tel/admin/maps', '/tel/admin/maps/230001'],
  ],
  ['lines and finished productions', 'productionManager', ['/prd/manager/lines', '/prd/manager/lines/10038', '/prd/manager/archive']],
]

// By touch, as on a phone and on a line's screen; what is still fading in is hard to read.
test.use({ isMobile: true, hasTouch: true, contextOptions: { reducedMotion: 'reduce' } })
/**
 * A soft failure is recorded and the test goes on, so one run reports the obstacles of all
 * addresses in a row. The plain `expect` calls still stop the test.
 */
const softly = expect.configure({ soft: true })

for (const [pages, who, addresses] of parts) {
  test(`${pages} can be read and used by everybody`, async ({ page, platform, signIn }) => {
    // A long way for a busy machine.
    test.slow()
    await signIn(people[who])
    const dialog = page.getByRole('dialog')
    const loading = page.getByRole('status', { name: 'Loading' }).or(page.locator('.q-skeleton'))
    for (const address of addresses) {
      await page.setViewportSize({ width: 1400, height: 900 })
      await page.goto(`${platform.address}/vorkanta-app/#${address}`)
      await expect(loading).toHaveCount(0)
      // Polling gives the page time to settle, and the address in the message tells which page
      // failed.
      await softly.poll(() => obstacles(page), address).toEqual([])

      // The page stays open while it shrinks, so this also covers the change of layout.
      await page.setViewportSize({ width: 390, height: 844 })
      await softly.poll(() => obstacles(page), `${address} on a phone`).toEqual([])
      for (const opener of await page
        .getByRole('main')
        .getByRole('button', { name: /^(?:Add|Edit|Add version|New document)(?:: |$)/ })
        .all()) {
        await opener.click()
        await expect(dialog).toBeVisible()
        await expect(loading).toHaveCount(0)
        // The heading tells the dialogs of one address apart in the report.
        await softly.poll(() => obstacles(page), `${address}, ${await dialog.getByRole('heading').first().innerText()}`).toEqual([])
        // An open branch of a tree can be closed too.
        await dialog.getByRole('button', { name: 'Close' }).last().click()
        // The next button can only be clicked once this dialog is gone.
        await expect(dialog).toHaveCount(0)
      }
    }
  })
}
