/*
 * Follows the work on the stages of an order from both sides, with operators and managers signed
 * in at the same time on pages of their own. Each test first picks a fitting stage from the
 * server's records, then lets one side act and looks for the effect on the other. The records
 * found this way are live: tests prepare them before the pages open and read them again to see
 * what was stored. Steps within a test build on each other and can't be run alone.
 */
import type { Platform } from '../platform/server.ts'
import { confirm, expect, people, press, test } from './support.ts'

/** An order with the given stage before it, and an operator's work on that: his own, or that of whoever is first. */
function workOn({ records }: Platform, stageName: string, email?: string) {
  // Without an address anybody's work will do. The same test picks the stage and then the
  // operator's entry in it, so `work` can't be missing once a stage is found.
  const isHis = ({ userId }: { userId: number }) => !email || records.users.get(userId).email === email
  // Parts without an order and those that have ended are left out, and the first match wins.
  for (const part of records.productions.where(({ orderId, endTime }) => orderId !== null && !endTime)) {
    const stage = part.stages.find(({ name, operators }) => name === stageName && operators.some(isHis))
    if (stage) return { part, stage, order: records.orders.get(part.orderId!), work: stage.operators.find(isHis)! }
  }
  // Fails with a clear message when the sample data has no such work, rather than later on an
  // undefined stage.
  throw new Error(`${email ?? 'Nobody'} has ${stageName} to do`)
}

test('an operator works on his stage, and the manager ends it when nothing holds it up any more', async ({
  page,
  platform,
  signIn,
  join,
}) => {
  // Triples the time limit, as a single wait below may take up to 40 seconds.
  test.slow()
  const { order, part, stage } = workOn(platform, 'Deburring', people.operator)
  // The stage is given exactly one item, taken from the group of the order. One request is then
  // enough to use up all its items, which the first step relies on.
  const bench = platform.records.items.first(({ type, groupId }) => type === 'GENERIC' && groupId === order.groupId)!
  stage.itemIds = [bench.id]
  // Both sides open their pages at once: the operator on a narrow touch screen, the manager on the
  // test's own page.
  const [operator] = await Promise.all([
    join(people.operator, `/prc/operator/activities/${stage.id}`, { viewport: { width: 390, height: 844 }, hasTouch: true }),
    signIn(people.productionManager, `/prc/manager/orders/${order.id}`),
  ])
  const card = page.getByRole('region', { name: part.name, exact: true })
  // Found by its heading, as the name of the stage may also occur in the text of other rows.
  const row = card.getByRole('article').filter({ has: page.getByRole('heading', { name: stage.name }) })

  await test.step("he starts, and asks for help without which it can't go on", async () => {
    await expect(operator.getByText('Work inactive')).toBeVisible()
    await confirm(operator, 'Start activity')
    await expect(operator.getByText('Work in progress')).toBeVisible()
    // A notice from before the connection stands is made up for by the next quiet load.
    await expect(row).toContainText('In Progress', { timeout: 40_000 })
    await press(operator, 'Requests')
    await press(operator, `New request: ${stage.name}`)
    const form = operator.getByRole('dialog')
    await form.getByLabel('Title').fill('Burr won’t come off')
    // Which option is taken doesn't matter here, only that each of these fields has a value.
    for (const field of ['Item', 'Category', 'Priority']) {
      await form.getByLabel(field).click()
      await operator.getByRole('option').first().click()
    }
    // Without this the request wouldn't hold up the stage, and the manager's attempt to end it in
    // the next step would succeed.
    await form.getByLabel(/^Blocking/).click()
    // What he has asked for shows, and its item is taken, whatever becomes of the next load.
    const activity = '**/productionOrderActivities/*'
    // From here every load of the activity fails, so whatever shows after the save can't have come
    // from a fresh one.
    await operator.route(activity, route => route.abort())
    await press(operator, 'Save')
    await expect(form).toHaveCount(0)
    await expect(operator.getByText('There are blocking requests that have not been closed')).toBeVisible()
    // It is on the only item of the stage.
    await expect(operator.getByText('A new request needs an item of this stage that has no open request.')).toBeVisible()
    await expect(operator.getByRole('button', { name: /^New request/ })).toBeDisabled()
    await expect(operator.getByText('Burr won’t come off')).toBeVisible()
    // Loads get through again; the next step needs them to follow the state of the work.
    await operator.unroute(activity)
  })

  await test.step("his work is done, the stage isn't", async () => {
    await confirm(operator, 'End activity')
    await expect(operator.getByText('Activity ended')).toBeVisible()
    // The manager is called upon as soon as the operator is done, even though the request still
    // stands in the way of ending the stage.
    await expect(card.getByText('Intervention necessary')).toBeVisible()
    await press(page, 'Finish subproduction')
    await press(page, 'Confirm')
    await expect(page.getByText('A blocking request of this stage is still open.')).toBeVisible()
    // The message alone could hide that the stage was ended all the same, so the record is asked
    // too.
    expect(stage.endTime).toBeNull()
  })

  await test.step('the manager ends it on the page of the sub-production', async () => {
    await press(page, `Open details: ${part.name}`)
    const warning = page.getByText('There are blocking requests that have not been closed').first()
    await expect(warning).toBeInViewport()
    // The parent of the warning is searched, so the link to the request must stand right beside it
    // and not just somewhere on the page.
    await expect(warning.locator('..').getByRole('link', { name: 'Burr won’t come off' })).toBeInViewport()
    // Closed directly in the record, which spares the test the way through the request's own page.
    Object.assign(
      platform.records.requests.first(({ title }) => title === 'Burr won’t come off')!,
      { currentStatus: 'CLOSED' },
    )
    // This second person opens the question but leaves it unanswered, while the manager answers
    // his. Both were asked about the same stage, and only one can end it.
    const other = await join(people.admin, `/prc/admin/orders/${order.id}`)
    await press(other, 'Finish subproduction')
    await confirm(page, 'Finish subproduction')
    await expect(page.getByRole('region', { name: part.stages[1]!.name })).toBeVisible()
    expect(stage.endTime).not.toBeNull()
    // Whoever was asked the same answers for the stage that he saw.
    await expect(other.getByText('Intervention necessary')).toHaveCount(0)
    // By now the next stage is running. The late answer must not end that one, and has to be
    // turned down with a reason.
    await press(other, 'Confirm')
    await expect(other.getByText('The order has moved on in the meantime.')).toBeVisible()
  })
})

test('the last stage of an order needs its values and both of its operators, and brings the order into the archive', async ({
  page,
  platform,
  signIn,
  join,
}) => {
  const { requests, users } = platform.records
  const { order, part, stage } = workOn(platform, 'Packing')
  const control = part.stages[0]!
  // An open request on the first stage would keep it from ending, so those in the sample data are
  // closed beforehand.
  for (const request of requests.where(({ instanceStageId }) => instanceStageId === control.id)) request.currentStatus = 'CLOSED'
  const crew = stage.operators.map(({ userId }) => users.get(userId))
  // The labels below are English, so the language has to be set before the operators' pages are
  // opened.
  for (const operator of crew) operator.languageId = 'en'
  // The result of the sign-in is dropped; the inner list holds one page for each of the two
  // operators, in the order of the stage.
  const [[first, second]] = await Promise.all([
    Promise.all(crew.map(({ email }) => join(email, `/prc/operator/activities/${stage.id}`))),
    signIn(people.productionManager, `/prc/manager/orders/${order.id}/subproduction/${part.id}`),
  ])

  await test.step('a value is missing; once it is filled in, the next stage is offered to its operators', async () => {
    // The first attempt must fail on the missing value. The same button is used again once it is
    // filled in, and then leads on to the packing stage.
    await confirm(page, 'Finish subproduction')
    await expect(page.getByText('Some required properties have no value yet.')).toBeVisible()
    await page.getByRole('region', { name: 'Properties', exact: true }).getByRole('button', { name: 'Edit properties' }).click()
    const dialog = page.getByRole('dialog')
    await dialog.getByRole('combobox').first().click()
    await page.getByRole('option').first().click()
    await press(page, 'Save')
    await expect(dialog).toHaveCount(0)
    await confirm(page, 'Finish subproduction')
    await expect(page.getByRole('region', { name: stage.name })).toBeVisible()
  })

  await test.step('the stage is done when both are', async () => {
    // They work one after the other. In the second round the first operator has already ended his
    // work, and the manager still must not be called upon, because the other one has only just
    // begun.
    for (const operator of [first!, second!]) {
      await confirm(operator, 'Start activity')
      await expect(page.getByText('Intervention necessary')).toHaveCount(0)
      await confirm(operator, 'End activity')
    }
    await confirm(page, 'Finish subproduction')
    // Polled in the record, since nothing on the page is awaited that would tell when the order
    // has ended.
    await expect.poll(() => order.endTime).not.toBeNull()
  })

  await page.goto(`${platform.address}/vorkanta-app/#/prc/manager/archives`)
  // The order that ended last stands at the top of the archive.
  await expect(page.getByRole('main').getByRole('article').first()).toContainText(order.name)
})

test('a manager lets everybody rest; who was taken off the stage is led back to what else he has to do', async ({
  page,
  platform,
  signIn,
  join,
}) => {
  // `work` is the operator's own entry in the stage, and is read again after the pause and after
  // he was taken off.
  const { part, order, stage, work } = workOn(platform, 'Turning', people.operator)
  const [operator] = await Promise.all([
    join(people.operator, `/prc/operator/activities/${stage.id}`),
    signIn(people.productionManager, `/prc/manager/orders/${order.id}/subproduction/${part.id}`),
  ])
  // His work has been begun before and is at rest, hence a restart and not a start.
  await confirm(operator, 'Restart activity')
  await expect(operator.getByText('Work in progress')).toBeVisible()
  // Brings the manager's page up to date with the restart, so that there is something to pause.
  await press(page, 'Reload')
  await confirm(page, 'Pause')
  await expect(operator.getByText('Work on pause')).toBeVisible()
  // Needs no polling: the operator's page has already shown the pause, so the record must have it.
  expect(work.status).toBe('PAUSED')
  await confirm(operator, 'Restart activity')
  await expect(operator.getByText('Work in progress')).toBeVisible()

  await press(page, `More: ${stage.name}`)
  await press(page, 'Edit stage')
  const dialog = page.getByRole('dialog')
  // Pressing the name of somebody who is already chosen takes him off the stage.
  await dialog
    .getByRole('button', { name: /Marco Pellizzari/ })
    .last()
    .click()
  await press(page, 'Save')
  await expect(dialog).toHaveCount(0)
  // The address must end here, without the id of a stage: he was led away from it though he did
  // nothing himself.
  await expect(operator).toHaveURL(/prc\/operator\/activities$/)
  await expect(operator.getByRole('region', { name: 'Active', exact: true })).toContainText('No element')
  // What he has worked so far is kept.
  expect(work).toMatchObject({ currentlyInvolved: false, since: expect.any(Number) })
})

test('whoever works on a stage finds the details of its documents', async ({ page, platform: { records }, signIn }) => {
  // All stages of parts that belong to an order and haven't ended, in one flat list.
  const open = records.productions.where(({ orderId, endTime }) => orderId !== null && !endTime).flatMap(({ stages }) => stages)
  // Both are needed: somebody who can sign in for the stage, and a document that belongs to it.
  const stage = open.find(({ id, operators }) => operators.length && records.documents.first(({ ownerId }) => ownerId === id))!
  const worker = records.users.get(stage.operators[0]!.userId)
  worker.languageId = 'en'
  // The name is kept by language. The English one is looked for on the page, which is why the
  // worker was set to English above.
  const { name } = records.documents.first(({ ownerId }) => ownerId === stage.id)!
  await signIn(worker.email, `/prc/operator/activities/${stage.id}`)
  await press(page, 'Documents')
  await press(page, 'Stage 1')
  await press(page, `Open details: ${name.en!}`)
  await expect(page).toHaveURL(/dctx/)
  await expect(page.getByRole('heading', { name: name.en! })).toBeVisible()
})

test('an operator sees what he can begin, and what he has done', async ({ page, platform, signIn }) => {
  const { order, stage } = workOn(platform, 'Deburring', people.operator)
  await signIn(people.operator, '/prc/operator/activities')
  const waiting = page.getByRole('region', { name: 'Not active' })
  await expect(waiting).toContainText(order.name)
  await press(page, `Open details: ${stage.name}, ${order.name}`)
  // The `$` makes the id match as a whole: a stage 12 wouldn't pass for 123.
  await expect(page).toHaveURL(new RegExp(`activities/${stage.id}$`))
  await confirm(page, 'Start activity')
  await confirm(page, 'End activity')
  // Back to where he came from.
  await expect(page).toHaveURL(/activities$/)
  // The last stage of the order is his too, but has to wait.
  await expect(page.getByRole('region', { name: 'Not runnable' })).toContainText(order.name)
  // The stage he has ended must have left every group of the list, while the order itself is still
  // named in one of them.
  await expect(page.getByRole('article').filter({ hasText: stage.name })).toHaveCount(0)
  await page.goto(`${platform.address}/vorkanta-app/#/prc/operator/activities-archive`)
  await expect(page.getByRole('article').first()).toContainText(stage.name)
})

test('worked time goes on by itself and is never written back', async ({ page, platform, signIn }) => {
  const { part, stage, work } = workOn(platform, 'Turning', people.operator)
  // Gives the stage the properties of its part, so that there is a form to save further down.
  stage.properties = part.properties
  // One second short of a minute, and running from now on: the display has to reach 1m by itself,
  // without anything being stored.
  Object.assign(work, { status: 'IN_PROGRESS', duration: 59_000, runsSince: Date.now() })
  stage.status = 'ACTIVE'
  await signIn(people.operator, `/prc/operator/activities/${stage.id}`)
  const own = page.locator('.activity-own')
  await expect(own).toContainText('1m')
  // Corrected by somebody else while the clock on the screen runs.
  work.duration = 3_600_000
  await press(page, 'Properties: Required')
  await page.getByRole('button', { name: /^Stage \d/ }).click()
  await press(page, 'Edit properties')
  const dialog = page.getByRole('dialog')
  await expect(dialog).toBeVisible()
  // The page saves properties while its own clock still counts from about a minute. Sending that
  // along would undo the correction of 3,600,000 ms, which is the 1h expected next.
  await press(page, 'Save')
  await expect(dialog).toHaveCount(0)
  await expect(own).toContainText('1h')
  // An operator may not read the whole sub-production.
  expect(platform.requests.filter(({ method, path }) => method === 'GET' && /subProductions\/\d+$/.test(path))).toEqual([])
  // The record must still hold exactly the corrected value, not one with the seconds since added.
  expect(work.duration).toBe(3_600_000)
})

test('an operator corrects his own working time, also when the answer is lost', async ({ page, platform, signIn }) => {
  const { stage, work } = workOn(platform, 'Turning', people.operator)
  const hour = 3_600_000
  // The work spans five hours of which one is counted, so the three hours entered below fit
  // between its beginning and its end.
  Object.assign(work, { status: 'COMPLETED', since: Date.now() - 5 * hour, until: Date.now(), duration: hour, runsSince: null })
  await signIn(people.operator, `/prc/operator/activities/${stage.id}`)
  const own = page.locator('.activity-own')
  await own.getByRole('button', { name: 'Edit working duration' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Hours').fill('3')
  // The new duration is stored but no answer comes back; the dialog must close and show it
  // nevertheless.
  platform.next('PUT', 'actualDuration', { lose: true })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toHaveCount(0)
  await expect(own).toContainText('3h')
  // Three hours are 10,800,000 ms. The entry replaces the old hour instead of being added to it,
  // which would make four.
  expect(work.duration).toBe(3 * hour)
})
