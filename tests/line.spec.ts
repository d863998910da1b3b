/*
 * Follows productions through their stages on a line, up to the summary in the archive and their
 * deletion. A test takes a run from platform.records and changes it in place, and the platform
 * answers from these same objects, so a change has to come before the request that should meet it,
 * often a press on "Reload". What people do in the page can be read back from the same run. Where
 * two people matter, join opens a page for the second, and the tests check what each sees of the
 * other's work.
 */
import type { Platform } from '../platform/server.ts'
import type { Page } from '@playwright/test'
import { confirm, expect, people, press, test } from './support.ts'

/**
 * The text narrows the role down, so that another status on the page does not make the locator
 * ambiguous.
 */
const status = (page: Page) => page.getByRole('status').filter({ hasText: 'Stage' })

const lineNamed = ({ records }: Platform, name: string) => records.items.first(item => item.name === name)!.id
/**
 * Several productions can name the same line over time; the one without an endTime is the one that
 * still runs.
 */
const runOn = (platform: Platform, name: string) =>
  platform.records.productions.first(run => run.lineId === lineNamed(platform, name) && !run.endTime)!
/** The last one with materials to book. */
function endedRun({ records }: Platform) {
  const run = records.productions
    .where(
      ({ lineId, endTime, archived, skuId }) =>
        lineId !== null && endTime !== null && !archived && Boolean(records.skus.find(skuId)?.materials),
    )
    .at(-1)!
  // Marks the materials as not yet booked, whatever the record said before. The summary test
  // relies on this for "Movements not completed" and for the button that carries them out.
  run.manufactured = false
  return run
}

test('work on a line rests, goes on, and ends no stage whose required values are missing', async ({ page, platform, signIn }) => {
  const run = runOn(platform, 'Turning line 1')
  // The first stage is skipped: the second is the one in progress when the test begins, and the
  // third follows it.
  const [, turning, control] = run.stages
  await signIn(people.operator, `/prd/operator/lines/${run.lineId}`)
  await expect(status(page)).toContainText('In progress')
  // By keyboard, which then stands on the way back.
  await page.getByRole('button', { name: 'Pause' }).press('Enter')
  // Focus is checked at each step because the button just used disappears. It passes to "Confirm"
  // and then to "Resume", so the keyboard never loses its place.
  await expect(page.getByRole('button', { name: 'Confirm' })).toBeFocused()
  await page.keyboard.press('Enter')
  await expect(status(page)).toContainText('In pause')
  await expect(page.getByRole('button', { name: 'Resume' })).toBeFocused()
  // Nothing else can be begun before the page shows what has come of it.
  platform.next('GET', `lines/${run.lineId}`, { delay: 3000 })
  // The delayed answer opens a gap of three seconds after the confirmation. The value buttons must
  // be disabled within it and come back once the status says "In progress" again.
  await confirm(page, 'Resume')
  await expect(page.getByRole('button', { name: /^Add value:/ })).toBeDisabled()
  await expect(status(page)).toContainText('In progress')
  await expect(page.getByRole('button', { name: /^Add value:/ })).toBeEnabled()
  // Each pause is a break of the stage, and resuming must close the latest one.
  expect(turning!.breaks.at(-1)!.endTime).not.toBeNull()

  const property = turning!.ipcList[0]!.properties[0]!
  // One required property with a single null value is enough to hold the stage back: the message
  // appears and the region of the same stage stays.
  Object.assign(property, { required: true, values: [{ value: null }] })
  await confirm(page, 'Next stage')
  await expect(page.getByText('Some required properties have no value yet.')).toBeVisible()
  await expect(page.getByRole('region', { name: turning!.name })).toBeVisible()

  // Every property of each control gets a value, so that nothing required is left open and the
  // same button now leads on.
  for (const { properties } of turning!.ipcList) for (const entry of properties) entry.values = [{ value: 25 }]
  await confirm(page, 'Next stage')
  await expect(page.getByRole('region', { name: control!.name })).toBeVisible()
  await expect(page).toHaveURL(new RegExp(`stageId=${control!.id}$`))
  await expect(page.getByRole('button', { name: 'Finish production' })).toBeVisible()
})

test('what a stage still asks for stands first, and a notice leads to the fields', async ({ page, platform, signIn }) => {
  const run = runOn(platform, 'Turning line 1')
  const { ipcList: controls, properties } = run.stages[1]!
  // The new property borrows its remaining fields from an existing one, but has its own id and its
  // own values array, so filling it in does not touch the original.
  properties.push({ ...controls[0]!.properties[0]!, id: 1, name: 'Coolant', required: true, values: [{ value: null }] })
  // The values are emptied one by one rather than dropped, which keeps the number of fields in the
  // form as it was.
  for (const { properties } of controls) for (const property of properties) property.values = property.values.map(() => ({ value: null }))
  await signIn(people.operator, `/prd/operator/lines/${run.lineId}`)
  await expect(page.getByText('Perform sampling: IPC 1, 2')).toBeVisible()
  await press(page, 'Fill in: IPC')
  const form = page.getByRole('dialog', { name: 'Edit properties' })
  // One field of the first control is filled, and the notice shrinks from "IPC 1, 2" to "IPC 2".
  await form.getByLabel(`${controls[0]!.properties[0]!.name} 1`).first().fill('40')
  await press(page, 'Save')
  await expect(form).toHaveCount(0)
  await expect(page.getByText('Perform sampling: IPC 2')).toBeVisible()

  await expect(page.getByText('Required: Coolant')).toBeVisible()
  await press(page, 'Fill in: Properties')
  await form.getByLabel('Coolant').last().fill('8')
  await press(page, 'Save')
  await expect(page.getByText('Required: Coolant')).toHaveCount(0)

  // Notices are published under a user's vrkId, while people.operator holds the email, so the
  // record has to be looked up.
  const { vrkId } = platform.records.users.first(user => user.email === people.operator)!
  platform.publish(vrkId, {
    code: 'VORKANTA.PRODUCTION.IPC',
    info: { productionType: 'LINE', lineId: run.lineId },
    roles: ['USER.PRD.PRD_OPERATOR'],
  })
  await page.getByRole('button', { name: 'Notifications: 1' }).click()
  await page.getByRole('dialog', { name: 'Notifications' }).getByText('Perform sampling').click()
  // A locator is looked up anew each time it is used, so this is the form as the notice has opened
  // it, not the one closed before.
  await expect(form).toBeVisible()
})

test('what a production still asks for stands first while its last stage runs', async ({ platform, signIn, page }) => {
  const run = runOn(platform, 'Milling line')
  const [property] = run.properties
  // The production keeps one property only, a required text without a value, so the notice can
  // name nothing but "Batch".
  Object.assign(run, { properties: [{ ...property, name: 'Batch', valueType: 'STRING', required: true, values: [{ value: null }] }] })
  await signIn(people.productionManager, `/prd/manager/lines/${run.lineId}`)
  await expect(status(page)).toContainText('In progress')
  // The status is awaited first, so this speaks of a loaded page: while an earlier stage runs, the
  // production's own gaps are not yet asked for.
  await expect(page.getByText('Required: Batch')).toHaveCount(0)

  // All stages are concluded and freed of their own demands before the last is set to ACTIVE. The
  // other way round, the loop would conclude that one too.
  for (const stage of run.stages) Object.assign(stage, { status: 'CONCLUDED', properties: [], ipcList: [] })
  run.stages.at(-1)!.status = 'ACTIVE'
  await press(page, 'Reload')
  await expect(page.getByText('Required: Batch')).toBeVisible()
  await press(page, `Edit properties: ${run.processOrder}`)
  await page.getByRole('textbox', { name: 'Batch' }).fill('L-2211')
  await press(page, 'Save')
  await expect(page.getByText('Required: Batch')).toHaveCount(0)
})

test('two people on one line see the same, and neither is torn from what he does', async ({ page, platform, signIn, join }) => {
  const run = runOn(platform, 'Milling line')
  const [first, second, third] = run.stages
  // With values in all controls of the second stage, nothing required can stop "Next stage" later
  // on.
  for (const { properties } of second!.ipcList) for (const property of properties) property.values = [{ value: 25 }]
  // Both pages load side by side. Only the joined page is taken from the result, as signIn works
  // on the page that the test already has.
  const [other] = await Promise.all([
    join(people.admin, `/prd/admin/lines/${run.lineId}`),
    signIn(people.productionManager, `/prd/manager/lines/${run.lineId}?stageId=${first!.id}`),
  ])
  await expect(page.getByRole('region', { name: first!.name })).toBeVisible()
  // Asked about the stage that ran then.
  await press(other, 'Next stage')
  await expect(other.getByRole('dialog')).toBeVisible()

  await press(page, `Stage 2: ${second!.name}, In progress`)
  await confirm(page, 'Next stage')
  await expect(page.getByRole('region', { name: third!.name })).toBeVisible()
  // The open dialog hides the rest of the page from the accessibility tree. The region is
  // therefore looked for among hidden elements, and attached is all that can be asked of it.
  await expect(other.getByRole('region', { name: third!.name, includeHidden: true })).toBeAttached()
  await press(other, 'Confirm')
  await expect(other.getByText('The production has moved on in the meantime.')).toBeVisible()
  await expect(status(other)).toContainText('In progress')
  // The late confirmation was meant for the second stage. Had it counted for the third, which runs
  // by now, the production could have ended.
  expect(run.endTime).toBeNull()

  // One person looks back at the first stage while the other pauses the third. After "Reload" the
  // new state shows in the list of stages, but the view stays on the first.
  await press(other, `Stage 1: ${first!.name}, Finished`)
  await confirm(page, 'Pause')
  await press(other, 'Reload')
  await expect(other.getByRole('button', { name: `Stage 3: ${third!.name}, In pause` })).toBeVisible()
  await expect(other.getByRole('region', { name: first!.name })).toBeVisible()
})

test('whoever is writing when the production ends can finish that', async ({ page, platform, signIn, join }) => {
  const run = runOn(platform, 'Milling line')
  // Emptying the stages and the production, and taking away its SKU, leaves nothing that would
  // have to be filled in or booked before the end.
  for (const stage of run.stages) Object.assign(stage, { properties: [], ipcList: [] })
  Object.assign(run, { properties: [], skuId: null })
  const last = run.stages.at(-1)!
  const other = await join(people.productionManager, `/prd/manager/lines/${run.lineId}`)
  // The production is brought to its last stage before the second person opens that stage, so that
  // the note belongs to the stage that is about to end.
  await confirm(other, 'Next stage')
  await signIn(people.admin, `/prd/admin/lines/${run.lineId}?stageId=${last.id}`)
  await page.getByRole('region', { name: 'Notes' }).getByRole('button', { name: 'Add note' }).click()
  await page.getByRole('dialog').getByLabel('Notes').fill('Tool changed')

  await confirm(other, 'Finish production')
  // The note's dialog is still open above the page, hence the hidden heading. The page beneath it
  // has already changed to "No work" and dropped the stage from its address.
  await expect(page.getByRole('heading', { name: 'No work', includeHidden: true })).toBeAttached()
  await expect(page).toHaveURL(new RegExp(`lines/${run.lineId}$`))
  await press(page, 'Save')
  // The press returns before the note has been stored, so the records are polled. The note must
  // land in the stage where the writing began.
  await expect.poll(() => last.noteList.map(({ content }) => content)).toEqual(['Tool changed'])
})

test('a production moves to another line, and both lines show it', async ({ page, platform, signIn, join }) => {
  const run = runOn(platform, 'Turning line 2')
  // The id of the source is copied now, because run.lineId names the destination once the move is
  // saved.
  const [source, destination] = [run.lineId, lineNamed(platform, 'Powder coating')]
  // The SKU gets the destination as a further line, with the settings of its first one, so that
  // this line can be chosen for the move.
  platform.records.skus.get(run.skuId).lines.push({ ...platform.records.skus.get(run.skuId).lines[0]!, lineId: destination })
  const [other] = await Promise.all([
    join(people.productionManager, `/prd/manager/lines/${destination}`),
    signIn(people.admin, `/prd/admin/lines/${source}`),
  ])
  await press(page, 'Informations')
  await page.getByRole('button', { name: /^Move to / }).click()
  await page.getByRole('radio', { name: 'Powder coating' }).check()
  await press(page, 'Save')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByText(run.processOrder, { exact: true })).toHaveCount(0)
  await expect(page).toHaveURL(new RegExp(`lines/${source}$`))
  // This page was opened before the move and is not told to reload, so the production has to
  // appear there by itself.
  await press(other, 'Informations')
  await expect(other.getByRole('heading', { name: 'Powder coating' })).toBeVisible()
  await expect(other.getByText(run.processOrder, { exact: true })).toBeVisible()
})

test('a line on which another production runs by now shows nothing of the former one', async ({ page, platform, signIn }) => {
  const [run, next] = [runOn(platform, 'Turning line 1'), runOn(platform, 'Milling line')]
  // The address names a stage of the first production, which means nothing to the one that takes
  // over the line below.
  await signIn(people.productionManager, `/prd/manager/lines/${run.lineId}?stageId=${run.stages[0]!.id}`)
  await expect(page.getByRole('region', { name: run.stages[0]!.name })).toBeVisible()
  await press(page, 'Notes')

  ;[run.lineId, next.lineId] = [next.lineId, run.lineId]
  // The two runs have just changed lines. The page must let go of the old stage id, turn to the
  // second stage of the new production, write that into the address, and close the notes opened
  // before.
  await press(page, 'Reload')
  await expect(page.getByText(next.processOrder, { exact: true })).toBeVisible()
  await expect(page.getByRole('region', { name: next.stages[1]!.name })).toBeVisible()
  await expect(page).toHaveURL(new RegExp(`stageId=${next.stages[1]!.id}$`))
  await expect(page.getByRole('button', { name: 'Notes', exact: true })).toHaveAttribute('aria-expanded', 'false')
})

test('an operator asks for help, and the request shows once', async ({ page, platform, signIn }) => {
  const run = runOn(platform, 'Milling line')
  await signIn(people.operator, `/prd/operator/lines/${run.lineId}`)
  await press(page, 'Requests')
  await press(page, 'New request')
  const form = page.getByRole('dialog')
  await form.getByLabel('Title').fill('Coolant is low')
  await form.getByLabel('Category').click()
  await page.getByRole('option').first().click()
  await form.getByLabel('Priority').click()
  await page.getByRole('option', { name: 'High' }).click()
  await press(page, 'Save')
  // An exact count, so a request that is listed twice fails here as well.
  await expect(page.getByRole('heading', { name: 'Coolant is low' })).toHaveCount(1)
  await expect(page.getByRole('button', { name: 'Requests: Pending' })).toBeVisible()
})

test('a request that one may not read hides no other, and lost ones come with "Reload"', async ({ page, platform, signIn }) => {
  const run = runOn(platform, 'Milling line')
  const [hidden, lost, other] = platform.records.requests.where(({ kind }) => kind === 'production')
  // The three requests are tied to this production so that its page has to load each of them.
  for (const request of [hidden, lost, other]) request!.productionId = run.id
  let isDown = true
  // Both routes are in place before the page first loads. The first refuses for good; the second
  // looks at isDown on every request, so clearing the flag lets the next try through to the
  // platform.
  await page.route(`**/requests/${hidden!.id}?*`, route => route.fulfill({ status: 403, json: { code: 5, message: 'Not yours' } }))
  await page.route(`**/requests/${lost!.id}?*`, route => (isDown ? route.fulfill({ status: 503 }) : route.fallback()))
  await signIn(people.productionManager, `/prd/manager/lines/${run.lineId}`)
  await press(page, 'Requests')
  await expect(page.getByRole('main').getByRole('alert')).toContainText('An error has occurred')

  isDown = false
  await page.getByRole('main').getByRole('button', { name: 'Reload' }).first().click()
  for (const { title } of [lost!, other!]) await expect(page.getByRole('link', { name: title })).toBeVisible()
  // The refused request stays out even after "Reload", and the reason for the refusal is not shown
  // either.
  await expect(page.getByRole('link', { name: hidden!.title })).toHaveCount(0)
  await expect(page.getByText('Not yours')).toHaveCount(0)
})

test('the summary of a finished production leads to its stages', async ({ page, platform, signIn }) => {
  const run = endedRun(platform)
  const request = platform.records.requests.first(({ kind, currentStatus }) => kind === 'production' && currentStatus !== 'CLOSED')!
  request.productionId = run.id
  await signIn(people.admin, `/prd/admin/archive/${run.id}`)
  await expect(page.getByRole('heading', { name: run.processOrder })).toBeVisible()
  // One that was never closed is shown once, among the others.
  const requests = page.getByRole('region', { name: 'Completed requests' })
  await expect(requests.getByRole('link', { name: request.title })).toHaveAttribute('href', `#/prd/admin/requests/${request.id}`)
  await expect(page.getByText(/Production ended (?:late|on time)/)).toBeVisible()
  await expect(page.getByText('Movements not completed')).toBeVisible()
  // One row for each stage and one for the header.
  await expect(page.getByRole('region', { name: 'Stages' }).getByRole('row')).toHaveCount(run.stages.length + 1)

  // Whatever came of it, the movements are asked for again.
  const asked = () => platform.requests.filter(({ method, path }) => method === 'GET' && path.endsWith(`/${run.id}/movements`)).length
  // The summary has asked for the movements once. Closing the dialog without booking must bring a
  // second request, so the count goes from 1 to 2.
  expect(asked()).toBe(1)
  await press(page, 'Carry out movements')
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).first().click()
  await expect.poll(asked).toBe(2)

  await press(page, 'Stages')
  await expect(page.getByRole('region', { name: run.stages[0]!.name })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Add value' })).toBeVisible()
  // The view of the stages has to survive a fresh load, not only the click that led to it.
  await page.reload()
  await expect(page.getByRole('region', { name: run.stages[0]!.name })).toBeVisible()
})

test('a deleted production leaves its page, wherever that was opened from', async ({ page, platform, signIn }) => {
  const direct = endedRun(platform)
  // Leaves out the run chosen above, as each of the two is deleted in its own way.
  const listed = platform.records.productions
    .where(run => run !== direct && run.lineId !== null && run.endTime !== null && !run.archived)
    .at(-1)!
  await signIn(people.productionManager)
  // A page of its own, as a link opens it.
  const opened = await page.context().newPage()
  // A new page has no earlier page of the application to return to, so after the deletion it has
  // to fall back on the archive.
  await opened.goto(`${platform.address}/vorkanta-app/#/prd/manager/archive/${direct.id}`)
  await confirm(opened, 'Delete production')
  await expect(opened).toHaveURL(/\/prd\/manager\/archive$/)

  // Visited first so that the history holds a page to return to: this time the deletion leads back
  // to the requests, not to the archive.
  await page.goto(`${platform.address}/vorkanta-app/#/prd/manager/requests`)
  await page.goto(`${platform.address}/vorkanta-app/#/prd/manager/archive/${listed.id}`)
  await confirm(page, 'Delete production')
  await expect(page).toHaveURL(/\/prd\/manager\/requests$/)
  expect([direct, listed].map(({ id }) => platform.records.productions.find(id))).toEqual([undefined, undefined])
})
