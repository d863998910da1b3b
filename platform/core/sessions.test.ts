// @vitest-environment node
import { expect, it } from 'vitest'
import { testPlatform } from '../testing.ts'

const admin = 'laura.benassi@valdorsa.example'
/**
 * The tests share this one platform, so sessions and failed logins carry over from one to the
 * next. The locking test therefore uses an account that no other test here signs in with.
 */
const { platform, ask, login, signIn } = await testPlatform()

/**
 * Gives the email on success, otherwise the status and refusal code, so that a single comparison
 * shows whether a token works and, if not, why.
 */
const profile = async (token: string) => {
  const { status, body } = await ask('GET', 'users/ownProfile', token)
  return status === 200 ? body.email : [status, body.code]
}

it('keeps a token until it expires or is revoked', async () => {
  // The first three tokens form a chain, each refreshed from the one before, while otherDevice
  // comes from a sign-in of its own.
  const first = await signIn(admin)
  const { body } = await ask('POST', 'q6e-auth-web/v1/refreshToken', first, { deviceInfo: 'Test' })
  const second = body.accessToken as string
  expect(second).not.toBe(first)
  const third = String((await ask('POST', 'q6e-auth-web/v1/refreshToken', second, { deviceInfo: 'Test' })).body.accessToken)
  const otherDevice = await signIn(admin)
  expect([await profile(first), await profile(second), await profile(third)]).toEqual([admin, admin, admin])

  // Moves the expiry in the stored record instead of waiting seven days; the later tokens have
  // records of their own and stay valid.
  platform.records.sessions.where(session => session.token === first)[0]!.expires = Date.now() - 1
  expect(await profile(first)).toEqual([401, 11])
  await ask('POST', 'q6e-auth-web/v1/logout', second, {})
  // A logout also revokes the tokens that were refreshed since the same sign-in.
  expect([await profile(second), await profile(third), await profile(otherDevice)]).toEqual([[401, 11], [401, 11], admin])
  // Only a token with some text in it can be unknown (12); an empty one is answered like an
  // expired session (11).
  expect(await profile('')).toEqual([401, 11])
  expect(await profile('invented')).toEqual([401, 12])
})

it.each([
  [admin, ['SYSTEM_ADMINISTRATOR'], ['SYSTEM_ADMINISTRATOR']],
  ['marco.pellizzari@valdorsa.example', ['USER'], ['USER.PRD.PRD_OPERATOR', 'USER.DCTX.DCTX_CONSUMER']],
  ['teresa.zambonin@valdorsa.example', ['USER'], []],
])('gives %s one platform role and names his roles', async (username, platformRoles, roles) => {
  const codes = (list: unknown) => (list as { code: string }[]).map(({ code }) => code)
  const { body: session } = await login(username)
  const { body: user } = await ask('GET', 'users/ownProfile', String(session.accessToken))
  // The login and the profile must agree on the one platform role, while vrkRoles may hold several
  // roles or none.
  expect([session.roles, user.roles, user.vrkRoles].map(codes)).toEqual([platformRoles, platformRoles, roles])
})

it('takes the token of a link before that of the header', async () => {
  const token = await signIn(admin)
  const asked = (query: string, header: string) => ask('GET', `users/ownProfile?Authorization=${query}`, header)
  // A bad token in the link isn't rescued by a good header, hence 401 for the second request.
  expect([(await asked(token, 'invented')).status, (await asked('invented', token)).status]).toEqual([200, 401])
})

it.each([
  ['a wrong password', admin, 'Wrong2026', 'E-mail o password errata.'],
  ['an unknown name', 'nobody@valdorsa.example', 'Demo2026', 'E-mail o password errata.'],
  ['a locked account', 'roberto.quaglia@valdorsa.example', 'Demo2026', /bloccato/],
  ['a deactivated account', 'claudio.bressanin@valdorsa.example', 'Demo2026', /disabilitato/],
  ['a disabled group', 'carla.vimercati@albaspina.example', 'Demo2026', /disabilitato/],
])('refuses %s in the language asked for', async (_, username, password, message) => {
  const { status, body } = await login(username, password, 'it')
  expect(status).toBe(401)
  // Codes 11 and 12 are the ones callerOf uses for a session that no longer works, so a refused
  // login must carry a different one.
  expect([11, 12]).not.toContain(body.code)
  expect(body.message).toMatch(message)
})

it('locks an account after five wrong passwords', async () => {
  const username = 'elena.zanforlin@valdorsa.example'
  for (let attempt = 1; attempt <= 5; attempt += 1) await login(username, 'Wrong2026')
  // This sixth login leaves out the password, as the successful logins above do, so the refusal
  // comes from the lock.
  expect((await login(username)).body.message).toMatch(/locked/)
})
