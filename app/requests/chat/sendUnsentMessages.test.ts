/*
 * Checks that a message left unsent by one run of the app is sent by the next one, if the same
 * user is signed in. `startApp` loads fresh modules, so the two runs share only the browser's
 * storage and the mocks.
 */
import type { ChatId } from '@/calls/records'
import type { RequestKind } from '../kinds'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'

/**
 * Hoisted because `vi.mock` is moved above the imports. Tests change `user.vrkId` in place to
 * switch the user.
 */
const { user, sendMessage } = vi.hoisted(() => ({
  user: { vrkId: 'ada' },
  sendMessage: vi.fn<(...message: unknown[]) => Promise<unknown>>(),
}))
vi.mock('@/core/session/vrkAuthenticationService', () => ({ getUser: () => user, ready: Promise.resolve() }))

const kind = {
  module: 'maintenance',
  chat: {
    sendMessage,
    // An empty chat: the search for the uncertain message finds nothing, so it is sent again.
    getMessages: () => Promise.resolve({ results: [], paginationInfo: { numResults: 0, lastResult: 0 } }),
  },
} as unknown as RequestKind

/** Simulates a restart of the app. */
async function startApp() {
  vi.resetModules()
  const [{ replaceDevice }, { fakeDevice }] = await Promise.all([import('@/device/device'), import('@/device/fakeDevice')])
  replaceDevice(fakeDevice().device)
  const { addModule } = await import('@/core/pages/SideMenuService')
  // The route must equal `kind.module`, as both serve to build the storage name.
  addModule({
    pages: [],
    menu: { code: 'MNT', entries: [] },
    route: 'maintenance',
    offers: { requests: () => Promise.resolve({ default: kind }) },
  })
  const [{ outboxOf }, { sendUnsentMessages }, { ServerError }] = await Promise.all([
    import('./outbox'),
    import('./sendUnsentMessages'),
    import('@/core/server/server'),
  ])
  // The error must come from this run's modules, or `instanceof ServerError` in the outbox would
  // fail.
  return { lost: new ServerError(-1), outbox: outboxOf.bind(null, kind, 7 as unknown as ChatId), sendUnsentMessages }
}

beforeEach(() => vi.useFakeTimers())
afterEach(() => {
  localStorage.clear()
  vi.useRealTimers()
})

// The id is the text '7' because it is cut out of the storage name. For berti, the stored entry is
// ignored as its user is ada.
it.each([
  { next: 'ada', sent: [['7', 'Spindle is hot', 'USER.MNT.MNT_OPERATOR']] },
  { next: 'berti', sent: [] },
])('sends unsent messages after a restart, but only for their author: $next', async ({ next, sent }) => {
  user.vrkId = 'ada'
  const { outbox, lost } = await startApp()
  sendMessage.mockRejectedValue(lost)
  await outbox().send({ content: 'Spindle is hot', roleCode: 'USER.MNT.MNT_OPERATOR', after: 0 })
  // The phone closes the app.
  vi.clearAllTimers()
  sessionStorage.clear()
  sendMessage.mockReset().mockResolvedValue({ id: 1, timestamp: 1 })

  user.vrkId = next
  const { sendUnsentMessages } = await startApp()
  await sendUnsentMessages()
  // `sendUnsentMessages` doesn't wait for the deliveries, so they are given time here.
  await vi.advanceTimersByTimeAsync(0)
  expect(sendMessage.mock.calls.map(message => message.slice(0, 3))).toEqual(sent)
})
