import type { NotificationPayload } from './records'
import { reported } from '@/core/server/server'
import { refreshAll } from '@/core/server/upToDate'
import { deviceUtil } from '@/device/device'
import { registration } from './DeviceService'
import { newNotificationEvent, notificationAction } from './NotificationService'
import { readNotification } from './records'

const retryAfter = 1000

function open(payload: NotificationPayload) {
  const notice = readNotification(payload)
  if (notice) notificationAction(notice)
}

export async function start() {
  await deviceUtil.ready
  const { PushNotifications } = await import('@capacitor/push-notifications')

  await PushNotifications.addListener('pushNotificationReceived', ({ data }) => newNotificationEvent(data as NotificationPayload))
  // Messages received in the background don't reach the program.
  deviceUtil.onResume(refreshAll)
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    open(notification.data as NotificationPayload),
  )

  await PushNotifications.addListener('registration', ({ value: token }) => {
    if (token) registration(token).catch(reported)
    else setTimeout(() => void PushNotifications.register(), retryAfter)
  })
  await PushNotifications.addListener('registrationError', ({ error }) => console.warn('error retrieving token:', error))

  // The answer doesn't matter here: the permission is only needed to show notices while the app is closed.
  await PushNotifications.requestPermissions()
  await PushNotifications.register()
}
