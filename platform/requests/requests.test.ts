// @vitest-environment node
import { expect, it } from 'vitest'
import type { CallModule } from '../../app/calls/records.ts'
import { testPlatform } from '../testing.ts'

/**
 * All tests here share one platform, so requests, notices and deletions of one test remain for the
 * next.
 */
const {
  platform: { records },
  ask,
  signInAll,
  followNotices,
} = await testPlatform()
const { requests, notices, messages, users } = records

const names = ['Michela', 'Katarzyna', 'Simone', 'Enrico', 'Valentina', 'Marco', 'Paolo', 'Stefano', 'Laura'] as const
type Name = (typeof names)[number]
/**
 * Takes the first match, so the first names used here have to be unique among the users.
 */
const userOf = (name: string) => users.first(user => user.firstName === name)!
const tokens = await signInAll(names)

/**
 * The cast for each kind. In maintenance, `other` is a second assistant who could accept the
 * request too; in the production kinds it is somebody from maintenance with no part in it.
 */
const kinds = {
  'maintenance': {
    operator: 'Michela',
    helper: 'Katarzyna',
    leader: 'Enrico',
    other: 'Simone',
    item: 'Test bench A',
    category: 'malfunctionCategory',
  },
  'production': { operator: 'Marco', helper: 'Paolo', leader: 'Stefano', other: 'Michela', item: 'Turning line 2', category: 'category' },
  'production-order': {
    operator: 'Marco',
    helper: 'Paolo',
    leader: 'Stefano',
    other: 'Michela',
    item: 'Lathe TR-60',
    category: 'category',
  },
} as const satisfies Record<CallModule, { operator: Name; helper: Name; leader: Name; other: Name; item: string; category: string }>
const all = Object.keys(kinds) as CallModule[]

it.each(all)('has requests of %s in every state from the start', kind => {
  expect(new Set(requests.where(request => request.kind === kind).map(({ currentStatus }) => currentStatus)).size).toBe(3)
})

const solution = { solutionStatus: 'SOLVED', solutionDescription: 'New fuse' }
const send = (kind: CallModule, name: Name, method: string, path: string, body?: object) =>
  ask(method, `vorkanta-${kind}/v1/${path}`, tokens.get(name), body)

/**
 * Opens a request on the kind's item and returns the stored record instead of the JSON, so that a
 * test can change it directly and see what later calls do to it.
 */
async function open(kind: CallModule, name: Name = kinds[kind].operator) {
  const item = records.items.first(entry => entry.name === kinds[kind].item)!
  // An item takes no second request while one is open, so those left by earlier tests are closed
  // first. Writing the status directly sends no notices.
  for (const request of requests) if (request.itemId === item.id) request.currentStatus = 'CLOSED'
  // A category with a null id and a description is created along with the request; a later test
  // finds it again by this description.
  const { status, body } = await send(kind, name, 'POST', 'requests', {
    item: { id: item.id },
    title: 'It stopped',
    priority: 'HIGH',
    [kinds[kind].category]: { id: null, description: `Dust in ${kind}` },
  })
  expect(status).toBe(200)
  return requests.get(body.id)
}
/**
 * Shortens each notice to name, code and roles. The slice drops the nine characters of
 * `VORKANTA.`, and of a role such as USER.MNT.MNT_SUPERVISOR only the last part remains. The tests
 * rely on each call of the returned function giving only the notices since the call before.
 */
const hearing = () =>
  followNotices(
    ({ userId, code, roles }) => `${users.get(userId).firstName} ${code.slice(9)} ${roles.map(role => role.split('.').at(-1)).join()}`,
  )

it.each(all)('takes a request of %s from its opening to its closure, and tells whom it concerns', async kind => {
  const { operator, helper, leader } = kinds[kind]
  const module = kind === 'maintenance' ? 'MAINTENANCE' : 'PRODUCTION'
  const heard = hearing()
  const request = await open(kind)
  expect(heard()).toContain(
    `${helper} ${module}.REQUEST_OPENING ${kind === 'maintenance' ? 'MNT_MAINTENANCE_ASSISTANT,DCTX_CONSUMER' : 'PRD_SUPERVISOR'}`,
  )

  const runStep = async (name: Name, step: string, body?: object) => {
    const {
      status,
      body: { code, currentStatus },
    } = await send(kind, name, 'POST', `requests/${request.id}/${step}`, body)
    // A successful step shows the new status and a refused one its error code. Answers with
    // neither, such as that to an invitation, show undefined.
    return [status, currentStatus ?? code]
  }
  expect(await runStep(operator, 'acceptance')).toEqual([403, 30])
  // Joining requires an ACCEPTED request, and this one is still pending, hence code 93. The same
  // call succeeds further down, after the acceptance.
  expect(await runStep(leader, 'join', { roleCode: 'USER.MNT.MNT_SUPERVISOR' })).toEqual([400, 93])
  expect(await runStep(helper, 'acceptance')).toEqual([200, 'ACCEPTED'])
  expect(heard()).toContain(`${operator} ${module}.REQUEST_ACCEPTANCE ${kind === 'maintenance' ? 'MNT_OPERATOR' : 'PRD_OPERATOR'}`)
  // The helper still has the right to accept, so it is the status that refuses the repetition.
  expect(await runStep(helper, 'acceptance')).toEqual([400, 91])

  // Maintenance names the invited role in the query, while the production kinds have a separate
  // path for calling in the manager.
  const invitation = kind === 'maintenance' ? 'invitation?roleCode=USER.MNT.MNT_SUPERVISOR' : 'managerInvolvement'
  expect(await runStep(operator, invitation)).toEqual([200, undefined])
  expect(heard()).toContain(`${leader} ${module}.REQUEST_INVITATION ${kind === 'maintenance' ? 'MNT_SUPERVISOR' : 'PRD_MANAGER'}`)
  expect(await runStep(leader, 'join', { roleCode: 'USER.MNT.MNT_SUPERVISOR' })).toEqual([200, undefined])
  expect(heard()).toHaveLength(2)

  expect(await runStep(operator, 'closure', solution)).toEqual([403, 30])
  // A solution needs its description as well as its status. The refusal leaves the request open,
  // as the next closure succeeds.
  expect(await runStep(helper, 'closure', { solutionStatus: 'SOLVED' })).toEqual([400, 50])
  expect(await runStep(helper, 'closure', solution)).toEqual([200, 'CLOSED'])
  // Both sides are sorted because the order of the notices doesn't matter. The helper closed the
  // request and therefore gets none.
  expect(heard().sort()).toEqual(
    [leader, operator].sort().map(name => expect.stringContaining(`${name} ${module}.REQUEST_CLOSURE`) as unknown),
  )
  expect(await runStep(leader, 'closure', solution)).toEqual([400, 92])
})

// The flags are the expected involvement before and after the helper accepts. Simone shows the
// difference: he could accept the pending request, but no longer has a part in it once Katarzyna
// has. Enrico may read it as a supervisor, which does not count as involvement.
it.each<[CallModule, Name, boolean, boolean]>([
  ['maintenance', 'Michela', true, true],
  ['maintenance', 'Katarzyna', true, true],
  ['maintenance', 'Simone', true, false],
  ['maintenance', 'Enrico', false, false],
  ['maintenance', 'Laura', false, false],
  ['production', 'Marco', true, true],
  ['production', 'Paolo', true, true],
  ['production', 'Stefano', false, false],
])('in %s involves %s while pending: %s, and once accepted: %s', async (kind, name, whilePending, onceAccepted) => {
  const request = await open(kind)
  const involved = async () => (await send(kind, name, 'GET', `requests/${request.id}`)).body.loggedUserInvolvement
  const before = await involved()
  await send(kind, kinds[kind].helper, 'POST', `requests/${request.id}/acceptance`)
  expect([before, await involved()]).toEqual([whilePending, onceAccepted])
})

it('lets a supervisor ask for a manager without taking part', async () => {
  const request = await open('maintenance')
  // Hides the outer `ask` within this test.
  const ask = (name: Name) => send('maintenance', name, 'POST', `requests/${request.id}/invitation?roleCode=USER.MNT.MNT_MANAGER`)
  expect((await ask('Enrico')).status).toBe(200)
  // Set on the record itself, so that the second invitation fails by its status (code 94) and not
  // for lack of rights.
  request.currentStatus = 'CLOSED'
  expect((await ask('Enrico')).body.code).toBe(94)
})

it('lets one of two accept who try at the same moment', async () => {
  const request = await open('maintenance')
  // Both requests are sent before either is answered. Within accept nothing is awaited between the
  // check and the change of status, so the second one finds ACCEPTED and is refused.
  const answers = await Promise.all(
    (['Katarzyna', 'Simone'] as const).map(name => send('maintenance', name, 'POST', `requests/${request.id}/acceptance`)),
  )
  // Sorted, since either of the two may win.
  expect(answers.map(({ status }) => status).sort()).toEqual([200, 400])
  expect(request.assistances).toHaveLength(1)
})

it('keeps the stage of a request that is edited without one, and edits only its closure without a title', async () => {
  const request = await open('production-order')
  // The edit below leaves this field out, and the answer must still contain it.
  request.instanceStageId = 71_001
  const { body } = await send('production-order', 'Marco', 'PUT', `requests/${request.id}`, {
    title: 'It stands',
    priority: 'LOW',
    category: { id: request.categoryId },
  })
  expect(body).toMatchObject({
    title: 'It stands',
    priority: 'LOW',
    instanceStageId: 71_001,
    category: { description: 'Dust in production-order' },
  })
  request.currentStatus = 'CLOSED'
  // Once closed, a request still takes a new solution as long as the form has no title; the old
  // title stays. The form with a title below is refused with code 94.
  expect((await send('production-order', 'Stefano', 'PUT', `requests/${request.id}`, solution)).body).toMatchObject({
    title: 'It stands',
    ...solution,
  })
  expect((await send('production-order', 'Marco', 'PUT', `requests/${request.id}`, { title: 'No', priority: 'LOW' })).body.code).toBe(94)
})

it('frees an item with the closure of its request, and takes no second one before', async () => {
  const request = await open('maintenance')
  const current = async () => (await ask('GET', `items/${request.itemId}`, tokens.get('Michela'))).body.currentRequest
  const again = { item: { id: request.itemId }, title: 'Again', priority: 'LOW', malfunctionCategory: { id: request.categoryId } }
  expect(await current()).toEqual({ id: request.id })
  expect((await send('maintenance', 'Michela', 'POST', 'requests', again)).body.violationReport).toHaveProperty('item')
  // As with categories, a component with a null id is created from its description, which is why
  // `Fan` can be looked up afterwards.
  await send('maintenance', 'Enrico', 'POST', `requests/${request.id}/closure`, {
    ...solution,
    replacements: [{ component: { id: null, description: 'Fan' }, quantity: 2 }],
  })
  expect([await current(), records.components.get(request.replacements[0]!.componentId).description]).toEqual([null, 'Fan'])
})

it('brings in an assistant who works on the item', async () => {
  const request = await open('maintenance')
  const heard = hearing()
  const add = async (name: string) =>
    (await send('maintenance', 'Enrico', 'POST', `requests/${request.id}/involvement`, { userId: userOf(name).vrkId })).status
  // The elements are evaluated from left to right, so the notices are read after both attempts.
  // Marco belongs to production and has no role on this item: he is refused and hears nothing.
  expect([await add('Simone'), await add('Marco'), heard()]).toEqual([
    200,
    400,
    ['Simone MAINTENANCE.REQUEST_INVOLVEMENT MNT_MAINTENANCE_ASSISTANT'],
  ])
})

/**
 * Both production kinds share one chat service, just as they share one module in their notices.
 */
const chatOf = { 'maintenance': 'maintenance', 'production': 'request', 'production-order': 'request' }

it.each(all)('keeps the chat of a request of %s, with one notice for each who hasn’t read it', async kind => {
  const { operator, helper, leader, other } = kinds[kind]
  const request = await open(kind)
  const inChat = (name: Name, method: string, path: string, body?: object) =>
    ask(method, `vorkanta-${chatOf[kind]}/v1/${path}`, tokens.get(name), body)
  const write = (name: Name, content: string) => inChat(name, 'POST', `chats/${request.chatId}/messages`, { content })
  expect((await write(operator, 'Too early')).status).toBe(400)
  await send(kind, helper, 'POST', `requests/${request.id}/acceptance`)

  // Looks the notice up anew at each call. It does not filter by `read`, so the notice is still
  // found after the operator has read the chat.
  const unread = () =>
    notices.where(
      ({ userId, code, info }) => userId === userOf(operator).id && code.endsWith('UNREAD_MESSAGES') && info.requestId === request.id,
    )
  await write(helper, 'One')
  const noticeId = unread()[0]!.id
  const {
    body: { id },
  } = await write(helper, 'Two')
  // The list must have exactly one entry: the second message raises the number on the existing
  // notice instead of adding another.
  expect(unread()).toMatchObject([{ id: noticeId, read: false, info: { notificationsNumber: 2 } }])
  await inChat(operator, 'GET', `messages/${String(id)}`)
  expect(unread()).toMatchObject([{ read: true }])
  await write(helper, 'Three')
  // Reading has reset the count, so the third message gives 1 and not 3, still on the same notice.
  expect(unread()).toMatchObject([{ id: noticeId, info: { notificationsNumber: 1 } }])

  const read = async (name: Name) =>
    (await inChat(name, 'GET', `chats/${request.chatId}/messages?pag=1&lim=2`)).body.results?.map(({ content }) => content)
  // Pages start with the newest message, so two of the three come back as Three, Two. The leader
  // and Laura may read without taking part, whereas the outsider gets an empty list and no error.
  expect([await read(operator), await read(leader), await read('Laura'), await read(other)]).toEqual([
    ['Three', 'Two'],
    ['Three', 'Two'],
    ['Three', 'Two'],
    [],
  ])
  expect((await write(leader, 'Not in it')).status).toBe(403)
  request.currentStatus = 'CLOSED'
  expect((await write(helper, 'Too late')).status).toBe(400)
  // Of six attempts to write, the three refused ones have left no message behind.
  expect(messages.where(({ chatId }) => chatId === request.chatId)).toHaveLength(3)
})

it('keeps the requests of an item that was deleted', async () => {
  const request = await open('production')
  // Later tests could not open a production request without this item, so this one has to stay
  // last. Roles are found through the item, so with it gone nobody holds one here any more; Laura
  // can still read and close the request as an administrator.
  records.items.remove(records.items.get(request.itemId))
  const { body } = await send('production', 'Laura', 'GET', `requests/${request.id}`)
  expect(body).toMatchObject({ id: request.id, item: null })
  expect((await send('production', 'Laura', 'GET', 'requests')).body.results).toContainEqual(body)
  expect((await send('production', 'Laura', 'POST', `requests/${request.id}/closure`, solution)).status).toBe(200)
})
