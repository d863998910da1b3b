// @vitest-environment node
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type Platform, startPlatform } from './server.ts'
import { client } from './testing.ts'

const admin = 'laura.benassi@valdorsa.example'
let platform: Platform
let api: ReturnType<typeof client>
beforeAll(async () => {
  platform = await startPlatform()
  api = client(platform)
})
afterAll(() => platform.stop())

const profile = async (token: string) => {
  const { status, body } = await api.ask('GET', 'users/ownProfile', token)
  return status === 200 ? body.email : [status, body.code]
}

it('keeps a token until it expires or is revoked', async () => {
  const first = await api.signIn(admin)
  const { body } = await api.ask('POST', 'q6e-auth-web/v1/refreshToken', first, { deviceInfo: 'Test' })
  const second = body.accessToken as string
  expect(second).not.toBe(first)
  expect([await profile(first), await profile(second)]).toEqual([admin, admin])

  platform.records.sessions.where(session => session.token === first)[0]!.expires = Date.now() - 1
  expect(await profile(first)).toEqual([401, 11])
  await api.ask('POST', 'q6e-auth-web/v1/logout', second, {})
  expect(await profile(second)).toEqual([401, 11])
  expect(await profile('')).toEqual([401, 11])
  expect(await profile('invented')).toEqual([401, 12])
})

it('takes the token of a link before that of the header', async () => {
  const token = await api.signIn(admin)
  const asked = (query: string, header: string) => api.ask('GET', `users/ownProfile?Authorization=${query}`, header)
  expect([(await asked(token, 'invented')).status, (await asked('invented', token)).status]).toEqual([200, 401])
})

it.each([
  ['a wrong password', admin, 'Wrong2026', 'E-mail o password errata.'],
  ['an unknown name', 'nobody@valdorsa.example', 'Demo2026', 'E-mail o password errata.'],
  ['a locked account', 'roberto.quaglia@valdorsa.example', 'Demo2026', /bloccato/],
  ['a deactivated account', 'claudio.bressanin@valdorsa.example', 'Demo2026', /disattivato/],
  ['a disabled group', 'carla.vimercati@albaspina.example', 'Demo2026', /disabilitato/],
])('refuses %s in the language asked for', async (_, username, password, message) => {
  const { status, body } = await api.login(username, password, 'it')
  expect(status).toBe(401)
  expect([11, 12]).not.toContain(body.code)
  expect(body.message).toMatch(message)
})

it('locks an account after five wrong passwords', async () => {
  const username = 'elena.zanforlin@valdorsa.example'
  for (let attempt = 1; attempt <= 5; attempt += 1) await api.login(username, 'Wrong2026')
  expect((await api.login(username)).body.message).toMatch(/locked/)
})
