import type { LoginSession } from '../records'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from '../server/server'
import { appConfig } from '../settings'
import { isDalvorneSession, login, logout, setDalvorneSession, startSession } from './authenticationService'
import { getUser, storeUser } from './storedSession'

const { post } = vi.hoisted(() => ({ post: vi.fn<(path: string) => Promise<unknown>>() }))
vi.mock('../server/server', async original => ({ ...(await original<object>()), post, postFor: post }))

const session = (accessToken: string, lifetime = 1000, group = 12): LoginSession => ({
  accessToken,
  tokenExpirationTimestamp: Date.now() + lifetime,
  roles: [],
  group: { id: group as never },
})
const settled = () => vi.advanceTimersByTimeAsync(0)

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  sessionStorage.clear()
  post.mockReset()
})
afterEach(() => vi.useRealTimers())

it('drops a session that has run out, but remembers the user name', async () => {
  storeUser(session('old', -1))
  localStorage.setItem('vorkanta-remember-email', 'a@b.it')
  sessionStorage.setItem('vorkanta-users-filter', '{}')
  startSession()
  await settled()
  expect(getUser()).toBeNull()
  expect(post).not.toHaveBeenCalled()
  expect([localStorage.length, localStorage.getItem('vorkanta-remember-email'), sessionStorage.length]).toEqual([1, 'a@b.it', 0])
})

it('renews a session at every start, and again every 72 hours', async () => {
  storeUser(session('first'))
  post.mockResolvedValueOnce(session('second')).mockResolvedValueOnce(session('third'))
  startSession()
  await settled()
  expect(getUser()?.accessToken).toBe('second')

  await vi.advanceTimersByTimeAsync(appConfig.refreshTokenTimer - 1)
  expect(getUser()?.accessToken).toBe('second')
  await vi.advanceTimersByTimeAsync(1)
  expect(getUser()?.accessToken).toBe('third')
})

it("keeps the session when it can't be renewed", async () => {
  storeUser(session('first'))
  post.mockRejectedValue(new ServerError(500))
  startSession()
  await vi.advanceTimersByTimeAsync(appConfig.refreshTokenTimer * 2)
  expect(getUser()?.accessToken).toBe('first')
  expect(post).toHaveBeenCalledOnce()
})

it("renews in every tab, also after a sleep, an outage, or another tab's renewal", async () => {
  const stored = () => getUser()?.accessToken
  storeUser(session('first'))
  startSession()
  post.mockImplementationOnce(() => {
    storeUser(session("another tab's", 2000))
    return Promise.resolve(session('second'))
  })
  await settled()
  expect(stored()).toBe("another tab's")

  vi.setSystemTime(Date.now() + appConfig.refreshTokenTimer * 2)
  post.mockRejectedValueOnce(new ServerError(-1)).mockResolvedValueOnce(session('third'))
  await vi.advanceTimersByTimeAsync(60_000)
  expect(post).toHaveBeenCalledTimes(2)
  await vi.advanceTimersByTimeAsync(600_000)
  expect(stored()).toBe('third')

  // Refused, because another tab has refreshed the token meanwhile.
  post.mockImplementationOnce(() => {
    storeUser(session("another tab's", 2000))
    return Promise.reject(new ServerError(401, { code: 11 }))
  })
  await vi.advanceTimersByTimeAsync(appConfig.refreshTokenTimer)
  post.mockResolvedValueOnce(session('fourth'))
  await vi.advanceTimersByTimeAsync(appConfig.refreshTokenTimer)
  expect(stored()).toBe('fourth')
})

it('stays signed out when a renewed session comes too late', async () => {
  storeUser(session('first'))
  const answer = Promise.withResolvers<LoginSession>()
  post.mockReturnValueOnce(answer.promise).mockResolvedValueOnce(undefined)
  startSession()
  await settled()
  await logout()
  answer.resolve(session('second'))
  await settled()
  expect(getUser()).toBeNull()
})

it.each([
  { group: 77, isDemo: true, branded: true },
  { group: 77, isDemo: false, branded: false },
  { group: 12, isDemo: true, branded: false },
])('decides the edition at login: %o', async ({ group, isDemo, branded }) => {
  appConfig.isDemo = isDemo
  setDalvorneSession(true)
  post.mockResolvedValue(session('first', 1000, group))
  await login({ username: 'a@b.it', password: 'x' })
  expect(isDalvorneSession()).toBe(branded)

  await logout()
  expect(isDalvorneSession()).toBe(branded || null)
})

it("stays signed in when the server can't be told", async () => {
  storeUser(session('first'))
  post.mockRejectedValue(new ServerError(-1))
  await expect(logout()).rejects.toBeInstanceOf(ServerError)
  expect(getUser()).not.toBeNull()
})
