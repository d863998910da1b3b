import type { Page } from '@playwright/test'
import axe from 'axe-core'
import { expect, people, test } from './support.ts'

const addresses: [who: keyof typeof people, addresses: string[]][] = [
  ['admin', ['/home', '/users', '/users-cost', '/contacts', '/contacts/60001', '/customers', '/customers/1031/users', '/settings', '/informations']],
  ['superAdmin', ['/super/home', '/super/groups', '/super/users/salesAgents', '/super/users?groupId=77']],
]

// What is still fading in is hard to read.
test.use({ contextOptions: { reducedMotion: 'reduce' } })
const softly = expect.configure({ soft: true, timeout: 3000 })

/** What keeps somebody from reading or using the screen, each with the elements at fault. */
async function obstacles(page: Page) {
  await page.evaluate(axe.source)
  return page.evaluate(async () => {
    const { violations } = await (globalThis as unknown as { axe: typeof axe }).axe.run()
    return violations.map(({ id, nodes }) => `${id}: ${nodes.map(node => node.html).join(' ')}`)
  })
}

for (const [who, all] of addresses) {
  test(`the pages of the ${who} can be read and used by everybody`, async ({ page, platform, signIn }) => {
    await signIn(people[who])
    const main = page.getByRole('main')
    const dialog = page.getByRole('dialog')
    for (const address of all) {
      await page.setViewportSize({ width: 1400, height: 900 })
      await page.goto(`${platform.address}/vorkanta-app/#${address}`)
      await expect(main.getByRole('status', { name: 'Loading' }).or(main.locator('.q-skeleton'))).toHaveCount(0)
      await softly.poll(() => obstacles(page), address).toEqual([])

      await page.setViewportSize({ width: 390, height: 844 })
      const add = main.getByRole('button', { name: 'Add', exact: true })
      const adds = await add.isVisible()
      if (adds) await add.click()
      await expect(dialog.getByRole('button', { name: 'Save' })).toHaveCount(adds ? 1 : 0)
      await softly.poll(() => obstacles(page), `${address} on a phone`).toEqual([])
      if (adds) await dialog.getByRole('button', { name: 'Close' }).click()
      await expect(dialog).toHaveCount(0)
    }
  })
}
