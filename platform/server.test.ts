// @vitest-environment node
import { execFileSync } from 'node:child_process'
import { connectAsync } from 'mqtt'
import { io } from 'socket.io-client'
import { expect, it, vi } from 'vitest'
import type { EmptyMembers } from './core/interference.ts'
import { testPlatform } from './testing.ts'

const { platform, ask, signIn } = await testPlatform()

it('spoils the next answer of an address, and only that', async () => {
  const settings = () => fetch(`${platform.address}/vorkanta-app/settings.json`)
  // Interferences for the same address queue up, and each request uses up one: the first gets the
  // 503, the second an empty body, the third a dropped connection, the fourth a delay. The fifth
  // finds none left and is answered as usual.
  platform.next('GET', 'settings.json', { status: 503, body: '<h1>Busy</h1>' })
  platform.next('GET', 'settings.json', { empty: true })
  platform.next('GET', 'settings.json', { drop: true })
  platform.next('GET', 'settings.json', { delay: 60 })

  const refused = await settings()
  expect([refused.status, await refused.text()]).toEqual([503, '<h1>Busy</h1>'])
  expect(await (await settings()).text()).toBe('')
  await expect(settings()).rejects.toThrow()
  const started = performance.now()
  expect(await (await settings()).json()).toMatchObject({ serverPath: platform.address })
  // The limit lies below the delay of 60 milliseconds, so that a timer that fires slightly early
  // doesn't fail the test.
  expect(performance.now() - started).toBeGreaterThan(50)
  expect((await settings()).status).toBe(200)
  // The spoilt requests are recorded too, even the one whose connection was dropped.
  expect(platform.requests.filter(request => request.path.endsWith('settings.json'))).toHaveLength(5)
})

it.each([
  ['an unknown address', 'GET', 'nothing', undefined, 404],
  ['a broken body', 'POST', 'login', '{"username":', 400],
])('refuses %s in the language asked for', async (_, method, path, body, status) => {
  const texts = await Promise.all(
    ['en', 'it'].map(async language => {
      const headers = { 'Accept-Language': language, 'Content-Type': 'application/json' }
      const answer = await fetch(`${platform.address}/q6e-auth-web/v1/${path}`, { method, body, headers })
      expect(answer.status).toBe(status)
      return ((await answer.json()) as { message: string }).message
    }),
  )
  // The word "server" occurs in the messages of both languages, so one pattern fits both. Only the
  // next check shows that they were translated.
  expect(texts).toEqual([expect.stringMatching(/server/), expect.stringMatching(/server/)])
  expect(texts[0]).not.toBe(texts[1])
})

it('delivers a notice to its user alone, and counts it', async () => {
  // Follows the path of the program: the token gives access to the topic and to an account for the
  // feed, which runs over a WebSocket at the platform's own address.
  const listen = async (username: string) => {
    const token = await signIn(username)
    const { body } = await ask('GET', 'topics', token)
    const [topic] = body.topics as { url: string }[]
    const account = { username: String(body.username), password: String(body.password) }
    const feed = await connectAsync(`${platform.address.replace('http', 'ws')}/mqtt`, account)
    await feed.subscribeAsync(topic!.url)
    return { token, feed, topic: topic!.url }
  }
  const marco = await listen('marco.pellizzari@valdorsa.example')
  const elena = await listen('elena.zanforlin@valdorsa.example')
  await expect(elena.feed.subscribeAsync(marco.topic)).rejects.toThrow()

  const received: string[] = []
  elena.feed.on('message', topic => received.push(topic))
  // The listeners have to be in place before the notice is published, or it could arrive unheard
  // and the test would wait in vain.
  const arrival = new Promise<string>(resolve => marco.feed.once('message', (_, message) => resolve(message.toString())))
  const { vrkId } = (await ask('GET', 'users/ownProfile', marco.token)).body
  platform.publish(String(vrkId), { code: 'VORKANTA.PRODUCTION.INSTANCE_START', info: { lineId: 7 } })

  // The notice is a JSON text inside the JSON message, so it has to be parsed twice.
  const { data } = JSON.parse(await arrival) as { data: { notification_db: string } }
  expect(JSON.parse(data.notification_db)).toMatchObject({
    type: { code: 'VORKANTA.PRODUCTION.INSTANCE_START' },
    info: { lineId: 7 },
    read: false,
  })
  expect(received).toEqual([])

  const unread = async () => (await ask('GET', 'notifications/unreadNumber', marco.token)).body.unreadNotificationsNumber
  expect(await unread()).toBe(1)
  // Asking for the list marks its notices as read, which takes the number from 1 to 0.
  await ask('GET', 'notifications?pag=1&lim=10', marco.token)
  expect(await unread()).toBe(0)
  await Promise.all([marco.feed.endAsync(), elena.feed.endAsync()])
})

it('issues passwords that nobody can reckon', async () => {
  // The import stands inside the function so that it runs again after `resetModules`. The module
  // is then evaluated anew and draws a new random key, whereas an import at the top would keep the
  // old one.
  const issued = async () => (await import('./core/secrets.ts')).secretOf('notices 900212')
  const first = await issued()
  expect(await issued()).toBe(first)
  // Simulates a restart.
  vi.resetModules()
  expect(await issued()).not.toBe(first)
})

it('keeps one presence per user, which a second device may take over', async () => {
  const [marco, elena] = ['Marco', 'Elena'].map(name => [...platform.records.users].find(user => user.firstName === name)!.vrkId)
  // The first user signs in twice, once for each device.
  const tokens = await Promise.all(
    ['marco.pellizzari', 'marco.pellizzari', 'elena.zanforlin'].map(name => signIn(`${name}@valdorsa.example`)),
  )
  const sockets = tokens.map(token => io(platform.address, { transports: ['websocket'], auth: { token } }))
  const [phone, desk, other] = sockets as [(typeof sockets)[0], (typeof sockets)[0], (typeof sockets)[0]]
  const answer = (socket: typeof phone, event: string) =>
    new Promise<unknown[]>(resolve => socket.once(event, (...values) => resolve(values)))

  phone.emit('login', marco, {})
  await answer(phone, 'login_successful')
  desk.emit('login', marco, {})
  await answer(desk, 'login_error')
  // Starts listening before the desk takes over, because the two events go to different sockets
  // and may arrive in either order.
  const forced = answer(phone, 'forceDisconnection')
  desk.emit('login', marco, { closeOld: true })
  await Promise.all([forced, answer(desk, 'login_successful')])
  // The phone has already lost its presence to the desk, so its goodbye mustn't end that of the
  // desk. The message that still reaches the desk below proves it.
  phone.emit('softDisconnect')

  // A user can't log in to the signalling server as another one.
  other.emit('login', marco, { closeOld: true })
  await answer(other, 'login_error')
  other.emit('login', elena, {})
  await answer(other, 'login_successful')
  other.emit('sendMessage', marco, { type: 'call', videoChatId: 5 })
  expect(await answer(desk, 'messageReceived')).toEqual([elena, { type: 'call', videoChatId: 5 }])
  desk.emit('softDisconnect')
  other.emit('sendMessage', marco, { type: 'call', videoChatId: 6 })
  await answer(other, 'userNotAvailable')
  other.emit('sendMessage', marco, { type: 'answer', videoChatId: 6 })
  await answer(other, 'userNotAvailable')
  sockets.forEach(socket => socket.disconnect())
})

it('leaves out what may be missing, but neither rows nor what the session stands on', async () => {
  const token = await signIn('laura.benassi@valdorsa.example')
  // The setting holds for the whole platform, so it is set back to `whole` as soon as both answers
  // are in. The roles are checked in each mode, because the session needs them.
  const read = async (how: EmptyMembers) => {
    platform.sendEmptyMembers(how)
    const [items, profile] = await Promise.all(['items?lim=2&pag=1', 'users/ownProfile'].map(path => ask('GET', path, token)))
    platform.sendEmptyMembers('whole')
    expect(profile!.body.vrkRoles).toHaveLength(1)
    return items!.body.results as Record<string, unknown>[]
  }
  const [first, second] = await read('whole')
  // With `odd`, the first row stays whole and the second keeps only its id, but neither row
  // disappears.
  expect(await read('odd')).toEqual([first, { id: second!.id }])
  const [least] = await read('required')
  expect(least).toMatchObject({ id: first!.id, name: first!.name })
  expect(['parent', 'qrCodeId', 'tags'].map(name => [name in first!, name in least!])).toEqual(Array(3).fill([true, false]))
})

it('loads in plain Node.js, which knows nothing of the paths of the program', () => {
  // The child process has no test runner to resolve paths for it. If the import fails, it exits
  // with an error and `execFileSync` throws. The path is relative to the working directory, so the
  // tests have to run from the folder above `platform`.
  execFileSync(process.execPath, ['--input-type=module', '--eval', `await import('./platform/server.ts')`])
})
