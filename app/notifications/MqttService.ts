import { debug, ignored } from '@/core/log'
import { readJson } from '@/core/readJson'
import { getMqttPath } from '@/core/server/restUtils'
import { refreshAll } from '@/core/server/upToDate'
import { isRecord } from '@/core/storage'
import { untilDone } from '@/core/untilDone'
import { newNotificationEvent, refreshNotificationNumber } from './NotificationService'
import { refreshLive } from './useLive'
import { getTopics, type NotificationTopics } from './TopicsService'

const retryAfter = 5000
/** After a restart of the broker, each program refreshes at a moment of its own within this time. */
const spread = 5000

let account: Promise<NotificationTopics> | undefined
/** Fetches the broker account, once for the whole run. */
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
    // It is done below, where its end is known.
    resubscribe: false,
    // The page's content policy allows no worker made from a text.
    timerVariant: 'native',
  })

  const own = topics.filter(topic => topic.read).map(topic => topic.url)
  let isFirst = true
  // What happened before the broker has agreed to send it was missed.
  client.on('connect', () =>
    client.subscribe(own, () => {
      if (isFirst) {
        refreshLive()
        refreshNotificationNumber().catch(ignored)
      } else setTimeout(refreshAll, Math.random() * spread)
      isFirst = false
    }),
  )
  // On a turn of its own: a fault in a screen would keep the client from reading on.
  client.on('message', (_, body) => queueMicrotask(() => receive(body.toString())))
  client.on('close', () => debug('Mqtt disconnected'))
  client.on('error', error => console.warn('Mqtt onConnectionLost', error))
}
