// @vitest-environment node
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, expect, it } from 'vitest'
import type { ActionCode, TriggerCode } from '../../app/modules/rct/records.ts'
import type { Value } from '../../app/modules/tel/records.ts'
import { propertiesDue } from '../production/productionLifeCycle.ts'
import type { ProductionRecord } from '../records.ts'
import { actionTypes } from './forms.ts'
import { triggerTypes } from './triggers.ts'
import { testPlatform } from '../testing.ts'
import { minute } from '../core/times.ts'

/**
 * All tests here share this one platform, so the values, rules and requests that one of them adds
 * are still there for the next. That is why the tests of the engine feed a starting value before
 * they add a rule, and why several of them delete their rules at the end.
 */
const { platform, ask, signIn } = await testPlatform()
const { activities, applets, fedValues, items, notices, productions, requests, sensorProperties, users } = platform.records
/**
 * The tokens keep the order of the addresses. The expected statuses in the test by who asks rely
 * on that order.
 */
const [admin, manager, reader, stranger] = (await Promise.all(
  [
    'laura.benassi@valdorsa.example',
    'omar.haddad@valdorsa.example',
    'hans.oberleitner@valdorsa.example',
    'helen.marwick@dalvorne.example',
  ].map(signIn),
)) as [string, string, string, string]
const api = (method: string, path: string, body?: object, token = admin) => ask(method, `vorkanta-react/v1/${path}`, token, body)

// The rules of the demonstration are switched off, so that only those of the tests run.
for (const applet of applets) applet.active = false
const item = items.first(({ name }) => name === 'Compressor 1')!
const sensor = (name: string, type: 'NUMERIC' | 'STRING' | 'BOOLEAN') => sensorProperties.add({ itemId: item.id, name, type })
/**
 * The name with a space, brackets and a dot shows that a placeholder is looked up by its whole
 * text, whatever stands between the braces.
 */
const [heat, mode, door] = [sensor('Heat', 'NUMERIC'), sensor('Mode (1.b)', 'STRING'), sensor('Door', 'BOOLEAN')]

/** Adds sensor values, one each second by the plant's clock, and lets the rule engine evaluate them. */
function feed(property: { id: number }, ...values: Value[]) {
  for (const value of values) {
    // The timestamp lies one millisecond ahead of the clock, so the value falls within the second
    // that `pass` goes through next. Passing time after each value lets the engine see every
    // change in between.
    fedValues.add({ propertyId: property.id, value, timestamp: platform.now() + 1 })
    platform.pass(1000)
  }
}

const category = { id: null, description: 'Heat' }
/**
 * No condition provides `{{foo}}`, so it has to stay in the title as typed.
 */
const request = {
  item: { id: item.id },
  title: '{{Heat_NUMERIC_name}} {{Heat_NUMERIC_value}} > {{Heat_NUMERIC_threshold}} {{foo}}',
  priority: 'HIGH',
  malfunctionCategory: category,
}
const condition = (property: { id: number; name: string }, code: TriggerCode, ...values: (string | number)[]) => ({
  propertyId: property.id,
  propertyName: property.name,
  type: triggerTypes.find(type => type.code === code),
  values,
})
/**
 * With one occurrence and a time frame of 0, a rule acts each time its conditions come about,
 * because the first occurrence already completes the count. `trigger` overrides these defaults.
 */
const ruleOf = (conditions: object[], code: ActionCode, json: object, trigger = {}) => ({
  name: 'Test rule',
  active: true,
  moduleCode: 'TEL',
  objectType: 'ITEM',
  objectId: item.id,
  trigger: { conditions, occurrences: 1, timeFrame: 0, ...trigger },
  actions: [{ type: actionTypes.find(type => type.code === code), json }],
})
/**
 * Feed the value from which a property is to change before calling this: an initial value only
 * sets whether the conditions are met and fires nothing. The check of the status makes a refused
 * rule fail here, not later as a puzzling empty log.
 */
async function addRule(...rule: Parameters<typeof ruleOf>) {
  const { status, body } = await api('POST', 'applets', ruleOf(...rule))
  expect(status).toBe(200)
  // The rule engine reads the initial values.
  platform.pass(0)
  return String(body.id)
}
async function logOf(id: string) {
  const { body } = await api('GET', `applets/${id}/log`)
  return body.results as { messagePayload: string; triggerType: string; executedAction: { status: string; output?: string }[] }[]
}

const told = { info: { content: 'Told' }, recipients: { users: [], categories: [] } }

// The first value of each row is fed before the rule exists, the others after. For RISES_ABOVE 80,
// 79 is the start, 80 isn't above the limit, 81 fires, 95 keeps the condition met, 70 ends it and
// 81 fires again, which makes 2. For NO_LONGER_IN, B is still in the list, C fires, D stays
// outside and A returns, which makes 1.
it.each<[TriggerCode, { id: number; name: string }, (string | number)[], Value[], number]>([
  ['RISES_ABOVE', heat, [80], [79, 80, 81, 95, 70, 81], 2],
  ['DROPS_BELOW', heat, [0], [1, 0, -1, -5, 3, -1], 2],
  ['BECOMES_EQUAL', heat, [5], [4, 5, 5, 6, 5], 2],
  ['BECOMES_IN', mode, ['A', 'B'], ['C', 'A', 'B', 'C', 'B'], 2],
  ['NO_LONGER_IN', mode, ['A', 'B'], ['A', 'B', 'C', 'D', 'A'], 1],
  ['DETECTED', door, [], [false, true, true, false, true], 2],
  ['NO_LONGER_DETECTED', door, [], [true, false, false, true], 1],
])('%s fires as often as it comes about', async (code, property, wanted, values, times) => {
  const [before, ...rest] = values as [Value, ...Value[]]
  feed(property, before)
  const id = await addRule([condition(property, code, ...wanted)], 'NOTIFICATION_DELIVERY', told)
  feed(property, ...rest)
  expect(await logOf(id)).toHaveLength(times)
  await api('DELETE', `applets/${id}`)
})

it('waits until its conditions have come about often enough within their time, and counts anew after that', async () => {
  feed(heat, 0)
  const id = await addRule([condition(heat, 'RISES_ABOVE', 80)], 'NOTIFICATION_DELIVERY', told, { occurrences: 3, timeFrame: minute })
  feed(heat, 90, 0, 90, 0)
  // Twice the time frame passes, so the two occurrences before it no longer count. The next two
  // bring the count to 2 of 3, and the log stays empty.
  platform.pass(2 * minute)
  feed(heat, 90, 0, 90, 0)
  expect(await logOf(id)).toHaveLength(0)
  // The first 90 is the third occurrence within the minute and fires, which empties the count. The
  // other two reach only 2 of 3. If the count weren't emptied, they would fire as well and the log
  // would hold three entries.
  feed(heat, 90, 0, 90, 0, 90, 0)
  expect(await logOf(id)).toHaveLength(1)
  await api('DELETE', `applets/${id}`)
})

it('needs all of several conditions at once', async () => {
  feed(heat, 0)
  feed(door, false)
  const id = await addRule([condition(heat, 'RISES_ABOVE', 80), condition(door, 'DETECTED')], 'NOTIFICATION_DELIVERY', told)
  // Heat is above its limit only while the door is still false, and back at 0 when the door turns
  // true, so the two conditions are never met together until 91 arrives.
  feed(heat, 90, 0)
  feed(door, true)
  expect(await logOf(id)).toHaveLength(0)
  feed(heat, 91)
  expect(await logOf(id)).toMatchObject([{ triggerType: 'MULTI_CONDITION', messagePayload: expect.stringContaining('91') as string }])
  await api('DELETE', `applets/${id}`)
})

// The expected numbers are the rule's own open requests after each of three firings. The first
// always opens one. At the second that request is still open, so another comes only with
// `appletMultiplicity`. Before the third, all are closed and a request from elsewhere is open on
// the item, so the rule opens one only with `itemMultiplicity`.
it.each([
  [false, false, [1, 1, 0]],
  [true, false, [1, 1, 1]],
  [false, true, [1, 2, 0]],
  [true, true, [1, 2, 1]],
])('opens requests as its policy says: item %s, applet %s', async (itemMultiplicity, appletMultiplicity, expected) => {
  // Closes whatever is open on the item, also what earlier rows left behind, because any open
  // request there could keep the rule from acting.
  const close = () =>
    requests.where(({ itemId }) => itemId === item.id).forEach(request => Object.assign(request, { currentStatus: 'CLOSED' }))
  close()
  feed(heat, 0)
  const id = await addRule([condition(heat, 'RISES_ABOVE', 80)], 'MNT_REQUEST_OPENING', {
    ...request,
    itemMultiplicity,
    appletMultiplicity,
  })
  const own = () => requests.where(({ appletId, currentStatus }) => String(appletId) === id && currentStatus !== 'CLOSED')
  feed(heat, 90, 0)
  const first = own().length
  expect(own()[0]).toMatchObject({ title: 'Heat 90 > 80 {{foo}}', automaticOpening: true })
  // Only the operators at the machine are named.
  expect(own()[0]!.operatorIds.map(operatorId => users.get(operatorId).firstName)).toEqual(['Michela', 'Gianni'])
  feed(heat, 91, 0)
  const second = own().length
  close()
  // This request has no `appletId`, so it counts as open on the item but not as the rule's own.
  requests.add({ itemId: item.id, groupId: item.groupId })
  feed(heat, 92, 0)
  expect([first, second, own().length]).toEqual(expected)
  // Actions that the rule's settings skip aren't logged.
  const log = await logOf(id)
  expect(log.map(({ executedAction: [action] }) => action!.status)).toEqual(log.map(() => 'COMPLETED'))
  // The first firing is always logged, the second and third only if their setting lets them act:
  // with `itemMultiplicity` alone that makes 1 + 0 + 1 = 2 entries.
  expect(log).toHaveLength(1 + Number(appletMultiplicity) + Number(itemMultiplicity))
  await api('DELETE', `applets/${id}`)
})

it('plans an activity, tells people, and moves a production on', async () => {
  feed(heat, 0)
  const [user] = users.where(({ surname }) => surname === 'Haddad')
  // The active stage mustn't be the last one, or there would be no next stage to become active.
  const isRunning = ({ lineId, endTime, stages }: ProductionRecord) =>
    lineId !== null && !endTime && stages.slice(0, -1).some(({ status }) => status === 'ACTIVE')
  const running = productions.first(isRunning)!
  const place = running.stages.findIndex(({ status }) => status === 'ACTIVE')
  // Nobody enters data for this stage during the test, so what is due there is made optional and
  // can't hold the production back.
  for (const property of propertiesDue(running, running.stages[place]!)) property.required = false
  const hot = [condition(heat, 'RISES_ABOVE', 80)]
  // All three rules share one condition, so a single value of 85 sets off all of them. Their order
  // matters, as the checks below pick them by position.
  const ids = [
    await addRule(hot, 'MNT_ACTIVITY_PLANNING', {
      type: 'DEADLINE',
      daysDeadline: 2,
      checkList: [{ entry: 'Oil' }],
      questions: [],
      request,
    }),
    await addRule(hot, 'NOTIFICATION_DELIVERY', {
      info: { content: '{{objectName}} <b>' },
      recipients: { users: [{ id: user!.id }], categories: [] },
    }),
    await addRule(hot, 'PRD_STAGE_ADVANCEMENT', { line: { id: running.lineId } }),
  ]
  feed(heat, 85)
  const [planned] = activities.where(({ requestId }) => String(requests.get(requestId).appletId) === ids[0])
  expect(planned).toMatchObject({ type: 'DEADLINE', checkList: [{ entry: 'Oil' }] })
  expect(notices.first(({ userId, code }) => userId === user!.id && code.startsWith('VORKANTA.REACT'))).toMatchObject({
    info: { content: 'Compressor 1 <b>', appletName: 'Test rule' },
  })
  expect(running.stages.slice(place, place + 2).map(({ status }) => status)).toEqual(['CONCLUDED', 'ACTIVE'])
  for (const id of ids) expect(await logOf(id)).toMatchObject([{ executedAction: [{ status: 'COMPLETED' }] }])

  running.endTime = Date.now()
  // The 0 ends the condition, so that 85 brings it about anew. The log now holds two runs of the
  // rule with the newest first, hence the look at entry 0.
  feed(heat, 0, 85)
  expect((await logOf(ids[2]!))[0]).toMatchObject({
    executedAction: [{ status: 'FAILED', output: 'No production is running on the line.' }],
  })
  for (const id of ids) await api('DELETE', `applets/${id}`)
})

it('calls other systems on its own machine only, and keeps no more than it can show', async () => {
  // Collects the bodies of all calls. The last check can parse it as one JSON text only because
  // the GET calls before the POST send no body.
  let received = ''
  const server = createServer((request, response) => {
    request.on('data', part => (received += String(part)))
    request.on('end', () =>
      request.url === '/huge'
        ? response.end('x'.repeat(3_000_000))
        : response.writeHead(request.url === '/bad' ? 500 : 200).end('{"ok":"<b>"}'),
    )
  }).listen(0, '127.0.0.1')
  afterAll(() => void server.close())
  // With port 0 the system picks a free port, which is known only once the server listens.
  const port = await new Promise<number>(resolve => server.on('listening', () => resolve((server.address() as AddressInfo).port)))
  const call = (path: string, rest = {}) => ({
    httpRequest: { uri: `http://127.0.0.1:${port}/${path}`, method: 'GET', headers: {}, body: {}, ...rest },
  })

  expect((await api('POST', 'actionTest', call('good'))).body).toEqual({ status: 200, body: { ok: '<b>' } })
  // The server sends 3,000,000 characters, of which 100,000 are kept.
  expect(String((await api('POST', 'actionTest', call('huge'))).body.body)).toHaveLength(100_000)
  expect((await api('POST', 'actionTest', { httpRequest: { uri: 'http://192.0.2.1/x', method: 'GET' } })).body).toEqual({
    error: 'No answer from 192.0.2.1.',
  })

  feed(mode, '-')
  // The value contains quotation marks, which would break the JSON if placeholders were filled
  // into its text. They are filled into the parsed body, so the marks arrive unharmed.
  const id = await addRule(
    [condition(mode, 'BECOMES_IN', 'say "no"')],
    'EXTERNAL_SYSTEM',
    call('bad', { method: 'POST', body: { mode: '{{Mode (1.b)_STRING_value}}' } }),
  )
  feed(mode, 'say "no"')
  // The call is still under way when `feed` returns, so the log is polled until the answer has
  // been entered. Status 500 makes the action fail, but its answer is kept as output.
  await expect
    .poll(() => logOf(id))
    .toMatchObject([{ executedAction: [{ status: 'FAILED', output: '{"status":500,"body":{"ok":"<b>"}}' }] }])
  expect(JSON.parse(received)).toEqual({ mode: 'say "no"' })
})

// The statuses are those for admin, manager, reader and stranger. Whoever may not see a rule gets
// 404, as if it didn't exist, while adding a rule or asking for trigger types without the right
// gives 403.
it.each<[string, string, object | undefined, [number, number, number, number]]>([
  ['GET', `applets?objectId=${item.id}`, undefined, [200, 200, 200, 200]],
  ['GET', 'applets/250001', undefined, [200, 200, 404, 404]],
  ['POST', 'applets', ruleOf([condition(heat, 'RISES_ABOVE', 80)], 'NOTIFICATION_DELIVERY', told), [200, 200, 403, 403]],
  ['GET', `triggerTypes?propertyId=${heat.id}`, undefined, [200, 200, 403, 403]],
  ['POST', 'actionTest', {}, [200, 200, 403, 200]],
  ['POST', 'applets/250001/deactivation', undefined, [200, 200, 404, 404]],
])('answers %s %s by who asks', async (method, path, body, expected) => {
  const answers = await Promise.all([admin, manager, reader, stranger].map(token => api(method, path, body, token)))
  expect(answers.map(({ status }) => status)).toEqual(expected)
})

// Each row replaces whole members of a valid rule, so a new `trigger` also drops the default
// occurrences and time frame. The label is the key under which the violation has to be reported.
// For instance, DETECTED belongs to BOOLEAN properties and is refused for the numeric heat.
it.each([
  ['name', { name: '' }],
  ['name', { name: 'x'.repeat(256) }],
  ['rct_props', { trigger: { conditions: [] } }],
  ['rct_props', { trigger: { conditions: [{ ...condition(heat, 'RISES_ABOVE', 1), propertyId: 1 }] } }],
  ['rct_triggers', { trigger: { conditions: [condition(heat, 'DETECTED')] } }],
  ['rct_values', { trigger: { conditions: [condition(heat, 'RISES_ABOVE')] } }],
  ['trigger_time_frame', { trigger: { conditions: [condition(heat, 'RISES_ABOVE', 1)], occurrences: 2, timeFrame: 0 } }],
  ['message', { actions: [{ type: actionTypes[1], json: { info: { content: 'x'.repeat(256) } } }] }],
])('refuses a rule for its %s', async (label, changes) => {
  const rule = ruleOf([condition(heat, 'RISES_ABOVE', 80)], 'NOTIFICATION_DELIVERY', told)
  expect((await api('POST', 'applets', { ...rule, ...changes })).body.violationReport).toHaveProperty(label)
})

it('lets a rule act only where its owner manages rules', async () => {
  const { id: userId } = users.first(({ firstName }) => firstName === 'Omar')!
  const roles = items.where(({ associations }) => associations.some(entry => entry.userId === userId))
  // Takes all roles from the manager and leaves him one on the compressor alone. This changes the
  // shared records for good, so tests that need his former rights have to run earlier.
  for (const place of roles) place.associations = place.associations.filter(entry => entry.userId !== userId)
  item.associations.push({ userId, role: 'USER.RCT.RCT_MANAGER' })
  const line = items.first(({ name }) => name === 'Turning line 1')!
  const when = [condition(heat, 'RISES_ABOVE', 80)]
  const elsewhere = ruleOf(when, 'PRD_STAGE_ADVANCEMENT', { line: { id: line.id } })
  const save = async (rule: object, token = manager, path = 'applets', method = 'POST') => api(method, path, rule, token)

  expect((await save(ruleOf(when, 'MNT_REQUEST_OPENING', request))).status).toBe(200)
  expect((await save(ruleOf(when, 'MNT_REQUEST_OPENING', { ...request, item: { id: line.id } }))).status).toBe(403)
  expect((await save(elsewhere)).status).toBe(403)
  // He may still correct a rule that an administrator has made.
  const { body } = await save(elsewhere, admin)
  // The action is the one that was refused with 403 above. It passes here because the rule already
  // has it and only the name changes.
  expect((await save({ ...elsewhere, name: 'Corrected' }, manager, `applets/${String(body.id)}`, 'PUT')).body.name).toBe('Corrected')
})
