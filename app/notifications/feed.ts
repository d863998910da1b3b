import { refreshAll } from '@/core/server/upToDate'
import { deviceUtil } from '@/device/device'
import * as FirebaseService from './FirebaseService'
import { loadHandlers } from './handlers'
import * as MqttService from './MqttService'

let isStarted = false

/** Brings the user's notices from now on: as push messages on a phone, from the broker in a browser. */
export function startFeed() {
  if (isStarted) return
  isStarted = true
  // A notice that comes before them would be told of without a text.
  const handlers = loadHandlers()
  // The broker's connection may take minutes to find out that it was away.
  deviceUtil.onOnline(refreshAll)
  // Asked for on a phone too: the server may go by it when it chooses the way of a notice.
  void MqttService.prepare()
  void handlers.finally(() => (deviceUtil.isDevice ? FirebaseService.start() : MqttService.start()))
}
