import { refreshAll } from '@/core/server/upToDate'
import { deviceUtil } from '@/device/device'
import * as FirebaseService from './FirebaseService'
import { loadHandlers } from './handlers'
import * as MqttService from './MqttService'

let isStarted = false

/** Starts receiving notices: push messages on a phone, MQTT in a browser. */
export function startFeed() {
  if (isStarted) return
  isStarted = true
  // Loaded first, since they contain the texts of the notices.
  const handlers = loadHandlers()
  // The MQTT client may take minutes to detect a lost connection.
  deviceUtil.onOnline(refreshAll)
  // Also loaded on a phone, since the server may depend on it.
  void MqttService.prepare()
  void handlers.finally(() => (deviceUtil.isDevice ? FirebaseService.start() : MqttService.start()))
}
