/*
 * Tests presence and calls by letting several programs, each with its own user, talk to one
 * another through one platform that is started once and shared by all tests. PhoneRtcService keeps
 * its state in module variables, so openProgram loads the modules afresh and returns their exports
 * together with helpers that call and wait. Browser version, ringtone, camera and peer connection
 * are mocked; signalling and the log of calls are not. The tests wait for a status or phase and
 * then look at toasts and at the platform's records. Cleanup after a test ends its calls and logs
 * its programs out, because the platform lives on.
 */
import type { AddressInfo } from 'node:net'
import type { CallModule } from './records'
import type { SessionSettings } from './session/videoChatRtc'
import { Server } from 'socket.io'
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { type Platform, startPlatform } from '../../platform/server'
import { openSession } from '../../platform/core/sessions'

/**
 * Hoisted because Vitest moves the mocks below above the imports. The mocked getter reads the
 * property at the time of the call, so a test can change the browser before it opens a program.
 */
const facts = vi.hoisted(() => ({ browser: 'Chrome 120' }))
vi.mock('@/device/browserFacts', () => ({ getBrowserVersion: () => facts.browser }))
vi.mock('./RingtoneService', () => ({ startRingtone: () => undefined, stopRingtone: () => undefined }))

let platform: Platform
beforeAll(async () => {
  platform = await startPlatform()
})
afterAll(() => platform.stop())
beforeEach(() => {
  facts.browser = 'Chrome 120'
})

const endings: (() => void)[] = []
// Taking the endings out of the array while running them keeps them from running again after the
// next test.
afterEach(() => endings.splice(0).forEach(end => end()))

const userNamed = (name: string) => platform.records.users.first(user => user.firstName === name)!

/** Loads the modules again for a user, like another browser window, with a mocked camera and peer connection. */
async function openProgram(name = 'Marco', signalingPath = platform.address) {
  // Without this, a second import would return the same module, and two programs would share one
  // status, socket and current call. The imports further down have to come after it and after the
  // mocks, which apply to later imports.
  vi.resetModules()
  const user = userNamed(name)
  const { token: accessToken } = openSession(platform.records, user, 'Test')
  vi.doMock('@/core/session/vrkAuthenticationService', () => ({ ready: Promise.resolve(user), getUser: () => user }))
  vi.doMock('@/core/session/storedSession', () => ({ getUser: () => ({ accessToken }) }))
  vi.doMock('./session/videoChatRtc', () => ({
    openSession({ onEvent, sendMessage }: SessionSettings) {
      // The event comes after this function has returned, as with a real camera. No connected
      // event ever follows, so calls in these tests get as far as connecting.
      setTimeout(() => onEvent({ type: 'captured' }))
      return { close: () => sendMessage({ type: 'bye' }), receiveMessage: () => undefined }
    },
  }))
  const { appConfig } = await import('@/core/settings')
  // Changes the settings object of the freshly loaded modules, and has to do so before
  // startPresence opens the socket. Only the signalling address can differ, for a test that brings
  // its own signalling server.
  Object.assign(appConfig, { signalingPath, serverPath: platform.address })
  const { toasts } = await import('@/core/toasts/toasts')
  const phone = await import('./PhoneRtcService')
  await phone.startPresence()
  endings.push(() => {
    // Leaving comes before the logout, so that the signal about the end still goes out; after it,
    // the signal would wait in the queue for a reconnection.
    phone.getVideoCallObj()?.dispatch({ type: 'leave' })
    phone.logout()
  })
  return {
    ...phone,
    toasts,
    becomes: (status: string) => vi.waitFor(() => expect(phone.getConnectionStatus()).toBe(status), 10_000),
    // The timeout exceeds the second that waitFor allows by default, since a called user stays in
    // accepted for 1500 ms before connecting.
    reaches: (phase: string | undefined) => vi.waitFor(() => expect(phone.getVideoCallObj()?.call.phase).toBe(phase), 10_000),
    call: (callee: string, moduleCode: CallModule = 'maintenance') => {
      // Both comparisons must agree: maintenance finds the first maintenance chat, any other
      // module code the first chat of another module.
      const chat = platform.records.chats.first(({ module }) => (module === 'MAINTENANCE') === (moduleCode === 'maintenance'))!
      phone.startVideoCall({ userId: userNamed(callee).vrkId as never, moduleCode, request: { chat: { id: chat.id as never } } })
    },
  }
}
type Program = Awaited<ReturnType<typeof openProgram>>

async function openPrograms<Names extends string[]>(...names: Names) {
  const opened: Program[] = []
  // One after the other, because openProgram resets the module registry and replaces mocks that
  // all programs share; in parallel, one could load the user of another.
  for (const name of names) opened.push(await openProgram(name))
  await Promise.all(opened.map(program => program.becomes('CONNECTED')))
  return opened as { [Index in keyof Names]: Program }
}

/**
 * The records pile up over the tests, so the tests compare only the last entries.
 */
const statuses = () => platform.records.messages.where(message => message.videoChat !== null).map(message => message.videoChat!.status)

it('connects a user from one device at a time', async () => {
  const office = await openProgram()
  await office.becomes('CONNECTED')

  const workshop = await openProgram()
  await workshop.becomes('ERROR')
  expect(office.getConnectionStatus()).toBe('CONNECTED')

  await workshop.login(true)
  await workshop.becomes('CONNECTED')
  await office.becomes('ERROR')

  workshop.logout()
  expect(workshop.getConnectionStatus()).toBe('NOT_CONNECTED')
  // The logout and this login travel over different sockets, so the server may see the login first
  // and refuse it. Each failed attempt sends another login; once connected, login returns at once.
  await vi.waitFor(async () => {
    await office.login()
    expect(office.getConnectionStatus()).toBe('CONNECTED')
  })
})

/** Lets a test advance the timers that run every minute. */
function useFakeIntervals() {
  // Timeouts stay real, since the tests pause with them while they step over the minute between
  // two retries.
  vi.useFakeTimers({ toFake: ['setInterval'] })
  endings.push(() => vi.useRealTimers())
}

it('connects once the other device has disconnected', async () => {
  useFakeIntervals()
  const [office] = await openPrograms('Marco')
  const workshop = await openProgram()
  await workshop.becomes('ERROR')
  vi.advanceTimersByTime(60_000)
  // Leaves time for the answer to the repeated login, which has to be another refusal while the
  // office is still connected.
  await new Promise(resolve => setTimeout(resolve, 100))
  expect([office.getConnectionStatus(), workshop.getConnectionStatus()]).toEqual(['CONNECTED', 'ERROR'])

  office.logout()
  await new Promise(resolve => setTimeout(resolve, 100))
  vi.advanceTimersByTime(60_000)
  await workshop.becomes('CONNECTED')
})

it('connects again after the server has ended the connection', async () => {
  useFakeIntervals()
  const server = new Server(0, { cors: { origin: '*' } })
  endings.push(() => void server.close())
  // A minimal server that accepts every login and, unlike the shared platform, can drop its
  // sockets without disturbing other tests. Port 0 lets the system choose a free one.
  server.on('connection', socket => socket.on('login', () => socket.emit('login_successful')))
  const phone = await openProgram('Marco', `http://localhost:${(server.httpServer.address() as AddressInfo).port}`)
  await phone.becomes('CONNECTED')
  server.disconnectSockets()
  await phone.becomes('NOT_CONNECTED')
  // Socket.IO leaves the socket inactive after a disconnection by the server, so the minute's
  // retry connects it, and the connect event logs in again.
  vi.advanceTimersByTime(60_000)
  await phone.becomes('CONNECTED')
})

it('ignores the answer to a login after a logout', async () => {
  const phone = await openProgram()
  await phone.becomes('CONNECTED')
  phone.logout()
  // Resolves when the login is sent, not when it is answered, so the logout below comes before the
  // answer.
  await phone.login()
  phone.logout()
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(phone.getConnectionStatus()).toBe('NOT_CONNECTED')
})

// These are the lowest supported versions, so they test the inclusive end of the comparison.
it.each([['Firefox 49'], ['Opera 41'], ['Chrome 49']])('connects in %s', async browser => {
  facts.browser = browser
  const program = await openProgram()
  await program.becomes('CONNECTED')
})

// Firefox and Chrome are one version too old. Edge and Safari have no entry and are compared with
// Infinity, so even 605 is too low.
it.each([['Firefox 48'], ['Chrome 48'], ['Edge 18'], ['Safari 605']])('only warns in %s', async browser => {
  facts.browser = browser
  const { toasts, getConnectionStatus, call } = await openProgram()
  expect(toasts).toMatchObject([{ kind: 'warning' }])
  expect(getConnectionStatus()).toBe('NOT_CONNECTED')
  call('Elena')
  // One warning comes from the start and one from the attempt to call without a connection.
  expect(toasts).toHaveLength(2)
})

it('rings, is answered, and is busy for a third user', async () => {
  const [marco, elena, luca] = await openPrograms('Marco', 'Elena', 'Luca')
  marco.call('Elena')
  await elena.reaches('ringing')
  luca.call('Elena', 'production-order')
  await luca.reaches('ended')
  expect(luca.toasts).toMatchObject([{ kind: 'warning' }])

  elena.getVideoCallObj()!.dispatch({ type: 'answer' })
  await Promise.all([marco.reaches('connecting'), elena.reaches('connecting')])
  marco.getVideoCallObj()!.dispatch({ type: 'hangUp' })
  await elena.reaches('ended')
  // Marco's call was logged first and had been answered, so it is concluded; Luca's was turned
  // away as busy, which counts as missed.
  await vi.waitFor(() => expect(statuses().slice(-2)).toEqual(['CONCLUDED', 'MISSED']))

  // A new call replaces the message about the end of the last one.
  luca.call('Elena')
  await elena.reaches('ringing')
  // Longer than the 2000 ms for which an ended call stays. Elena's first call is gone by then and
  // must not take the new one with it.
  await new Promise(resolve => setTimeout(resolve, 2100))
  await elena.reaches('ringing')
  expect(marco.getVideoCallObj()).toBeUndefined()
})

it('is busy for both users when they call each other', async () => {
  const [marco, elena] = await openPrograms('Marco', 'Elena')
  marco.call('Elena')
  elena.call('Marco')
  // Both calls exist before either signal arrives, so each program answers the other's call with
  // busy.
  await Promise.all([marco.reaches('ended'), elena.reaches('ended')])
  await vi.waitFor(() => expect(statuses().slice(-2)).toEqual(['MISSED', 'MISSED']))
})

it("doesn't ring when the server can't log the call", async () => {
  const [marco, elena] = await openPrograms('Marco', 'Elena')
  // Without a record there is no id to call with: Marco's call goes from starting straight to
  // ended and sends no signal.
  platform.next('POST', 'videoChats', { status: 503, body: { message: 'Busy' } })
  marco.call('Elena')
  await marco.reaches('ended')
  expect(marco.toasts).toMatchObject([{ kind: 'error', text: 'Busy' }])
  expect(elena.getVideoCallObj()).toBeUndefined()
})

it('ends a call when the user connects from another device', async () => {
  const [marco, elena] = await openPrograms('Marco', 'Elena')
  marco.call('Elena')
  await elena.reaches('ringing')
  const other = await openProgram('Elena')
  await other.becomes('ERROR')
  // Elena's first window reports the call as unavailable and tells Marco's program to stop, which
  // reports the same.
  await other.login(true)
  await Promise.all([marco.reaches('ended'), elena.reaches('ended')])
  await vi.waitFor(() => expect(statuses().at(-1)).toBe('MISSED'))
})

it('sends the end of a call after reconnecting', async () => {
  const [marco, elena] = await openPrograms('Marco', 'Elena')
  marco.call('Elena')
  await elena.reaches('ringing')
  marco.logout()
  // A logout doesn't end the call. The hang-up is logged as dropped right away, but its signal is
  // queued, so Elena goes on ringing until Marco has logged in again.
  marco.getVideoCallObj()!.dispatch({ type: 'hangUp' })
  await marco.reaches('ended')
  await elena.reaches('ringing')
  await marco.login()
  await elena.reaches('ended')
  await vi.waitFor(() => expect(statuses().at(-1)).toBe('DROPPED'))
})
