/*
 * Opens the users page with a stored session and holds what is loaded before the page becomes
 * usable to a limit of files and bytes, then checks that the rest still arrives.
 */
import { markUsable, storedSession } from '../scripts/bench/start/visitor.ts'
import { expect, test } from './support.ts'

test('the first page comes in few pieces, and what nobody waits for comes after it', async ({ page, platform }) => {
  // Init scripts run before the page's own, so it finds the session at once and no sign-in is
  // counted.
  await page.addInitScript(({ name, value }) => localStorage.setItem(name, value), await storedSession(platform.address))
  await page.addInitScript(markUsable)
  await page.goto(`${platform.address}/vorkanta-app/#/users`)
  const [usable, files] = (await (
    await page.waitForFunction(() => {
      const [mark] = performance.getEntriesByName('usable')
      const all = [
        ...performance.getEntriesByType('navigation'),
        ...performance.getEntriesByType('resource'),
      ] as PerformanceResourceTiming[]
      // Without the mark this is undefined, and waitForFunction tries again.
      return mark && ([mark.startTime, all.map(({ name, startTime, transferSize }) => ({ name, startTime, transferSize }))] as const)
    })
  ).jsonValue()) as [number, Pick<PerformanceResourceTiming, 'name' | 'startTime' | 'transferSize'>[]]

  const first = files.filter(file => file.startTime < usable)
  const names = first.map(({ name }) => name).join('\n')
  // The names go along as the message, so a failure tells which files were loaded.
  expect(first.length, names).toBeLessThanOrEqual(25)
  expect(
    first.reduce((sum, { transferSize }) => sum + transferSize, 0),
    names,
  ).toBeLessThanOrEqual(300_000)

  // Pictures, notices and calls do come.
  await expect(page.locator('article img').first()).toBeVisible()
  await expect.poll(() => platform.requests.some(({ path }) => path.endsWith('/notifications/unreadNumber'))).toBe(true)
})
