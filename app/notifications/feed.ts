import { deviceUtil } from '@/device/device'
import * as FirebaseService from './FirebaseService'
import * as MqttService from './MqttService'
import { refreshNotificationNumber } from './NotificationService'

let isStarted = false

/** Brings the user's notices from now on: as push messages on a phone, from the broker in a browser. */
export function startFeed() {
  if (isStarted) return
  isStarted = true
  void refreshNotificationNumber()
  // Asked for on a phone too: the server may go by it when it chooses the way of a notice.
  void MqttService.prepare()
  void (deviceUtil.isDevice ? FirebaseService.start() : MqttService.start())
}
