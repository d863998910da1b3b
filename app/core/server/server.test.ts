import type { ErrorResponse } from '../records'
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { replaceDevice } from '@/device/device'
import { fakeDevice } from '@/device/fakeDevice'
import { ignored } from '../log'
import { showNewUser, showStoredUser } from '../session/shownUser'
import { getUser, storeUser } from '../session/storedSession'
import { appConfig } from '../settings'
import { toasts } from '../toasts/toasts'
import {
  get,
  getFile,
  getIfAny,
  getList,
  getPage,
  getWrapped,
  post,
  putFor,
  putForAny,
  remove,
  reported,
  saveFor,
  ServerError,
} from './server'
import { whileShown } from './upToDate'

const fetched = vi.fn<typeof fetch>()
const reload = vi.fn()
vi.stubGlobal('fetch', fetched)
vi.spyOn(location, 'reload').mockImplementation(reload)

const sessionOf = (accessToken: string, group = 1) => ({
  accessToken,
  tokenExpirationTimestamp: Date.now() + 1e6,
  roles: [],
  group: { id: group as never },
})
const session = (accessToken: string) => storeUser(sessionOf(accessToken))
const apology = 'An error has occurred. We apologize for the inconvenience.'
const refusal = (status: number, body?: ErrorResponse | string) =>
  new Response(typeof body === 'string' ? body : body && JSON.stringify(body), { status })

beforeEach(() => {
  localStorage.clear()
  toasts.length = 0
  fetched.mockReset()
  reload.mockReset()
  appConfig.serverPath = 'https://server'
})

it('dresses a request, with the token only for the platform itself', async () => {
  session('secret')
  fetched.mockImplementation(() => Promise.resolve(new Response('{"id":1}')))
  await get('https://server/x')
  await get('https://server.evil.example/x')

  const sent = fetched.mock.calls.map(([, init]) =>
    ['Accept-Language', 'ClientID', 'Authorization'].map(name => (init!.headers as Headers).get(name)),
  )
  expect(sent).toEqual([
    ['en', '1', 'secret'],
    ['en', '1', null],
  ])
})

it('never changes all records for want of the one that was meant', async () => {
  await expect(remove('https://server/samplings/:id', { id: undefined })).rejects.toThrow(RangeError)
  await expect(putFor('https://server/samplings/:id', {}, { id: null })).rejects.toThrow(RangeError)
  expect(fetched).not.toHaveBeenCalled()
})

it('brings the screen up to date after a write whose record is gone or whose answer was lost', async () => {
  const refresh = vi.fn()
  const screen = effectScope()
  screen.run(() => whileShown({ refresh }))
  const counts = []
  for (const answer of [refusal(400, {}), refusal(404, {}), refusal(502)]) {
    fetched.mockResolvedValueOnce(answer)
    await post('x').catch(ignored)
    counts.push(refresh.mock.calls.length)
  }
  screen.stop()
  expect(counts).toEqual([0, 1, 2])
})

it.each<[string, (number | 'lost')[], boolean]>([
  ['is gone when only the first response was lost', ['lost', 404], true],
  ['is tried again when the first request was lost', ['lost', 200], true],
  ['fails without a network', ['lost', 'lost'], false],
  ['is gone when a later try no longer finds it', ['lost', 'lost', 404], true],
  ['fails when others were faster', [404], false],
])('a deleted record %s', async (_, answers, isGone) => {
  for (const answer of answers) {
    if (answer === 'lost') fetched.mockRejectedValueOnce(new TypeError('Lost'))
    else fetched.mockResolvedValueOnce(answer === 404 ? refusal(404, { message: 'No such map' }) : new Response())
  }
  // Each case has a record of its own, since the program remembers what it has tried.
  const deletion = () => remove('https://server/maps/:id', { id: answers.join('-') })
  const result = await deletion()
    .catch(() => (answers.length > 2 ? deletion() : Promise.reject(new Error('Failed'))))
    .then(
      () => true,
      () => false,
    )
  expect([result, fetched.mock.calls.length]).toEqual([isGone, answers.length])
})

it('changes what is stored, and stores what is new', async () => {
  fetched.mockImplementation(() => Promise.resolve(new Response('{"id":1}')))
  for (const id of [7, undefined, null]) await saveFor('https://server/lines/:lineId/notes', { id }, { lineId: 3 })
  expect(fetched.mock.calls.map(([address, init]) => `${init!.method} ${address as string}`)).toEqual([
    'PUT https://server/lines/3/notes/7',
    'POST https://server/lines/3/notes',
    'POST https://server/lines/3/notes',
  ])
})

it('sends dates as numbers, and leaves them so in the record of the caller', async () => {
  fetched.mockResolvedValue(new Response())
  const body = { at: new Date(5), rows: [{ inner: { at: new Date(7) } }], $own: new Date(9) }
  await post('https://server/x', body)
  expect(JSON.parse(fetched.mock.calls[0]![1]!.body as string)).toMatchObject({ at: 5, rows: [{ inner: { at: 7 } }] })
  expect(body).toEqual({ at: 5, rows: [{ inner: { at: 7 } }], $own: new Date(9) })
})

it.each<[string, () => Response, { text: string; title?: string } | undefined]>([
  ['a message with its code', () => refusal(409, { code: 23, message: 'Taken' }), { text: 'Taken', title: 'Code 23' }],
  ["a proxy's page", () => refusal(502, '<html>Bad gateway</html>'), { text: apology }],
  ['a refused form', () => refusal(400, { message: 'Wrong' }), { text: 'Wrong' }],
  ['a refused form without a message', () => refusal(400, { code: 3 }), { text: apology, title: 'Code 3' }],
  ['a missing record', () => refusal(404), { text: apology }],
  ['an ended session, which leads to the login', () => refusal(401, { code: 11 }), undefined],
  [
    'no answer at all',
    () => {
      throw new TypeError('Failed to fetch')
    },
    { text: apology },
  ],
])('tells the user of %s once it is reported, until it is sent again', async (_, answer, told) => {
  fetched.mockImplementation(() => Promise.resolve().then(answer))
  const failure: unknown = await get('https://server/x?page=1').catch((error: unknown) => error)
  expect(failure).toBeInstanceOf(ServerError)
  expect(toasts).toHaveLength(0)
  reported(failure)
  expect(toasts.map(({ text, title }) => ({ text, title }))).toEqual(told ? [{ title: undefined, ...told }] : [])

  await get('https://server/y').catch(ignored)
  expect(toasts).toHaveLength(told ? 1 : 0)
  await get('https://server/x?page=2').catch(ignored)
  expect(toasts).toHaveLength(0)
})

it('tells two requests that fail in the same way once, until both are sent again', async () => {
  fetched.mockImplementation(() => Promise.resolve(refusal(503)))
  await Promise.all(['x', 'y'].map(path => get(`https://server/${path}`).catch(reported)))
  expect(toasts).toHaveLength(1)
  await get('https://server/y').catch(ignored)
  expect(toasts).toHaveLength(1)
  await get('https://server/x').catch(ignored)
  expect(toasts).toHaveLength(0)
})

it('ends a session that the server no longer knows, but never the one that has replaced it', async () => {
  session('old')
  fetched.mockImplementation(() => Promise.resolve(refusal(401, { code: 11 })))
  const late = get('https://server/x')
  session('new')
  await expect(late).rejects.toMatchObject({ status: 401 })
  expect(getUser()?.accessToken).toBe('new')

  await expect(post('https://server/x', undefined, {}, { quiet: true })).rejects.toMatchObject({ status: 401 })
  expect(getUser()).not.toBeNull()

  localStorage.setItem('vorkanta-remember-email', 'a@b.it')
  await expect(get('https://server/x')).rejects.toMatchObject({ status: 401 })
  expect(getUser()).toBeNull()
  expect(localStorage.getItem('vorkanta-remember-email')).toBe('a@b.it')
  expect(reload).toHaveBeenCalledOnce()

  // Signed out in another tab.
  await expect(get('https://server/x')).rejects.toMatchObject({ status: 401 })
  expect(reload).toHaveBeenCalledTimes(2)
})

it.each<[string, ask: () => Promise<unknown>, refused: string[], taken: string[]]>([
  ['a record', () => get('https://server/x'), ['', 'null', '{}', '[]', '7', '<html>'], ['{"id":1}']],
  ['a record, if any', () => getIfAny('https://server/x'), ['<html>'], ['', '{}', '{"id":1}']],
  ['a list', () => getList('https://server/x'), ['', '{"status":"DOWN"}', '{"results":7}'], ['{"results":[]}', '{"results":null}', '{}']],
  [
    'a wrapped list',
    () => getWrapped('https://server/x', { limits: [] }),
    ['', 'null', '{"status":"DOWN"}'],
    ['{"limits":[1]}', '{"limits":null}', '{}'],
  ],
  ['a page', () => getPage('https://server/x'), ['{}', '{"results":[]}'], ['{"results":[],"paginationInfo":{}}', '{"paginationInfo":{}}']],
  ['a file', () => getFile('https://server/x'), [''], ['%PDF']],
  ['a saved record', () => putFor('https://server/x', {}), ['', '{}'], ['{"id":1}']],
  ['an action', () => post('https://server/x'), ['<html>', ' <!doctype html>'], ['', 'null', '{}', '{"id":1}', 'OK', '7']],
  ['an action that may answer with a record', () => putForAny('https://server/x', {}), ['<html>'], ['', '{}', 'OK', '{"id":1}']],
])('takes only what was asked for: %s', async (_, ask, refused, taken) => {
  for (const text of refused) {
    fetched.mockResolvedValueOnce(new Response(text))
    await expect(ask(), text).rejects.toMatchObject({ status: -1 })
  }
  for (const text of taken) {
    fetched.mockResolvedValueOnce(new Response(text))
    await ask()
  }
})

it('asks for nobody but the user whom this tab shows', async () => {
  showNewUser('ann@a.it', sessionOf('first'))
  fetched.mockImplementation(() => Promise.resolve(new Response('{"id":1}')))
  session('renewed in another tab')
  await get('https://server/x')

  const signInElsewhere = (name: string, group: number) => {
    localStorage.clear()
    localStorage.setItem('vorkanta-user-name', name)
    storeUser(sessionOf('other', group))
  }
  for (const [name, group] of [
    ['ben@a.it', 1],
    ['ann@a.it', 2],
  ] as const) {
    signInElsewhere(name, group)
    void get('https://server/x')
  }
  signInElsewhere('ann@a.it', 1)
  await get('https://server/x')
  expect([fetched.mock.calls.length, reload.mock.calls.length]).toEqual([2, 2])

  localStorage.clear()
  showStoredUser()
})

it('reloads after telling that notices could not be sent', async () => {
  const { device, journal } = fakeDevice()
  replaceDevice(device)
  fetched.mockResolvedValue(refusal(400, { code: 141, message: 'Broker down' }))
  await expect(post('https://server/x')).rejects.toBeInstanceOf(ServerError)
  expect(toasts).toHaveLength(0)
  expect(JSON.stringify(journal)).toContain('An error has occurred while sending notifications')
  await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce())
})
