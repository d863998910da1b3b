import { afterAll } from 'vitest'
import type { PageResult } from '../app/core/records.ts'
import { password } from './demo/organisation.ts'
import type { NoticeRecord } from './records.ts'
import { startPlatform } from './server.ts'

export interface Answer {
  status: number
  body: Record<string, unknown> & Partial<PageResult<Record<string, unknown>>>
}

/** Starts a platform for one test file, which sends it HTTP requests. A path without a service goes to `vorkanta-core`. */
export async function testPlatform() {
  const platform = await startPlatform()
  afterAll(() => platform.stop())

  async function ask(method: string, path: string, token = '', body?: object, headers: Record<string, string> = {}): Promise<Answer> {
    const url = path.includes('/v1/') ? `${platform.address}/${path}` : `${platform.address}/vorkanta-core/v1/${path}`
    const response = await fetch(url, {
      method,
      headers: { ...(token && { Authorization: token }), ...(body && { 'Content-Type': 'application/json' }), ...headers },
      body: body && JSON.stringify(body),
    })
    return { status: response.status, body: (await response.json()) as Answer['body'] }
  }

  const login = (username: string, given = password, language = 'en') =>
    ask('POST', 'q6e-auth-web/v1/login', '', { username, password: given, deviceInfo: 'Test' }, { 'Accept-Language': language })

  /** The token of a new session. */
  const signIn = async (username: string) => (await login(username)).body.accessToken as string

  /** The tokens of several users, by their first names. */
  async function signInAll<Name extends string>(names: readonly Name[]) {
    const emailOf = (name: Name) => platform.records.users.first(({ firstName }) => firstName === name)!.email
    return new Map(await Promise.all(names.map(async name => [name, await signIn(emailOf(name))] as const)))
  }

  /** Returns a function that describes the notices sent since its last call. */
  function followNotices(describe: (notice: NoticeRecord) => string) {
    const { notices } = platform.records
    const known = new Set([...notices].map(({ id }) => id))
    return () => [...notices].filter(({ id }) => !known.has(id) && known.add(id)).map(describe)
  }

  return { platform, ask, login, signIn, signInAll, followNotices }
}
