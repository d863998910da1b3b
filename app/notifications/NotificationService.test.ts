import type { Notification } from './records'
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { toasts } from '@/core/toasts/toasts'
import { handleNotices } from './handlers'
import {
  getUnreadNotificationNumber,
  newNotificationEvent,
  notificationMessage,
  onNotification,
  readAll,
  refreshNotificationNumber,
} from './NotificationService'

/** Message component, as provided by modules. */
const text = ({ notice }: { notice: Notification }) => `${String(notice.info.line)} stands still`
const showAlert = vi.fn<() => boolean>()
handleNotices('production', { showAlert, action: vi.fn(), icon: () => 'fa-cubes', message: text })

const play = vi.fn(() => Promise.resolve())
vi.stubGlobal(
  'Audio',
  class {
    play = play
  },
)

const notice = (code: string) => ({ id: 7, type: { code }, info: { line: 'Line 2' }, roles: [], read: false, lastUpdateTimestamp: 0 })

beforeEach(() => {
  vi.clearAllMocks()
  toasts.length = 0
})

it.each([
  ['alerts', 'VORKANTA.PRODUCTION.LINE_CHANGE', true, 1],
  ['alerts (module in any case)', 'VORKANTA.Production.LINE_CHANGE', true, 1],
  ['only plays a sound (record is already shown)', 'VORKANTA.PRODUCTION.LINE_CHANGE', false, 0],
  ['only plays a sound (unknown module)', 'VORKANTA.WAREHOUSE.MOVEMENT', true, 0],
  ['only plays a sound (no module)', 'VORKANTA', true, 0],
])('%s: %s', (_, code, answer, alerts) => {
  showAlert.mockReturnValue(answer)
  const heard = vi.fn()
  effectScope().run(() => onNotification(heard, () => {}))
  const before = getUnreadNotificationNumber()

  const payload = { notification_db: JSON.stringify(notice(code)), lastMessage: '{}' }
  newNotificationEvent(payload)

  expect(getUnreadNotificationNumber() - before).toBe(alerts)
  expect(toasts).toHaveLength(alerts)
  expect(play).toHaveBeenCalledOnce()
  expect(heard.mock.calls).toEqual([[notice(code), payload]])
})

it.each([['{'], ['null'], ['{"id": 7}'], ['{"id": 7, "type": {"code": "VORKANTA.PRODUCTION.LINE_CHANGE"}}'], [undefined]])(
  'drops a broken notice: %s',
  content => {
    const heard = vi.fn()
    effectScope().run(() => onNotification(heard, () => {}))
    newNotificationEvent({ notification_db: content })
    expect([showAlert, play, heard].flatMap(({ mock }) => mock.calls)).toEqual([])
  },
)

it("doesn't call listeners of unmounted components", () => {
  const heard = vi.fn()
  const component = effectScope()
  component.run(() => onNotification(heard, () => {}))
  component.stop()
  newNotificationEvent({ notification_db: notice('VORKANTA.PRODUCTION.LINE_CHANGE') })
  expect(heard).not.toHaveBeenCalled()
})

it("uses the message component of the notice's module", () => {
  expect(notificationMessage(notice('VORKANTA.PRODUCTION.LINE_CHANGE') as never)).toBe(text)
  expect(notificationMessage(notice('VORKANTA.WAREHOUSE.MOVEMENT') as never)).toBeUndefined()
})

it('shows a single message for several notices', () => {
  showAlert.mockReturnValue(true)
  const before = getUnreadNotificationNumber()
  for (let count = 0; count < 200; count++) newNotificationEvent({ notification_db: notice('VORKANTA.PRODUCTION.LINE_CHANGE') })
  expect([getUnreadNotificationNumber() - before, toasts.length]).toEqual([200, 1])
})

it('counts again if a notice comes while the number is on its way', async () => {
  showAlert.mockReturnValue(true)
  const numbers = [4, 5]
  vi.stubGlobal('fetch', (address: string) =>
    Promise.resolve(Response.json(address.endsWith('readAll') ? {} : { unreadNotificationsNumber: numbers.shift() })),
  )
  const refreshed = refreshNotificationNumber()
  newNotificationEvent({ notification_db: notice('VORKANTA.PRODUCTION.LINE_CHANGE') })
  expect(await refreshed).toBe(5)
  expect([getUnreadNotificationNumber(), numbers]).toEqual([5, []])

  numbers.push(1)
  const isRead = readAll()
  newNotificationEvent({ notification_db: notice('VORKANTA.PRODUCTION.LINE_CHANGE') })
  await isRead
  await vi.waitFor(() => expect(getUnreadNotificationNumber()).toBe(1))
  for (const answer of [{}, { time: 5 }]) {
    vi.stubGlobal('fetch', () => Promise.resolve(Response.json(answer)))
    expect(await refreshNotificationNumber()).toBe(0)
  }
})
