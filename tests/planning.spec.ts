import type { Page } from '@playwright/test'
import { act, expect, people, test } from './support.ts'

const dialog = (page: Page) => page.getByRole('dialog')
const save = (page: Page) => dialog(page).getByRole('button', { name: 'Save' }).click()
const tick = (page: Page, check: string, result: string) =>
  dialog(page).getByRole('group', { name: check }).getByRole('radio', { name: result }).check()

async function choose(page: Page, field: string, option: string) {
  await dialog(page).getByLabel(field).fill(option)
  await page.getByRole('option', { name: option }).first().click()
}
async function setPeriod(page: Page) {
  await dialog(page).getByLabel('Since *').click()
  await page.getByRole('button', { name: /^15 / }).last().click()
  await dialog(page).getByLabel('Since: Time').fill('9:00')
  await dialog(page).getByLabel('Until: Time').fill('11:30')
  await dialog(page).getByLabel('Until: Time').blur()
}

test('work is planned, taken, filled in, closed, reported and planned again', async ({ page, signIn, join, platform }) => {
  const [manager] = await Promise.all([
    join(people.maintenanceManager, '/mnt/manager/planning'),
    signIn(people.maintenanceAssistant, '/mnt/maintenance-assistant/planning'),
  ])
  await manager.getByRole('button', { name: 'New activity' }).click()
  await dialog(manager).getByLabel('Title').fill('Check the belt')
  await choose(manager, 'Item', 'Test bench A')
  await choose(manager, 'Category', 'Wear')
  await dialog(manager).getByLabel('Priority').click()
  await manager.getByRole('option', { name: 'High' }).click()
  await choose(manager, 'Maintenance Op.', 'Katarzyna')
  await setPeriod(manager)
  await dialog(manager).getByRole('button', { name: 'Add value' }).click()
  await dialog(manager).getByLabel('Value').fill('Tension')
  await dialog(manager).getByRole('button', { name: 'Add question' }).click()
  await dialog(manager).getByLabel('Question').fill('Which length?')
  await save(manager)
  await expect(manager.getByRole('heading', { name: 'Check the belt' })).toBeVisible()
  await expect(manager.getByText('PENDING', { exact: true })).toBeVisible()

  await page.getByRole('button', { name: 'Notifications: 1' }).click()
  await page.getByText('Valentina Orsatti').first().click()
  await act(page, 'Check the belt', 'Partecipate in the work')
  await page.getByRole('button', { name: 'Confirm' }).click()
  // Whoever looks at it sees what the others do.
  await expect(manager.getByText('OPENED', { exact: true })).toBeVisible()

  await act(manager, 'Check the belt', 'Close')
  await tick(manager, 'Tension', 'Executed with error')
  await dialog(manager).getByLabel('Which length?').fill('1250 mm')
  await act(page, 'Check the belt', 'Close')
  await tick(page, 'Tension', 'Executed with error')
  await dialog(page).getByLabel('Notes: Tension').fill('Too loose')
  // A report without an answer says so.
  await dialog(page).getByRole('button', { name: 'Save' }).press('Enter')
  await expect(dialog(page).getByLabel('Which length?')).toBeFocused()
  await dialog(page).getByLabel('Which length?').fill('1200 mm')
  await dialog(page).getByRole('button', { name: 'Add component' }).click()
  await expect(dialog(page).getByLabel('Component')).toBeFocused()
  await choose(page, 'Component', 'Drive belt')
  await save(page)
  await expect(dialog(page)).toHaveCount(0)
  await expect(page.getByRole('status')).toContainText('The activity is closed')
  // Who closes it too is told, and corrects that report.
  await save(manager)
  await expect(dialog(manager).getByRole('alert')).toContainText('Somebody else has changed this in the meantime')
  await save(manager)
  await expect(dialog(manager)).toHaveCount(0)
  await expect(manager.getByText('CLOSED', { exact: true })).toBeVisible()
  await expect(manager.getByText('Too loose')).toBeVisible()

  const download = page.waitForEvent('download')
  await act(page, 'Check the belt', 'Download report')
  expect((await download).suggestedFilename()).toBe('planned_activity_report.pdf')

  const helper = platform.records.users.first(({ surname }) => surname === 'Bellomi')!
  const { assistances } = platform.records.requests.first(({ title }) => title === 'Check the belt')!
  assistances.push({ ...assistances[0]!, userId: helper.id })
  await act(manager, 'Check the belt', 'Repeat')
  await expect(dialog(manager).getByLabel('Value')).toHaveValue('Tension')
  await setPeriod(manager)
  const wholeDay = dialog(manager).getByLabel('All working day')
  await dialog(manager).getByLabel('Until: Time').fill('8:00')
  await wholeDay.focus()
  await expect(dialog(manager).getByText('Invalid period')).toBeVisible()
  // The click that leaves a time counts, though the message goes or comes meanwhile.
  await dialog(manager).getByLabel('Until: Time').fill('11:30')
  await wholeDay.check()
  await wholeDay.uncheck()
  // The hours of whole days don't count.
  await dialog(manager).getByLabel('Until: Time').fill('8:00')
  await wholeDay.check()
  await save(manager)
  await expect(manager.getByText('PENDING', { exact: true })).toBeVisible()
  await expect(manager.getByText('Too loose')).toHaveCount(0)
  const [done, again] = platform.records.requests.where(({ title }) => title === 'Check the belt')
  expect([done!.currentStatus, again!.currentStatus, again!.assistances.length]).toEqual(['CLOSED', 'PENDING', 2])
  expect(platform.records.activities.get(done!.activityId!).questions[0]!.value).toBe('1250 mm')
})

test('work that is due on a day without a time is due at its end', async ({ page, signIn }) => {
  await signIn(people.maintenanceManager, '/mnt/manager/planning')
  await page.getByRole('button', { name: 'New activity' }).click()
  const deadline = dialog(page).getByRole('radio', { name: 'To be done before a certain date' })
  await deadline.check()
  await dialog(page).getByLabel('Expiration date').click()
  await page.getByRole('button', { name: /^20 / }).last().click()
  const time = dialog(page).getByRole('textbox', { name: 'Time' })
  for (const [typed, shown] of [
    [undefined, '23:59'],
    ['', '23:59'],
    ['8', '08:00'],
    ['0', '00:00'],
  ]) {
    if (typed !== undefined) await time.fill(typed)
    await time.blur()
    await expect(time).toHaveValue(shown!)
  }
  // Nor has the end of whole days a time.
  const period = dialog(page).getByRole('radio', { name: 'To be carried out' })
  await period.check()
  await deadline.check()
  await expect(time).toHaveValue('23:59')
  // Whoever only looks at the other type changes nothing.
  await period.check()
  await expect(dialog(page).getByLabel('Until: Time')).toHaveValue('00:00')
  await deadline.check()
  await time.fill('8')
  await period.check()
  await dialog(page).getByLabel('All working day').check()
  await deadline.check()
  await expect(time).toHaveValue('23:59')
})

test('the months of a calendar follow each other, from today on', async ({ page, platform, signIn }) => {
  await signIn(people.maintenanceManager, '/mnt/manager/planning')
  const today = new Date().toLocaleDateString('en-GB', { day: 'numeric', month: 'long', timeZone: 'Europe/Rome' })
  await expect(page.getByRole('region', { name: today }).getByRole('article').first()).toBeInViewport()
  // A chosen day doesn't hold its month back.
  await page.getByRole('button', { name: /^12 / }).click()
  await expect(page.getByRole('region', { name: / 12 / })).toBeInViewport()
  // One may choose before the month is here.
  platform.next('GET', 'planning', { delay: 3000 })
  await page.getByRole('button', { name: 'Next month' }).click()
  await expect(page.getByRole('button', { name: /^12 /, pressed: true })).toHaveCount(0)
  await page.getByRole('button', { name: /^20 / }).click()
  await expect(page.getByRole('region', { name: / 20 / })).toBeInViewport()
  // A phone that is turned, or a window beside another one, shows a week of the same month.
  await page.getByRole('button', { name: 'Next month' }).click()
  await page.setViewportSize({ width: 800, height: 800 })
  const now = new Date()
  await expect(page.getByRole('heading', { name: /^W\d/ })).toContainText(
    new Date(now.getFullYear(), now.getMonth() + 2, 1).toLocaleDateString('en-GB', { month: 'long' }),
  )
  await page.getByRole('button', { name: 'List view' }).click()
  await expect(page.getByText('1 - 10 of')).toBeVisible()
})

test('an activity whose item was deleted leads to no item', async ({ page, platform, signIn }) => {
  const request = platform.records.requests.first(
    ({ title, currentStatus }) => title === 'Grease spindle bearings' && currentStatus === 'ACCEPTED',
  )!
  platform.records.items.remove(platform.records.items.get(request.itemId))
  await signIn(people.maintenanceAssistant, `/mnt/maintenance-assistant/planning/${request.activityId}`)
  const box = page.locator('section').filter({ has: page.getByRole('heading', { name: 'Item', exact: true }) })
  await expect(box).toHaveText('Item -')
  await expect(box.getByRole('link')).toHaveCount(0)
})

test.describe('in a hall without a network', () => {
  test.use({ viewport: { width: 390, height: 800 }, hasTouch: true })

  test('nothing that was ticked off is lost, neither one’s own nor the colleague’s', async ({ page, context, signIn, platform }) => {
    const request = platform.records.requests.first(
      ({ title, currentStatus }) => title === 'Grease spindle bearings' && currentStatus === 'ACCEPTED',
    )!
    const activity = platform.records.activities.get(request.activityId)
    activity.checkList.forEach(check => {
      check.value = null
    })
    await signIn(people.maintenanceAssistant, `/mnt/maintenance-assistant/planning/${activity.id}?tab=REPORT`)
    await page.getByRole('button', { name: 'Fill' }).click()
    await context.setOffline(true)
    await tick(page, 'Old grease wiped away', 'Executed successfully')
    await save(page)
    await expect(dialog(page).getByRole('alert')).toBeVisible()

    // The phone has been locked, and has thrown the page away.
    for (const check of activity.checkList.slice(0, 2)) check.value = 'UNDONE'
    await context.setOffline(false)
    await page.reload()
    await page.getByRole('button', { name: 'Fill' }).click()
    await expect(dialog(page).getByText('These entries were not saved yet')).toBeVisible()
    await tick(page, 'Both nipples greased', 'Not executed')
    await save(page)
    await expect(dialog(page).getByRole('alert').locator('b')).toHaveText(['Checklist: Old grease wiped away'])
    await save(page)
    await expect(dialog(page)).toHaveCount(0)
    expect(activity.checkList.map(({ value }) => value)).toEqual(['UNDONE', 'SUCCESSFULLY_DONE', 'UNDONE', null])

    await page.getByRole('button', { name: 'Fill' }).click()
    await expect(dialog(page).getByText('Both nipples greased')).toBeVisible()
    await expect(dialog(page).getByText('These entries were not saved yet')).toHaveCount(0)
  })

  test('a form sends what was entered in it, and a closure whose answer was lost is done', async ({ page, context, signIn, platform }) => {
    const { records } = platform
    const request = records.requests.first(
      ({ title, currentStatus }) => title === 'Grease spindle bearings' && currentStatus === 'ACCEPTED',
    )!
    const activity = records.activities.get(request.activityId)
    for (const check of activity.checkList) check.value = null
    for (const entry of request.assistances) entry.duration = null
    activity.questions = []
    await signIn(people.maintenanceAssistant, `/mnt/maintenance-assistant/planning/${activity.id}?tab=REPORT`)
    const unsaved = dialog(page).getByText('These entries were not saved yet')
    const checks = activity.checkList.map(({ entry }) => entry)

    await act(page, request.title, 'Close')
    for (const check of checks) await tick(page, check, 'Executed successfully')
    await dialog(page).getByLabel('Until: Time').fill('23:59')
    await context.setOffline(true)
    await save(page)
    await expect(dialog(page).getByRole('alert')).toBeVisible()
    await context.setOffline(false)
    await page.reload()

    // Neither the working time that the closure proposed nor its checks are the business of another form.
    await page.getByRole('button', { name: 'Fill' }).click()
    await tick(page, checks[0]!, 'Not executed')
    await expect(unsaved).toHaveCount(0)
    await save(page)
    await expect(dialog(page)).toHaveCount(0)
    expect([activity.checkList.map(({ value }) => value), request.assistances.map(({ duration }) => duration)]).toEqual([
      checks.map((_, index) => (index ? null : 'UNDONE')),
      request.assistances.map(() => null),
    ])

    await act(page, request.title, 'Close')
    await expect(unsaved).toBeVisible()
    await save(page)
    await expect(dialog(page).getByRole('alert')).toContainText('Somebody else has changed this in the meantime')
    platform.next('POST', 'closure', { lose: true })
    await save(page)
    await expect(dialog(page)).toHaveCount(0)
    expect([request.currentStatus, ...activity.checkList.map(({ value }) => value)]).toEqual([
      'CLOSED',
      ...checks.map(() => 'SUCCESSFULLY_DONE'),
    ])
  })

  test('a lost answer leaves the calendar usable, week by week', async ({ page, signIn, platform }) => {
    platform.next('GET', '/vorkanta-planned-maintenance/v1/planning', { status: 503 })
    platform.next('GET', 'planning/calendar', { status: 503 })
    platform.next('GET', 'planning/calendar', { status: 503 })
    await signIn(people.maintenanceAssistant, '/mnt/maintenance-assistant/planning')
    const reload = page.getByRole('main').getByRole('button', { name: 'Reload' })
    await expect(reload).toBeVisible()
    await reload.click()
    await expect(page.getByRole('heading', { name: 'Grease spindle bearings' })).toBeVisible()
    // Without the numbers of the days, one that has more looks whole.
    await expect(page.getByText('Some activities may be missing')).toBeVisible()
    await reload.click()
    await expect(page.getByText('Some activities may be missing')).toHaveCount(0)
    const week = page.getByRole('heading', { name: /^W\d/ })
    const first = await week.textContent()
    await page.getByRole('button', { name: /^W\d/ }).last().click()
    await expect(week).not.toHaveText(first!)
    await page.getByRole('button', { name: /^W\d/ }).first().click()
    await expect(page.getByRole('heading', { name: 'Grease spindle bearings' })).toBeVisible()
  })
})
