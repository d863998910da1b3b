// @vitest-environment node
import { expect, it } from 'vitest'
import type {
  Activity,
  ListedOrder,
  NewProductionOrder,
  OrderStage,
  ProductionOrder,
  SubProduction,
} from '../../app/modules/prc/orders/records.ts'
import { orderLifeCycle } from './orderLifeCycle.ts'
import { simulatedOrderCrew } from './simulatedOrderCrew.ts'
import { statusOf } from './orderFigures.ts'
import { createRecords, type Sent, type StageRecord } from '../records.ts'
import { testPlatform } from '../testing.ts'

/**
 * One platform serves all tests that use these helpers, and orders of earlier tests remain in it.
 * Tests therefore look for their own order by id instead of counting. Its clock can be moved
 * forward with platform.pass.
 */
const { platform, ask, signInAll, followNotices } = await testPlatform()
const { records } = platform
const service = 'vorkanta-production-order/v1'
const minute = 60_000

/**
 * The people are addressed by first name. Chiara plans and starts the orders, Stefano, Paolo and
 * Laura hear of them as manager, supervisor and administrator, Marco and Luca do the work, and
 * Elena is the one who wasn't called.
 */
const names = ['Chiara', 'Stefano', 'Paolo', 'Laura', 'Marco', 'Luca', 'Elena', 'Fatima'] as const
type Name = (typeof names)[number]
const userOf = (name: string) => records.users.first(user => user.firstName === name)!
const tokens = await signInAll(names)
/**
 * A path that contains a version goes out as it is, to reach other services. Any other gets the
 * prefix of the order service, so productionOrders becomes
 * vorkanta-production-order/v1/productionOrders.
 */
const send = (name: Name, method: string, path: string, body?: object) =>
  ask(method, path.includes('/v1/') ? path : `${service}/${path}`, tokens.get(name), body)
const read = async <Value>(name: Name, path: string) => (await send(name, 'GET', path)).body as unknown as Sent<Value>

/**
 * Writes each notice as one line of first name, last part of the code and last parts of the roles,
 * such as "Luca ORDER_END OPERATOR". Each call returns what has come since the call before, so a
 * bare call clears the list ahead of the step to be tested.
 */
const hearing = () =>
  followNotices(
    ({ userId, code, roles }) =>
      `${records.users.get(userId).firstName} ${code.split('.').at(-1)} ${roles.map(role => role.split(/[_.]/).at(-1)).join()}`,
  )

/**
 * Goes the way of the program: it asks for a proposal from the template, fills in every property
 * and saves the result. The changes are applied last and can replace any field. The status is
 * checked here so that a test doesn't go on with an order that was refused.
 */
async function planned(template = 'Shafts to drawing', changes = {}) {
  const { id } = records.orderTemplates.first(({ name }) => name === template)!
  const proposal = await read<NewProductionOrder>('Chiara', `productionOrders/newInstance?templateId=${id}`)
  const { status, body } = await send('Chiara', 'POST', 'productionOrders', {
    ...proposal,
    properties: proposal.properties.map(property => ({ ...property, values: [{ value: 'X-1' }] })),
    ...changes,
  })
  expect(status).toBe(200)
  return body as unknown as Sent<ProductionOrder>
}

const named = (people: Name[]) => people.map(name => ({ user: { id: userOf(name).id }, currentlyInvolved: true }))
/**
 * Completes a part for its release: the same people on every stage, and a value for each property,
 * which a stage needs before it can end. The number of values stays as it was, and only their type
 * decides between 25 and Yes.
 */
const whole = (run: Sent<SubProduction>, people: Name[]) => ({
  ...run,
  stages: run.stages.map(stage => ({
    ...stage,
    operators: named(people),
    properties: stage.properties.map(property => ({
      ...property,
      values: property.values.map(() => ({ value: property.valueType === 'NUMERIC' ? 25 : 'Yes' })),
    })),
  })),
  properties: run.properties.map(property => ({ ...property, values: [{ value: 'B-7' }] })),
})
const start = (run: Sent<SubProduction>, people: Name[]) => send('Chiara', 'POST', `subProductions/${run.id}/start`, whole(run, people))
/**
 * Returns just the status, which is all that the tests need of an operator's step. The helper for
 * leaders below returns the whole answer, because its refusals are told apart by their code.
 */
const work = async (name: Name, { id }: { id: string | number }, stage: { id: string | number }, step: string) =>
  (await send(name, 'POST', `subProductions/${id}/stages/${stage.id}/${step}`)).status
const step = (run: { id: string | number }, action: string, stage: { id: string | number }, name: Name = 'Chiara') =>
  send(name, 'POST', `subProductions/${run.id}/${action}`, { stageId: stage.id })
const shownStatus = async ({ id }: { id: string | number }) =>
  (await read<ListedOrder>('Chiara', `productionOrders/${id}?shortInfo=true`)).status

// Follows one order with two parts, the first of two stages and the second of three, which gives
// the five scheduled stages. The steps build on each other and can't be reordered.
it('takes an order from its template to its end, and tells everybody concerned', async () => {
  const heard = hearing()
  const order = await planned('Shafts to drawing', {
    name: 'Shafts for a test',
    tags: [{ id: null, description: 'Trial' }],
    outputItemsNumber: 80,
  })
  expect(order).toMatchObject({
    status: 'INSTANTIATED',
    name: 'Shafts for a test',
    outputItemsNumber: 80,
    tags: [{ description: 'Trial' }],
    summary: { subProductionStages: { completed: 0, active: 0, scheduled: 5 } },
  })
  // A part that hasn't been released has no current stage yet, although its stages exist.
  expect(order.subProductions.map(({ name, instantiated, currentStage }) => [name, instantiated, currentStage])).toEqual([
    ['Turning', false, null],
    ['Finishing', false, null],
  ])
  expect(heard()).toEqual(
    expect.arrayContaining([
      'Stefano ORDER_INSTANTIATION MANAGER',
      'Paolo ORDER_INSTANTIATION SUPERVISOR',
      'Laura ORDER_INSTANTIATION ADMINISTRATOR',
    ]),
  )

  const [turning, finishing] = order.subProductions as [Sent<SubProduction>, Sent<SubProduction>]
  // The release alone starts no clock: the part and its stage get their start time with the first
  // operator who begins.
  expect((await start(turning, ['Marco', 'Luca'])).body).toMatchObject({
    instantiated: true,
    startTime: null,
    currentStage: { status: 'SCHEDULED', startTime: null },
  })
  expect(heard()).toContain('Marco SUB_PRODUCTION_STAGE_OPERATOR_INSERT OPERATOR')
  const [setUp, lathe] = turning.stages as [Sent<OrderStage>, Sent<OrderStage>]
  // Only the stage at turn can be worked on, even though Marco is assigned to both.
  expect((await read<Activity>('Marco', `productionOrderActivities/${setUp.id}`)).runnable).toBe(true)
  expect((await read<Activity>('Marco', `productionOrderActivities/${lathe.id}`)).runnable).toBe(false)

  // The first start of work begins the stage, the part and the order together, so one call causes
  // three kinds of notice. The comparison ignores their sequence and any others.
  expect(await work('Marco', turning, setUp, 'start')).toBe(200)
  expect(heard()).toEqual(
    expect.arrayContaining([
      'Luca SUB_PRODUCTION_STAGE_START OPERATOR',
      'Stefano SUB_PRODUCTION_START MANAGER',
      'Paolo PRODUCTION_ORDER_ACTIVITY_START SUPERVISOR',
    ]),
  )
  platform.pass(10 * minute)
  expect(await shownStatus(order)).toBe('ACTIVE')
  // With Marco done and Luca not at work, nobody is working, and the stage changes from active to
  // paused.
  expect(await work('Marco', turning, setUp, 'end')).toBe(200)
  // Luca hasn't begun.
  expect(await shownStatus(order)).toBe('PAUSED')
  // The stage can't end yet, because Luca's work on it is still open.
  expect((await step(turning, 'nextStage', setUp)).status).toBe(400)
  // The person is named by vrkId here, not by the id that the lists of operators use.
  expect(
    (await send('Paolo', 'POST', `subProductions/${turning.id}/stages/${setUp.id}/completeOperatorWork`, { id: userOf('Luca').vrkId }))
      .status,
  ).toBe(200)
  // All work on the stage is complete, but it hasn't been ended: the order waits for a leader to
  // move it on.
  expect(await shownStatus(order)).toBe('DEADLOCKED')
  expect(heard()).toContain('Luca FORCED_OPERATOR_WORK_COMPLETION OPERATOR')
  expect((await step(turning, 'nextStage', setUp)).status).toBe(200)
  expect(heard()).toEqual(
    expect.arrayContaining(['Marco SUB_PRODUCTION_STAGE_ADVANCEMENT OPERATOR', 'Marco NEW_RUNNABLE_PRODUCTION_ORDER_ACTIVITY OPERATOR']),
  )
  // The next stage is at turn and nobody has begun it, yet the order no longer counts as paused.
  expect(await shownStatus(order)).toBe('ACTIVE')

  // A part can be released ahead of time. Its operators still have to wait until the part before
  // it has ended, hence the 400.
  await start(finishing, ['Luca'])
  expect(await work('Luca', finishing, finishing.stages[0]!, 'start')).toBe(400)
  // Marco goes through all four steps before Luca begins. The stage is thus paused when Marco
  // ends, and resumed by Luca's start.
  for (const name of ['Marco', 'Luca'] as const)
    for (const action of ['start', 'pause', 'resume', 'end']) expect(await work(name, turning, lathe, action)).toBe(200)
  // Drops the notices of these steps, so that the next check sees only those of the transition.
  heard()
  // The lathe stage is the last one of Turning. Ending it ends the part, and as Finishing has been
  // released already, Luca hears at once that he can begin.
  expect((await step(turning, 'nextStage', lathe)).status).toBe(200)
  expect(heard()).toEqual(
    expect.arrayContaining(['Luca SUB_PRODUCTION_END OPERATOR', 'Luca NEW_RUNNABLE_PRODUCTION_ORDER_ACTIVITY OPERATOR']),
  )
  // The calls in the array run one after the other, as each is awaited before the next. The third
  // round ends the last stage, and with it the part and the order.
  for (const stage of finishing.stages) {
    expect([
      await work('Luca', finishing, stage, 'start'),
      await work('Luca', finishing, stage, 'end'),
      (await step(finishing, 'nextStage', stage)).status,
    ]).toEqual([200, 200, 200])
  }
  expect(heard()).toEqual(expect.arrayContaining(['Luca ORDER_END OPERATOR', 'Paolo ORDER_END SUPERVISOR']))
  const ended = await read<ProductionOrder>('Chiara', `productionOrders/${order.id}`)
  // Marco and Luca worked on several stages but count once each.
  expect(ended).toMatchObject({
    status: 'CONCLUDED',
    summary: { subProductionStages: { completed: 5 }, operators: { currentlyWorking: 0, total: 2 } },
  })
  // Marco's ten minutes on the first stage are the only time that the test lets pass on purpose.
  // The rest takes as long as the calls do, so only a lower bound is certain.
  expect(ended.summary.workingTime.actual).toBeGreaterThanOrEqual(10 * minute)
  // The search finds the name in spite of its lower case. Luca gets all five stages, including the
  // first, where his work was ended for him.
  const archive = await send('Luca', 'GET', 'productionOrderActivityArchive?search=shafts for a test')
  expect(archive.body.results).toHaveLength(5)
})

/** Creates an order whose first stage these operators can begin. */
async function begun(people: Name[] = ['Marco', 'Luca']) {
  const order = await planned()
  const [run, next] = order.subProductions as [Sent<SubProduction>, Sent<SubProduction>]
  // Only the first part is released. The second stays as planned, which the tests need for a start
  // that is to be refused.
  await start(run, people)
  const [first, second] = run.stages as [Sent<OrderStage>, Sent<OrderStage>]
  return { order, run, next, first, second }
}
type Begun = Awaited<ReturnType<typeof begun>>

// Each row has a title, a preparation, the call that must be refused and the code of the refusal.
// Code 92 appears wherever the state doesn't allow the step, such as a pause while nobody works;
// other codes tell, for instance, that the caller wasn't called to the stage.
it.each<[string, (begun: Begun) => unknown, (begun: Begun) => ReturnType<typeof send>, number]>([
  ['a start of what has been started', () => {}, ({ run }) => start(run, ['Marco']), 126],
  ['a start without anybody to work', () => {}, ({ next }) => start(next, []), 50],
  [
    'work on a stage that isn’t at turn',
    () => {},
    ({ run, second }) => send('Marco', 'POST', `subProductions/${run.id}/stages/${second.id}/start`),
    92,
  ],
  [
    'rest from work that hasn’t begun',
    () => {},
    ({ run, first }) => send('Marco', 'POST', `subProductions/${run.id}/stages/${first.id}/pause`),
    92,
  ],
  [
    'the end of work that rests',
    async ({ run, first }) => [await work('Marco', run, first, 'start'), await work('Marco', run, first, 'pause')],
    ({ run, first }) => send('Marco', 'POST', `subProductions/${run.id}/stages/${first.id}/end`),
    92,
  ],
  [
    'work of somebody who wasn’t called',
    () => {},
    ({ run, first }) => send('Elena', 'POST', `subProductions/${run.id}/stages/${first.id}/start`),
    40,
  ],
  ['a pause while nobody works', () => {}, ({ order }) => send('Chiara', 'POST', `productionOrders/${order.id}/pause`, {}), 92],
  [
    'the end of a stage on which people work',
    ({ run, first }) => work('Marco', run, first, 'start'),
    ({ run, first }) => step(run, 'nextStage', first),
    92,
  ],
  ['the end of a stage that was left before', () => {}, ({ run, second }) => step(run, 'nextStage', second), 92],
  [
    'a change of an archived order',
    ({ run }) => {
      // Set directly in the records, on one part only: that is enough for the whole order to count
      // as archived.
      records.productions.get(run.id).archived = true
    },
    ({ order }) => send('Chiara', 'PUT', `productionOrders/${order.id}`, { notes: 'Late' }),
    98,
  ],
  [
    'the deletion of an archived order',
    ({ run }) => {
      records.productions.get(run.id).archived = true
    },
    ({ order }) => send('Chiara', 'DELETE', `productionOrders/${order.id}`),
    98,
  ],
  [
    'an operator’s own duration before the end',
    ({ run, first }) => work('Marco', run, first, 'start'),
    ({ run, first }) => send('Marco', 'PUT', `subProductions/${run.id}/stages/${first.id}/actualDuration`, { actualDuration: 5 }),
    30,
  ],
])('refuses %s', async (_, before, ask, code) => {
  // Every row gets an order of its own, so no preparation can influence another row.
  const state = await begun()
  await before(state)
  const answer = await ask(state)
  expect(answer).toMatchObject({ body: { code } })
})

it('ends a stage only with its values, and without an open blocking request', async () => {
  const { run, first, order } = await begun(['Marco'])
  await work('Marco', run, first, 'start')
  // The tool must be one that the first stage uses, because a stage shows only the requests about
  // its own items.
  const tool = records.items.first(({ name }) => name === 'Lathe TR-60')!
  const { body: request } = await send('Marco', 'POST', 'requests', {
    item: { id: tool.id },
    title: 'Jaws are worn',
    priority: 'HIGH',
    blocking: true,
    category: { id: null, description: 'Tools' },
    instanceStageId: first.id,
  })
  const shown = () => read<Activity>('Marco', `productionOrderActivities/${first.id}`)
  expect((await shown()).stage).toMatchObject({
    requestIds: [request.id],
    currentRequestId: request.id,
    activeItemRequests: [{ itemId: tool.id }],
  })

  // With the work ended, the blocking request is the only thing left that can hold the stage, and
  // the code 94 shows that it does.
  await work('Marco', run, first, 'end')
  expect((await step(run, 'nextStage', first)).body.code).toBe(94)
  // Lists save the request without its stage, which must be kept.
  await send('Chiara', 'PUT', `requests/${String(request.id)}`, {
    title: 'The jaws are worn',
    priority: 'HIGH',
    blocking: true,
    category: { id: null, description: 'Tools' },
    instanceStageId: null,
  })
  expect((await step(run, 'nextStage', first)).body.code).toBe(94)
  // The request is accepted and then closed. From then on it no longer counts as current or
  // active, and no longer holds the stage.
  await send('Paolo', 'POST', `requests/${String(request.id)}/acceptance`)
  await send('Paolo', 'POST', `requests/${String(request.id)}/closure`, { solutionStatus: 'SOLVED', solutionDescription: 'New jaws' })
  expect((await shown()).stage).toMatchObject({ currentRequestId: null, activeItemRequests: [] })

  // This is the stored property itself, not a copy, so the assignments below take effect on the
  // platform without a call.
  const [property] = records.productions.get(run.id).stages[0]!.properties
  // An empty text is no more of a value than null: a required property refuses both with 93.
  for (const value of [null, '']) {
    Object.assign(property!, { required: true, values: [{ value }] })
    expect((await step(run, 'nextStage', first)).body.code).toBe(93)
  }
  const { stage } = await shown()
  // The value now goes through the service. The property is sent with just its id and values.
  await send('Chiara', 'PUT', `subProductions/${run.id}/stages/${first.id}`, {
    ...stage,
    properties: [{ id: property!.id, values: [{ value: 'T01' }] }],
  })
  expect((await step(run, 'nextStage', first)).status).toBe(200)
  expect(await shownStatus(order)).toBe('ACTIVE')
})

it('counts time only while somebody works, and lets nobody else’s clock into it', async () => {
  // Marco and Luca are both on the stage, in this sequence, which is also that of all the pairs of
  // minutes below.
  const { run, first, order } = await begun()
  const heard = hearing()
  const stage = async () => (await read<SubProduction>('Chiara', `subProductions/${run.id}`)).stages[0]!
  // Rounds down to whole minutes, so the moments that the calls themselves take don't show.
  const minutes = async () => (await stage()).operators.map(({ actualDuration }) => Math.floor(actualDuration! / minute))
  for (const name of ['Marco', 'Luca'] as const) await work(name, run, first, 'start')
  platform.pass(10 * minute)
  await work('Luca', run, first, 'pause')
  platform.pass(5 * minute)
  // Both work for ten minutes, then Luca pauses and Marco goes on for five: 15 and 10.
  expect(await minutes()).toEqual([15, 10])

  heard()
  await send('Chiara', 'POST', `productionOrders/${order.id}/pause`, {})
  // Luca had paused by himself, so the pause of the order concerns only Marco.
  expect(heard()).toEqual(['Marco PRODUCTION_ORDER_ACTIVITY_FORCED_PAUSE OPERATOR'])
  platform.pass(20 * minute)
  // The twenty minutes after the pause are added to neither.
  expect([await shownStatus(order), await minutes()]).toEqual(['PAUSED', [15, 10]])
  // The break stays open as long as the stage is paused.
  expect((await stage()).breaks).toMatchObject([{ endTime: null }])
  await work('Marco', run, first, 'resume')
  expect((await stage()).status).toBe('ACTIVE')

  // The program sends its own working times with the stage; they are ignored while the stage runs.
  const seen = await stage()
  await send('Chiara', 'PUT', `subProductions/${run.id}/stages/${first.id}`, {
    ...seen,
    operators: seen.operators.map(entry => ({ ...entry, actualDuration: 999 * minute })),
  })
  expect(await minutes()).toEqual([15, 10])

  heard()
  // Leaves Marco out of the list while he is working. His clock stops, he stays in the list as
  // inactive and no longer involved, and only he is told.
  await send('Chiara', 'PUT', `subProductions/${run.id}/stages/${first.id}`, { ...seen, operators: named(['Luca']) })
  expect(heard()).toEqual(['Marco SUB_PRODUCTION_STAGE_OPERATOR_REMOVAL OPERATOR'])
  expect((await stage()).operators).toMatchObject([
    { status: 'INACTIVE', currentlyInvolved: false },
    { status: 'PAUSED', currentlyInvolved: true },
  ])
  // With Marco gone nobody works, since Luca is still pausing, and so the stage is paused. Marco
  // has lost the right to begin again.
  expect([(await stage()).status, await work('Marco', run, first, 'start')]).toEqual(['PAUSED', 403])

  await work('Luca', run, first, 'resume')
  await work('Luca', run, first, 'end')
  // Marco's work never ended, but as he is no longer involved it doesn't keep the stage open.
  await step(run, 'nextStage', first)
  const ended = await stage()
  // After the end of the stage a leader can correct the working times, also that of somebody who
  // was removed: both become 12.
  await send('Chiara', 'PUT', `subProductions/${run.id}/stages/${first.id}`, {
    ...ended,
    operators: ended.operators.map(entry => ({ ...entry, actualDuration: 12 * minute })),
  })
  expect(await minutes()).toEqual([12, 12])
  // An operator can now correct his own time too. The empty object accepts whatever is stored for
  // Marco.
  expect(
    (await send('Luca', 'PUT', `subProductions/${run.id}/stages/${first.id}/actualDuration`, { actualDuration: 8 * minute })).body
      .operators,
  ).toMatchObject([{}, { actualDuration: 8 * minute }])
})

it('shows orders to those who lead their business unit, and work to those who were called to it', async () => {
  const { order, run, first } = await begun(['Marco'])
  // Tells whether the order is in this person's list, not how many there are.
  const count = async (name: Name, query = '') =>
    (await send(name, 'GET', `productionOrders?${query}`)).body.results?.some(({ id }) => id === order.id)
  expect([await count('Chiara'), await count('Paolo'), await count('Laura'), await count('Marco'), await count('Elena')]).toEqual([
    true,
    true,
    true,
    false,
    false,
  ])
  // Gives two answers: whether the stage is among the active activities, and whether it is among
  // those not active.
  const activities = async (name: Name) => {
    const { assigned } = (await send(name, 'GET', 'productionOrderActivities')).body as unknown as {
      assigned: Record<'active' | 'notActive', Sent<Activity>[]>
    }
    return [assigned.active, assigned.notActive].map(list => list.some(({ stage }) => stage.id === first.id))
  }
  expect([await activities('Marco'), await activities('Luca')]).toEqual([
    [false, true],
    [false, false],
  ])
  await work('Marco', run, first, 'start')
  expect(await activities('Marco')).toEqual([true, false])

  // Each row holds the person, the call and the expected status, and the rows run in this
  // sequence. Elena gets 404, as if the part didn't exist, while Marco, who works on it, gets 403
  // for what only leaders may do. The general production service doesn't move a part of an order
  // on, not even for Chiara, and answers 404.
  const rights: [Name, string, string, object | undefined, number][] = [
    ['Elena', 'GET', `subProductions/${run.id}`, undefined, 404],
    ['Marco', 'GET', `subProductions/${run.id}`, undefined, 403],
    ['Marco', 'GET', `productionOrders/${order.id}`, undefined, 403],
    ['Marco', 'PUT', `subProductions/${run.id}`, { notes: 'x' }, 403],
    ['Marco', 'POST', `subProductions/${run.id}/pause`, { stageId: first.id }, 403],
    ['Marco', 'POST', `productionOrders/${order.id}/notes`, { content: 'Ready at noon' }, 200],
    ['Marco', 'GET', `vorkanta-production/v1/productionInstances/${run.id}/stages/${first.id}/notes`, undefined, 200],
    ['Marco', 'PUT', `subProductions/${run.id}/stages/${first.id}`, { notes: 'Soft jaws' }, 200],
    ['Luca', 'PUT', `subProductions/${run.id}/stages/${first.id}`, { notes: 'No' }, 403],
    [
      'Marco',
      'POST',
      'vorkanta-production/v1/pieceSamplings',
      { stageId: first.id, timestamp: Date.now() + 60_000_000, goodValue: 3 },
      400,
    ],
    ['Marco', 'DELETE', `productionOrders/${order.id}`, undefined, 403],
    ['Chiara', 'POST', `vorkanta-production/v1/productionInstances/${run.id}/nextStage`, { stageId: first.id }, 404],
    ['Paolo', 'PUT', `productionOrders/${order.id}/priority`, { currentPriority: 0 }, 200],
  ]
  // Person, method and path are compared along with the status so that a failure shows which row
  // it belongs to.
  for (const [name, method, path, body, status] of rights)
    expect([name, method, path, (await send(name, method, path, body)).status]).toEqual([name, method, path, status])
  // A favourite comes first.
  expect((await send('Chiara', 'GET', 'productionOrders')).body.results![0]!.currentPriority).toBe(0)
})

it('has orders in every state, and keeps those that have ended apart', async () => {
  // Without a query the list leaves out the orders that have ended; these have to be asked for by
  // their status.
  const list = async (query = '') =>
    (await send('Chiara', 'GET', `productionOrders?${query}`)).body.results as unknown as Sent<ListedOrder>[]
  expect(new Set((await list()).map(({ status }) => status))).toEqual(new Set(['INSTANTIATED', 'ACTIVE', 'PAUSED', 'DEADLOCKED']))
  const ended = await list('status=CONCLUDED')
  expect(ended.length).toBeGreaterThan(30)
  // Every order that has ended needs an end, some working time and a price above zero, or its
  // figures would be empty.
  expect(ended.every(({ endTime, summary }) => endTime !== null && summary.workingTime.actual > 0 && summary.price.actual! > 0)).toBe(true)
  const unit = records.items.first(({ name }) => name === 'Painting')!.id
  // The business unit and the tag are applied together with the status, and the set shows that no
  // order of another unit slips in.
  expect(new Set((await list(`status=CONCLUDED&businessUnitId=${unit}&tag=Painting`)).map(({ item }) => item.name))).toEqual(
    new Set(['Painting']),
  )
})

it('lets the people of a demonstration carry out orders from one to the next', () => {
  // This test has its own records and its own clock and makes no calls to the service. The loop
  // below moves the clock.
  let time = Date.now()
  const demo = createRecords()
  const events: string[] = []
  // In place of sending notices, it collects the last part of each code.
  const lifeCycle = orderLifeCycle(
    demo,
    () => time,
    (_, { code }) => void events.push(code.split('.').at(-1)!),
  )
  const go = simulatedOrderCrew(demo, lifeCycle, () => time)
  // The simulated workers leave an order that a user has started to him.
  const ofUser = demo.orders.first(({ name }) => name.endsWith('Conserve Solemare'))!
  const [begun] = lifeCycle.partsOf(ofUser)
  // Assigned before the release, as in the program: on a part not yet released, assigning changes
  // the list of operators but sends nothing.
  lifeCycle.assign(begun!, begun!.stages[0]!, [[...demo.users][0]!.id])
  lifeCycle.instantiate(begun!)
  // A deep copy is needed, because the life cycle changes its records in place and a mere
  // reference would equal itself.
  const asLeft = structuredClone(lifeCycle.partsOf(ofUser))
  // Runs 360 rounds of five minutes each, which makes thirty hours.
  for (let passed = 0; passed < 30 * 60; passed += 5) {
    time += 5 * minute
    go()
  }
  expect(lifeCycle.partsOf(ofUser)).toEqual(asLeft)
  // The simulated clock runs ahead of the real one, so an end later than the real present can only
  // come from the rounds above. The same comparison finds the new orders below.
  const ended = demo.orders.where(({ startTime, endTime }) => endTime !== null && endTime > Date.now() && startTime !== null)
  expect(ended.length).toBeGreaterThan(1)
  expect(demo.orders.where(({ creationTime }) => creationTime > Date.now()).length).toBeGreaterThan(0)
  // At least ten different kinds of notice must have occurred, which shows that the crew goes
  // through most of a life cycle.
  expect(new Set(events).size).toBeGreaterThan(9)
  // Stages with an open blocking request don't end.
  expect(demo.orders.where(order => statusOf(lifeCycle.partsOf(order)) === 'DEADLOCKED').length).toBeGreaterThan(0)
})

it('tells of a control that is due only those whose page takes it', () => {
  const demo = createRecords()
  const told: number[][] = []
  // Keeps, for each notice about a control, the users that it names in addition to the roles. An
  // empty list means that it names none.
  const lifeCycle = orderLifeCycle(
    demo,
    Date.now,
    (_, { code }, { also }) => void (code.endsWith('.IPC') && told.push([...(also?.userIds ?? [])])),
  )
  const isDue = ({ ipcOccurrences, operators }: StageRecord) => Boolean(ipcOccurrences) && operators.length > 0
  const run = demo.productions.first(({ orderId, stages }) => orderId !== null && stages.some(isDue))!
  const stage = run.stages.find(isDue)!
  // Empties the stage's samplings and controls, so that counting begins at zero and not with those
  // of the demonstration.
  Object.assign(stage, { samplings: [], ipcList: [] })
  // Reports all expected pieces at once, which makes every control of the stage due in a single
  // step.
  lifeCycle.record(run, stage, { kind: 'good', value: stage.expectedPiecesNumber!, timestamp: Date.now(), source: 'HUMAN', valid: true })
  // One notice per control, and none that names extra users: with three controls, three empty
  // lists.
  expect(told).toEqual(Array.from({ length: stage.ipcOccurrences! }, () => []))
})

it('tells an operator that his stage has ended, and closes the requests of an order that is deleted', async () => {
  const order = await planned()
  const [turning] = order.subProductions as [Sent<SubProduction>]
  await start(turning, ['Marco'])
  const [setUp] = turning.stages as [Sent<OrderStage>]
  for (const action of ['start', 'end']) expect(await work('Marco', turning, setUp, action)).toBe(200)
  // The same change is sent twice. It is accepted after Marco's own work has ended, and refused
  // once the stage itself has.
  const change = () => send('Marco', 'PUT', `subProductions/${turning.id}/stages/${setUp.id}`, { notes: 'Late' })
  expect((await change()).status).toBe(200)
  expect((await step(turning, 'nextStage', setUp)).status).toBe(200)
  expect((await change()).body).toMatchObject({ code: 92, message: 'This stage has ended in the meantime.' })
  // Somebody without a right to the stage must not get the 400 that tells of its end, so the right
  // is checked before the state.
  expect((await send('Elena', 'PUT', `subProductions/${turning.id}/stages/${setUp.id}`, {})).status).not.toBe(400)

  // Added directly to the records, with the ids turned into numbers as the records hold them. The
  // result is the stored request, so its status can be read from it after the deletion.
  const request = records.requests.add({ kind: 'production-order', itemId: Number(order.item.id), instanceStageId: Number(setUp.id) })
  expect((await send('Chiara', 'DELETE', `productionOrders/${order.id}`)).status).toBe(200)
  expect(request.currentStatus).toBe('CLOSED')
})
