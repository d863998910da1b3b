import { debug } from '@/core/log'
import { readJson } from '@/core/readJson'
import { getMqttPath } from '@/core/server/restUtils'
import { refreshAll } from '@/core/server/upToDate'
import { isRecord } from '@/core/storage'
import { untilDone } from '@/core/untilDone'
import { catchUp, newNotificationEvent } from './NotificationService'
import { getTopics, type NotificationTopics } from './TopicsService'

const retryAfter = 5000
/** Maximum random delay in milliseconds before a refresh, so that not all clients send requests at once after a restart of the broker. */
const maxRefreshDelay = 5000

let account: Promise<NotificationTopics> | undefined
/** Loads the account for the broker once. */
export const prepare = () => (account ??= untilDone(getTopics))

function receive(body: string) {
  const message = readJson(body)
  if (isRecord(message) && isRecord(message.data)) newNotificationEvent(message.data)
}

export async function start() {
  const [{ username, password, topics }, { connect }] = await Promise.all([prepare(), untilDone(() => import('mqtt'))])
  const client = connect(getMqttPath(), {
    clientId: `${Date.now()}-${1 + Math.floor(Math.random() * 1000)}`,
    username,
    password,
    reconnectPeriod: retryAfter,
    // Done below, to be notified when it is complete.
    resubscribe: false,
    // The default is a worker from a blob, which the content security policy forbids.
    timerVariant: 'native',
  })

  const own = topics.filter(topic => topic.read).map(topic => topic.url)
  let isFirst = true
  // Notices sent before the subscription were missed, so what they concern is brought up to date; after a gap, everything.
  client.on('connect', () =>
    client.subscribe(own, () => {
      if (isFirst) catchUp()
      else setTimeout(refreshAll, Math.random() * maxRefreshDelay)
      isFirst = false
    }),
  )
  // Asynchronous, since an exception in a listener would stop the client.
  client.on('message', (_, body) => queueMicrotask(() => receive(body.toString())))
  client.on('close', () => debug('Mqtt disconnected'))
  client.on('error', error => console.warn('Mqtt onConnectionLost', error))
}
