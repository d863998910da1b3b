import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { replaceDevice } from '@/device/device'
import { fakeDevice } from '@/device/fakeDevice'
import { registration } from './DeviceService'
import { start } from './FirebaseService'
import { newNotificationEvent, notificationAction } from './NotificationService'

const phone = vi.hoisted(() => {
  const listeners = new Map<string, (event: unknown) => void>()
  return {
    tell: (event: string, value: unknown) => listeners.get(event)!(value),
    PushNotifications: {
      addListener: (event: string, listener: (event: unknown) => void) => Promise.resolve(listeners.set(event, listener)),
      requestPermissions: () => Promise.resolve(),
      register: vi.fn(() => Promise.resolve()),
    },
  }
})
vi.mock('@capacitor/push-notifications', () => phone)
vi.mock('./DeviceService', () => ({ registration: vi.fn(() => Promise.resolve()) }))
vi.mock('./NotificationService')

beforeEach(async () => {
  vi.useFakeTimers()
  replaceDevice(fakeDevice().device)
  await start()
})
afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
})

it('retries until the phone has a token, then registers it', () => {
  phone.tell('registration', { value: '' })
  vi.advanceTimersByTime(1000)
  expect(phone.PushNotifications.register).toHaveBeenCalledTimes(2)
  phone.tell('registration', { value: 'token' })
  vi.advanceTimersByTime(10_000)
  expect(phone.PushNotifications.register).toHaveBeenCalledTimes(2)
  expect(vi.mocked(registration).mock.calls).toEqual([['token']])
})

it('opens a tapped notice, and shows a message for any other', () => {
  const notice = { id: 7, type: { code: 'VORKANTA.REACT.TEL_TRIGGER_ACTIVATION' }, info: {} }
  const data = { notification_db: JSON.stringify(notice) }

  phone.tell('pushNotificationActionPerformed', { notification: { data } })
  expect(vi.mocked(notificationAction).mock.calls).toEqual([[notice]])
  expect(newNotificationEvent).not.toHaveBeenCalled()

  phone.tell('pushNotificationReceived', { data })
  expect(vi.mocked(newNotificationEvent).mock.calls).toEqual([[data]])
})
