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
  // What comes while the program is in the background is shown by the phone alone.
  deviceUtil.onResume(refreshAll)
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    open(notification.data as NotificationPayload),
  )

  await PushNotifications.addListener('registration', ({ value: token }) => {
    if (token) registration(token).catch(reported)
    else setTimeout(() => void PushNotifications.register(), retryAfter)
  })
  await PushNotifications.addListener('registrationError', ({ error }) => console.warn('error retrieving token:', error))

  // Whatever the user answers: it only decides on notices while the program is closed.
  await PushNotifications.requestPermissions()
  await PushNotifications.register()
}
