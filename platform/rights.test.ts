// @vitest-environment node
import { expect, it } from 'vitest'
import { qrCodeIdOf } from './items/itemViews.ts'
import type { StageRecord } from './records.ts'
import { testPlatform } from './testing.ts'

const people = {
  admin: 'laura.benassi@valdorsa.example',
  operator: 'marco.pellizzari@valdorsa.example',
  warehouse: 'alessia.marangon@valdorsa.example',
  customer: 'anna.rovaris@rovo.example',
  stranger: 'helen.marwick@dalvorne.example',
  sales: 'tommaso.reggiani@vorkanta.example',
  platform: 'irene.castaldi@vorkanta.example',
}
/**
 * One platform serves the whole file, and its records keep what earlier requests changed, such as
 * the item deleted in the first table. Tests placed later see those changes, so their order and
 * the data they pick matter.
 */
const { platform, ask, login, signIn } = await testPlatform()

const operator = 'users/900212'
/** The newest stage on which Marco's work has this status. */
function stageOf(status: string) {
  const isHis = ({ operators }: StageRecord) => operators.some(work => work.userId === 212 && work.status === status)
  // Takes the last match among the productions that aren't archived. Without a match the non-null
  // assertion hides an undefined value, and reading its id throws while the table below is still
  // being built, before its tests exist.
  const run = platform.records.productions.where(({ archived, stages }) => !archived && stages.some(isHis)).at(-1)!
  return `vorkanta-production-order/v1/subProductions/${run.id}/stages/${run.stages.find(isHis)!.id}`
}
const activityOf = (stage: string) => `vorkanta-production-order/v1/productionOrderActivities/${stage.split('/').at(-1)}`
const newContact = { isCompany: true, companyName: 'Test' }

// Each row holds a method, a path, a body and the status expected for each person listed; a person
// left out isn't tested. In the rows that delete an item or complete work, the refused come first:
// the administrator deletes the item only after operator and stranger got their 403. The paths
// from stageOf are fixed when the table is built, so a status changed by an earlier row doesn't
// move them.
it.each<[string, string, object | undefined, Partial<Record<keyof typeof people, number>>]>([
  ['PUT', `${operator}/price`, { hourlyPrice: 20 }, { admin: 200, operator: 403, customer: 403, stranger: 403 }],
  ['PUT', `${operator}/deactivateAccount`, {}, { operator: 403, stranger: 403, customer: 403 }],
  ['GET', operator, undefined, { admin: 200, warehouse: 200, stranger: 403 }],
  ['GET', 'users?groupId=1031', undefined, { admin: 200, customer: 200, stranger: 403 }],
  ['PUT', 'groups/1031', { name: 'Caseificio' }, { admin: 200, customer: 200, operator: 403, stranger: 403 }],
  ['GET', 'groups/ownGroup/sdk', undefined, { admin: 200, operator: 403 }],
  ['GET', 'management/groups', undefined, { platform: 200, sales: 200, admin: 403 }],
  ['GET', 'management/users', undefined, { platform: 200, sales: 403, admin: 403 }],
  ['GET', 'items/10001', undefined, { admin: 200, operator: 200, stranger: 403 }],
  ['DELETE', 'items/10058', undefined, { operator: 403, stranger: 403, admin: 200 }],
  ['POST', 'vorkanta-registry/v1/contacts', newContact, { admin: 200, warehouse: 200, operator: 403 }],
  ['GET', 'vorkanta-registry/v1/contacts/60001', undefined, { operator: 200, stranger: 404 }],
  // Operators read their own stage only.
  ['GET', stageOf('COMPLETED').split('/stages')[0]!, undefined, { admin: 200, operator: 403, stranger: 404 }],
  ['GET', activityOf(stageOf('COMPLETED')), undefined, { admin: 200, operator: 200, stranger: 404 }],
  ['PUT', `${stageOf('COMPLETED')}/actualDuration`, { actualDuration: 60_000 }, { admin: 403, stranger: 404, operator: 200 }],
  ['POST', `${stageOf('PAUSED')}/completeOperatorWork`, { id: '900212' }, { operator: 403, stranger: 404, admin: 200 }],
])('answers %s %s by who asks', async (method, path, body, expected) => {
  for (const [person, status] of Object.entries(expected)) {
    const token = await signIn(people[person as keyof typeof people])
    const answer = await ask(method, path, token, body)
    expect([person, answer.status]).toEqual([person, status])
  }
})

const { records } = platform
/** A stage with documents, and its production. */
const [attached, run] = records.documents
  .where(({ ownerId }) => ownerId !== null)
  .flatMap(document => {
    // The owner must be a stage on which someone works, since the worker below is read from its
    // operators.
    const run = records.productions.first(({ stages }) => stages.some(({ id, operators }) => id === document.ownerId && operators.length))
    return run ? [[document, run] as const] : []
  })[0]!
const worker = records.users.get(run.stages.find(({ id }) => id === attached.ownerId)!.operators[0]!.userId)
const fileOf = ({ defaultVersionId }: typeof attached) =>
  `vorkanta-dctx/v1/documents/${records.documentVersions.get(defaultVersionId).files[0]!.id}/file`
/**
 * A copy with the same owner, so it differs from the attached document in being hidden and in
 * having its own version and file. The undefined id keeps the copied one from being carried over.
 */
const hidden = records.documents.add({
  ...attached,
  id: undefined,
  hidden: true,
  versionIds: [
    records.documentVersions.add({
      files: [{ id: records.documentFiles.add({ name: 'plan.txt', data: Buffer.from('N10') }).id, languageIds: [] }],
    }).id,
  ],
})
// The spread above copied the default version of the original. Until it is replaced, fileOf would
// give the path of the visible document, and the row on hidden documents would test the wrong
// file.
hidden.defaultVersionId = hidden.versionIds[0]!
const pictureOf = (id: string | number | null) => `vorkanta-core/v1/images/${id}/file`
const pictured = records.users.first(({ groupId, imageId }) => imageId !== null && groupId === run.groupId)!
const press = records.items.first(({ name }) => name === 'Press PR-12')!

it.each<[string, string, Partial<Record<keyof typeof people | 'worker', number>>]>([
  ['the picture of a map', pictureOf([...records.telMaps][0]!.imageId), { admin: 200, operator: 404, stranger: 404, customer: 404 }],
  ['the portrait of a colleague', pictureOf(pictured.imageId), { operator: 200, customer: 200, platform: 200, stranger: 404 }],
  ['the QR code of a machine', pictureOf(qrCodeIdOf(press.id)), { operator: 200, stranger: 403 }],
  ['a document of a stage', fileOf(attached), { admin: 200, worker: 200, warehouse: 404, stranger: 404 }],
  ['a hidden document of a stage', fileOf(hidden), { admin: 200, worker: 404, stranger: 404 }],
])('sends %s only to those who may see what it belongs to', async (_, path, expected) => {
  for (const [person, status] of Object.entries(expected)) {
    const token = await signIn(person === 'worker' ? worker.email : people[person as keyof typeof people])
    // The token travels in the query instead of going through ask, and only the status is checked,
    // not the content of the file.
    const answer = await fetch(`${platform.address}/${path}?Authorization=${token}`)
    expect([person, answer.status]).toEqual([person, status])
  }
})

it('shows on a stage only the documents that can be opened there', async () => {
  const token = await signIn(worker.email)
  const { body } = await ask('GET', `vorkanta-production-order/v1/productionOrderActivities/${attached.ownerId}`, token)
  const shown = (body.stage as { documents: { id: number }[] }).documents.map(({ id }) => id)
  // Without this line an empty list would pass both the next check and the loop.
  expect(shown).toContain(attached.id)
  expect(shown).not.toContain(hidden.id)
  // The list and the document route have to agree: the same token opens each document that the
  // stage shows.
  for (const id of shown) expect((await ask('GET', `vorkanta-dctx/v1/documents/${id}`, token)).status).toBe(200)
})

it('lets nobody raise his own rights', async () => {
  const token = await signIn(people.operator)
  const { body: profile } = await ask('GET', 'users/ownProfile', token)
  // Only the first name is one's own to change here. Price, roles and group are sent along and
  // have to come back as they were, which the comparison with the whole profile checks.
  const { body: saved } = await ask('PUT', 'users/ownProfile', token, {
    ...profile,
    firstName: 'Marco Aurelio',
    hourlyPrice: 99,
    vrkRoles: [{ id: 3, code: 'SYSTEM_ADMINISTRATOR' }],
    group: { id: 77 },
  })
  expect(saved).toEqual({ ...profile, firstName: 'Marco Aurelio' })

  const admin = await signIn(people.admin)
  // The same administrator may set this operator's price in the first table, so the refusal comes
  // from the role that is handed out and not from the person being changed.
  const asSuper = { ...profile, vrkRoles: [{ id: 1, code: 'SUPER_ADMINISTRATOR' }] }
  expect((await ask('PUT', operator, admin, asSuper)).status).toBe(403)
})

it('keeps a role in which there is open work', async () => {
  const admin = await signIn(people.admin)
  const { body: found } = await ask('GET', 'users?search=vianello', admin)
  const [user] = found.results as { vrkId: string; vrkRoles: { code: string; editable: boolean }[] }[]
  // For arrays toMatchObject also compares length and order, so the user holds exactly these three
  // roles.
  expect(user!.vrkRoles).toMatchObject([
    { code: 'USER.PRD.PRD_OPERATOR', editable: false },
    { code: 'USER.MNT.MNT_OPERATOR', editable: true },
    { code: 'USER.DCTX.DCTX_CONSUMER', editable: true },
  ])
  // Sends the roles whose editable flag differs from the argument. save(false) sends the two
  // editable ones and so drops the locked operator role, which is refused; save(true) sends only
  // the locked one, which is accepted and takes the other two away.
  const save = (kept: boolean) =>
    ask('PUT', `users/${user!.vrkId}`, admin, { ...user, vrkRoles: user!.vrkRoles.filter(({ editable }) => editable !== kept) })
  expect((await save(false)).status).toBe(400)
  expect((await save(true)).body.vrkRoles).toMatchObject([{ code: 'USER.PRD.PRD_OPERATOR' }])
  // The lock also holds on the other route that can take roles away, the one for the items of a
  // user.
  expect((await ask('PUT', `users/${user!.vrkId}/items`, admin, { itemAssociations: [] })).status).toBe(400)
})

it('reports a taken e-mail and a weak password, and creates the tags of a user who is saved', async () => {
  const token = await signIn(people.admin)
  const user = {
    firstName: 'Nora',
    surname: 'Test',
    email: people.operator,
    password: 'weak',
    passwordConfirmation: 'weak',
    vrkRoles: [{ id: 11, code: 'USER.PRD.PRD_OPERATOR' }],
    categories: [{ id: null, description: 'Dott. Rossi' }],
  }
  const save = (changes: object) => ask('POST', 'users', token, { ...user, ...changes })
  // Both the e-mail and the password are unacceptable here, but only the entry for the e-mail is
  // checked. With a free address the password is left as the reason, reported under generalMsg.
  expect((await save({})).body.violationReport).toHaveProperty('email')
  expect((await save({ email: 'nora@valdorsa.example' })).body.violationReport).toHaveProperty('generalMsg')
  const { body } = await save({ email: 'nora@valdorsa.example', password: 'Strong26', passwordConfirmation: 'Strong26' })
  // The category was sent with a null id; a number in the answer shows that it was created on
  // saving.
  expect(body.categories).toContainEqual({ id: expect.any(Number) as number, description: 'Dott. Rossi', editable: true })
  expect((await login('nora@valdorsa.example', 'Strong26')).status).toBe(200)
})

it('opens every branch that holds a role of the user, since saving replaces them all', async () => {
  const token = await signIn(people.admin)
  interface Node {
    id: number
    name: string
    roleAssociations: object[]
    children?: Node[]
  }
  // Lists the nodes that hold roles, parents before their children. A node without roles is left
  // out, but its children are still searched.
  const selected = ({ children = [], ...node }: Node): Node[] => [
    ...(node.roleAssociations.length ? [node] : []),
    ...children.flatMap(selected),
  ]
  const { id: userId, vrkId } = platform.records.users.first(({ firstName }) => firstName === 'Andrea')!
  const tree = async () => (await ask('GET', `users/${vrkId}/itemsHierarchy?managed=false`, token)).body.results as unknown as Node[]
  const press = platform.records.items.where(item => item.name === 'Press PR-12')[0]!
  press.associations.push({ userId, role: 'USER.PRD.PRD_OPERATOR' })

  const before = (await tree()).flatMap(selected).map(node => node.name)
  expect(before).toEqual(['Machining', 'Press PR-12'])
  const role = { id: 11, code: 'USER.PRD.PRD_OPERATOR' }
  // Names only the press. As the list replaces all roles that the tree shows, the one on Machining
  // has to disappear.
  const itemAssociations = [{ item: { id: press.id }, roles: [{ role }] }]
  const { body } = await ask('PUT', `users/${vrkId}/items`, token, { itemAssociations })
  expect(body.itemsNumber).toBe(1)
  expect((await tree()).flatMap(selected).map(node => node.name)).toEqual(['Press PR-12'])
})

it('leaves the roles alone that the tree of a user’s items doesn’t show or offer', async () => {
  const { items, users, groups } = platform.records
  const marco = users.get(212)
  const pump = items.first(({ name }) => name === 'Brine pump')!
  // This role isn't part of what the request below sends, yet it has to outlast the saving.
  pump.associations.push({ userId: marco.id, role: 'USER.MNT.MNT_OPERATOR' })
  const machining = items.first(({ name }) => name === 'Machining')!
  const itemAssociations = [{ item: { id: machining.id }, roles: [{ role: { id: 11, code: 'USER.PRD.PRD_OPERATOR' } }] }]
  expect((await ask('PUT', `${operator}/items`, await signIn(people.admin), { itemAssociations })).status).toBe(200)
  expect(pump.associations).toContainEqual({ userId: marco.id, role: 'USER.MNT.MNT_OPERATOR' })

  // In a customer's own tree of items the role of maintenance operator can't be assigned.
  const bruno = users.first(({ firstName, groupId }) => firstName === 'Bruno' && groups.get(groupId).name.startsWith('Caseificio'))!
  const held = () => items.where(({ associations }) => associations.some(({ userId }) => userId === bruno.id)).length
  const before = held()
  await ask('PUT', `users/${bruno.vrkId}/items`, await signIn(people.customer), { itemAssociations: [] })
  // The first half proves that there were roles to lose; otherwise two equal zeros would pass.
  expect([before > 0, held()]).toEqual([true, before])
  // The same empty list from the administrator does clear the roles, so the difference lies in who
  // asks.
  await ask('PUT', `users/${bruno.vrkId}/items`, await signIn(people.admin), { itemAssociations: [] })
  expect(held()).toBe(0)
})
