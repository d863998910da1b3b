// @vitest-environment node
import { expect, it } from 'vitest'
import type { Activity, ListedOrder, NewProductionOrder, OrderStage, ProductionOrder, SubProduction } from '../app/modules/prc/orders/records.ts'
import type { Sent } from './records.ts'
import { testPlatform } from './testing.ts'

/**
 * The platform is created once, and its records are read directly to look up users, templates and
 * notices.
 */
const { platform, ask, signIn } = await testPlatform()
const { records } = platform
const service = 'vorkanta-production-order/v1'
const minute = 60_000

const names = ['Chiara', 'Stefano', 'Paolo', 'Laura', 'Marco', 'Luca', 'Elena', 'Fatima'] as const
type Name = typeof names[number]
const userOf = (name: string) => records.users.first(user => user.firstName === name)!
/**
 * Everybody signs in once up front, so each request can be sent under a person's name.
 */
const tokens = new Map(await Promise.all(names.map(async name => [name, await signIn(userOf(name).email)] as const)))
/**
 * Paths that already contain `/v1/` are used as they are; the others get the prefix of the order
 * service.
 */
const send = (name: Name, method: string, path: string, body?: object) => ask(method, path.includes('/v1/') ? path : `${service}/${path}`, tokens.get(name), body)
const read = async <Value>(name: Name, path: string) => (await send(name, 'GET', path)).body as unknown as Sent<Value>

/** Who has heard of what since the answer was last called. */
function hearing() {
  // Notices that exist at this point are marked as known, so the first answer holds only later
  // ones.
  const known = new Set([...records.notices].map(({ id }) => id))
  // `add` returns the set, which is truthy, so the filter keeps a new notice and marks it as heard
  // in one step. Each becomes a line such as `Marco SUB_PRODUCTION_STAGE_OPERATOR_INSERT
  // OPERATOR`: first name, last part of the code, last part of each role.
  return () => [...records.notices].filter(({ id }) => !known.has(id) && known.add(id))
    .map(({ userId, code, roles }) => `${records.users.get(userId).firstName} ${code.split('.').at(-1)} ${roles.map(role => role.split(/[_.]/).at(-1)).join()}`)
}

async function planned(template = 'Shafts to drawing', changes = {}) {
  const { id } = records.orderTemplates.first(({ name }) => name === template)!
  // Goes the way of a form: fetches a proposal made from the template, fills in every property and
  // posts it. `changes` is spread last, so it overrides the proposal.
  const proposal = await read<NewProductionOrder>('Chiara', `productionOrders/newInstance?templateId=${id}`)
  const { status, body } = await send('Chiara', 'POST', 'productionOrders', { ...proposal, properties: proposal.properties.map(property => ({ ...property, values: [{ value: 'X-1' }] })), ...changes })
  expect(status).toBe(200)
  return body as unknown as Sent<ProductionOrder>
}

const named = (people: Name[]) => people.map(name => ({ user: { id: userOf(name).id }, currentlyInvolved: true }))
/**
 * Assigns the same people to every stage and fills each existing value, with 25 for numeric
 * properties and `Yes` for others. The properties of the run itself get `B-7`.
 */
const whole = (run: Sent<SubProduction>, people: Name[]) => ({
  ...run, stages: run.stages.map(stage => ({ ...stage, operators: named(people), properties: stage.properties.map(property => ({ ...property, values: property.values.map(() => ({ value: property.valueType === 'NUMERIC' ? 25 : 'Yes' })) })) })),
  properties: run.properties.map(property => ({ ...property, values: [{ value: 'B-7' }] })),
})
const start = (run: Sent<SubProduction>, people: Name[]) => send('Chiara', 'POST', `subProductions/${run.id}/start`, whole(run, people))
const work = async (name: Name, { id }: { id: string | number }, stage: { id: string | number }, step: string) => (await send(name, 'POST', `subProductions/${id}/stages/${stage.id}/${step}`)).status
const step = (run: { id: string | number }, action: string, stage: { id: string | number }, name: Name = 'Chiara') => send(name, 'POST', `subProductions/${run.id}/${action}`, { stageId: stage.id })
const statusOf = async ({ id }: { id: string | number }) => (await read<ListedOrder>('Chiara', `productionOrders/${id}?shortInfo=true`)).status

// The steps build on each other: each status and notice expected below depends on the requests
// before it.
it('takes an order from its template to its end, and tells everybody concerned', async () => {
  const heard = hearing()
  const order = await planned('Shafts to drawing', { name: 'Shafts for a test', tags: [{ id: null, description: 'Trial' }], outputItemsNumber: 80 })
  expect(order).toMatchObject({ status: 'INSTANTIATED', name: 'Shafts for a test', outputItemsNumber: 80, tags: [{ description: 'Trial' }], summary: { subProductionStages: { completed: 0, active: 0, scheduled: 5 } } })
  expect(order.subProductions.map(({ name, instantiated, currentStage }) => [name, instantiated, currentStage])).toEqual([['Turning', false, null], ['Finishing', false, null]])
  expect(heard()).toEqual(expect.arrayContaining(['Stefano ORDER_INSTANTIATION MANAGER', 'Paolo ORDER_INSTANTIATION SUPERVISOR', 'Laura ORDER_INSTANTIATION ADMINISTRATOR']))

  const [turning, finishing] = order.subProductions as [Sent<SubProduction>, Sent<SubProduction>]
  // Starting a sub-production only instantiates it and assigns its operators. Its start time stays
  // null until an operator begins to work.
  expect((await start(turning, ['Marco', 'Luca'])).body).toMatchObject({ instantiated: true, startTime: null, currentStage: { status: 'SCHEDULED', startTime: null } })
  expect(heard()).toContain('Marco SUB_PRODUCTION_STAGE_OPERATOR_INSERT OPERATOR')
  const [setUp, lathe] = turning.stages as [Sent<OrderStage>, Sent<OrderStage>]
  // Marco is assigned to both stages, but only the current one can be run.
  expect((await read<Activity>('Marco', `productionOrderActivities/${setUp.id}`)).runnable).toBe(true)
  expect((await read<Activity>('Marco', `productionOrderActivities/${lathe.id}`)).runnable).toBe(false)

  expect(await work('Marco', turning, setUp, 'start')).toBe(200)
  expect(heard()).toEqual(expect.arrayContaining(['Luca SUB_PRODUCTION_STAGE_START OPERATOR', 'Stefano SUB_PRODUCTION_START MANAGER', 'Paolo PRODUCTION_ORDER_ACTIVITY_START SUPERVISOR']))
  // Lets ten minutes go by while Marco works, which the total working time at the end must
  // include.
  platform.pass(10 * minute)
  expect(await statusOf(order)).toBe('ACTIVE')
  expect(await work('Marco', turning, setUp, 'end')).toBe(200)
  // Luca hasn't begun.
  expect(await statusOf(order)).toBe('PAUSED')
  // Advancing is refused as long as a current operator of the stage hasn't completed the work, and
  // Luca hasn't.
  expect((await step(turning, 'nextStage', setUp)).status).toBe(400)
  // Paolo completes Luca's work for him, which Luca is told below. With all work completed but the
  // stage not yet advanced, the order changes from `PAUSED` to `DEADLOCKED`.
  expect((await send('Paolo', 'POST', `subProductions/${turning.id}/stages/${setUp.id}/completeOperatorWork`, { id: userOf('Luca').vrkId })).status).toBe(200)
  expect(await statusOf(order)).toBe('DEADLOCKED')
  expect(heard()).toContain('Luca FORCED_OPERATOR_WORK_COMPLETION OPERATOR')
  expect((await step(turning, 'nextStage', setUp)).status).toBe(200)
  expect(heard()).toEqual(expect.arrayContaining(['Marco SUB_PRODUCTION_STAGE_ADVANCEMENT OPERATOR', 'Marco NEW_RUNNABLE_PRODUCTION_ORDER_ACTIVITY OPERATOR']))
  // Nobody works on the next stage yet, but once an order has started, its status is `ACTIVE`
  // unless the current stage is paused.
  expect(await statusOf(order)).toBe('ACTIVE')

  await start(finishing, ['Luca'])
  // Finishing has its operator, but Turning is still the first part that hasn't ended, so work on
  // Finishing is refused.
  expect(await work('Luca', finishing, finishing.stages[0]!, 'start')).toBe(400)
  // Marco goes through all four actions before Luca begins; afterwards both have completed their
  // work and the stage can advance.
  for (const name of ['Marco', 'Luca'] as const) for (const action of ['start', 'pause', 'resume', 'end']) expect(await work(name, turning, lathe, action)).toBe(200)
  // Discards the notices of the loop, so the next check sees only those caused by the advancement.
  heard()
  // The lathe stage is the last of Turning, so advancing ends that part and makes Luca's first
  // stage of Finishing runnable.
  expect((await step(turning, 'nextStage', lathe)).status).toBe(200)
  expect(heard()).toEqual(expect.arrayContaining(['Luca SUB_PRODUCTION_END OPERATOR', 'Luca NEW_RUNNABLE_PRODUCTION_ORDER_ACTIVITY OPERATOR']))
  for (const stage of finishing.stages) {
    // The array is evaluated from left to right, so each stage is started, ended and advanced in
    // that order before the next one.
    expect([await work('Luca', finishing, stage, 'start'), await work('Luca', finishing, stage, 'end'), (await step(finishing, 'nextStage', stage)).status]).toEqual([200, 200, 200])
  }
  expect(heard()).toEqual(expect.arrayContaining(['Luca ORDER_END OPERATOR', 'Paolo ORDER_END SUPERVISOR']))
  const ended = await read<ProductionOrder>('Chiara', `productionOrders/${order.id}`)
  // Luca worked in both parts but counts once, hence two operators in total.
  expect(ended).toMatchObject({ status: 'CONCLUDED', summary: { subProductionStages: { completed: 5 }, operators: { currentlyWorking: 0, total: 2 } } })
  expect(ended.summary.workingTime.actual).toBeGreaterThanOrEqual(10 * minute)
  // The search text is in lower case although the order's name isn't. Luca took part in all five
  // stages, so he finds five entries.
  const archive = await send('Luca', 'GET', 'productionOrderActivityArchive?search=shafts for a test')
  expect(archive.body.results).toHaveLength(5)
})
