import { expect, people, test } from './support.ts'

test('two people on one line see the same', async ({ browser, page, platform, signIn }) => {
  const run = platform.records.productions.first(({ endTime }) => !endTime)
  await signIn(people.productionManager, `/prd/manager/lines/${run!.lineId}`)
  const current = page.locator('[aria-current=step]')
  await expect(current).toContainText('Production')
  await expect(current).toContainText('In progress')

  // Somebody else moves the production on.
  const other = await browser.newContext()
  const stage = run!.stages.find(({ status }) => status === 'ACTIVE')!
  const session = await other.request.post(`${platform.address}/q6e-auth-web/v1/login`, { data: { username: people.admin, password: 'Demo2026' } })
  const { accessToken } = await session.json() as { accessToken: string }
  await other.request.post(`${platform.address}/vorkanta-production/v1/productionInstances/${run!.id}/nextStage`, {
    headers: { Authorization: accessToken }, data: { stageId: stage.id },
  })
  await other.close()
  await expect(current).toContainText('Quality control')

  await page.getByRole('button', { name: 'Pause' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(current).toContainText('In pause')
})
