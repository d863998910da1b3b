/*
 * Runs `openDraft` through the real services over a stubbed `fetch`, to see which request each
 * kind of user leads to. Writes are recorded in `saved` and their body comes back as the answer,
 * so the editor receives what it sent. Reads are answered by path.
 */
import type { User } from '@/core/organisation/records'
import { beforeEach, expect, it, vi } from 'vitest'
import { type RoleCode, userTypes } from '@/core/constants'
import { appConfig } from '@/core/settings'
import { getCurrent, setCurrent } from '@/core/texts/translationsService'
import { type Editable, ownPeople, ownProfile, peopleOfCustomer, peopleOfGroup, salesAgents, superAdmins } from './people'
import { type Answer, openDraft } from './userDraft'

const { ADMIN, MNT_OPERATOR, TEL_READER, SUPER_ADMIN, SALES_AGENT } = userTypes
/**
 * Only `MNT_OPERATOR` has a tag, so a default role with a tag and one without are both covered.
 */
const role = (code: RoleCode) => ({ id: code, code, userCategory: code === MNT_OPERATOR ? { id: 1, description: code } : null })
const stored = { id: 7, vrkId: 'u7', firstName: 'Ann', email: 'ann@x.it', vrkRoles: [role(TEL_READER)], language: { id: 'it' } }

appConfig.serverPath = 'https://server'
const saved = vi.fn<(request: string, body: unknown) => void>()
vi.stubGlobal('fetch', (address: string, { method, body = '' }: { method: string; body?: string }) => {
  const path = address.replace('https://server/vorkanta-core/v1/', '').replace(/\?.*/, '')
  // Reads are not recorded, so the loading done by `openDraft` doesn't count as a request below.
  if (method !== 'GET') saved(`${method} ${path}`, JSON.parse(body))
  const answers: Record<string, unknown> = {
    'roles': { results: [ADMIN, MNT_OPERATOR, TEL_READER, SUPER_ADMIN, SALES_AGENT].map(role) },
    'languages': { results: [] },
    'groups/ownGroup': { modules: { MNT: {} } },
    'management/groups/g1': { modules: { TEL: {} } },
  }
  // Lists of users are empty, so a search among them finds nobody. Other paths without an answer
  // of their own, such as `users/u7`, give `stored`.
  const found = path.endsWith('users') ? { results: [], paginationInfo: {} } : (answers[path] ?? stored)
  return Promise.resolve(new Response(method === 'GET' ? JSON.stringify(found) : body))
})

beforeEach(() => saved.mockReset())

// The own group has the module `MNT` and `g1` has `TEL`; the other kinds load no group, which
// leaves `ADMIN` alone. Kinds with a default role send it, with its tag if it has one, though
// nobody chose it.
it.each<[request: string, people: Editable, offered: RoleCode[], body: object]>([
  ['POST users', ownPeople, [ADMIN, MNT_OPERATOR], { vrkRoles: [], categories: [] }],
  [
    'POST users',
    peopleOfCustomer('c1' as never),
    [ADMIN],
    { vrkRoles: [role(MNT_OPERATOR)], categories: [{ id: 1, description: MNT_OPERATOR }], group: { id: 'c1' } },
  ],
  [
    'POST management/groups/g1/users',
    peopleOfGroup('g1' as never),
    [ADMIN, TEL_READER],
    { vrkRoles: [], categories: [], group: { id: 'g1' } },
  ],
  ['POST management/users', superAdmins, [ADMIN], { vrkRoles: [role(SUPER_ADMIN)], categories: [] }],
  ['POST management/users', salesAgents, [ADMIN], { vrkRoles: [role(SALES_AGENT)], categories: [] }],
])('adds somebody with %s', async (request, people, offered, body) => {
  const { editor, roles } = await openDraft(people, undefined, () => {})
  expect(roles.map(({ code }) => code)).toEqual(offered)
  // The spaces must be gone in the request, and the address must also appear as `username`.
  editor.draft.email = ' ann@x.it '
  await editor.save()
  expect(saved).toHaveBeenCalledExactlyOnceWith(request, { ...body, email: 'ann@x.it', username: 'ann@x.it' })
})

it('loads the latest version, and reports new roles', async () => {
  const done = vi.fn<(answer: Answer) => void>()
  // The given user is out of date on purpose: `Ann` can only come from the server's answer.
  const { editor } = await openDraft(ownPeople, { vrkId: 'u7', firstName: 'Old' } as unknown as User, done)
  expect(editor.draft.firstName).toBe('Ann')
  // `TEL_READER` was there before, so only the role pushed here may be reported as new.
  editor.draft.vrkRoles.push(role(MNT_OPERATOR) as never)
  await editor.save()
  expect(saved.mock.calls[0]![0]).toBe('PUT users/u7')
  expect(done.mock.calls[0]![0].newRoles).toEqual([role(MNT_OPERATOR)])
})

it('switches to the language of the saved profile', async () => {
  setCurrent({ id: 'en' } as never)
  // The check sits in `done`, which shows that the language has already changed from `en` to `it`
  // when the caller hears of the saved user.
  const { editor } = await openDraft(ownProfile, stored as unknown as User, () => expect(getCurrent().id).toBe('it'))
  await editor.save()
  expect(saved.mock.calls[0]![0]).toBe('PUT users/ownProfile')
  // Counts the check inside the callback, which would otherwise be skipped unnoticed if `done`
  // were not called.
  expect.assertions(2)
})
