import { Aedes } from 'aedes'
import type { FastifyInstance } from 'fastify'
import { createWebSocketStream, WebSocketServer } from 'ws'
import type { RoleCode } from '../../app/core/constants.ts'
import type { NoticeRecord, Records, UserRecord } from '../records.ts'
import { userOf } from './rights.ts'
import { roleOf } from '../organisation/roles.ts'
import { secretOf } from './secrets.ts'

export interface Notice {
  /** Such as `VORKANTA.PRODUCTION.INSTANCE_START`. */
  code: string
  info?: Record<string, unknown>
  /** The roles in which the notice concerns the user. */
  roles?: RoleCode[]
  /** For notices about unread messages: the newest message of the chat. */
  lastMessage?: unknown
  /** An earlier notice that this one replaces, keeping its id. */
  replaces?: NoticeRecord
}

/** The user's account on the MQTT broker, with the one topic that only he can subscribe to. */
export const brokerAccount = ({ vrkId }: UserRecord) => ({
  username: vrkId,
  password: secretOf(`notices ${vrkId}`),
  topics: [{ url: `users/${vrkId}/notices`, read: true }],
})

export const noticeView = ({ id, code, info, roles, read, lastUpdateTimestamp }: NoticeRecord) => ({
  id,
  type: { code },
  info,
  roles: roles.map(roleOf),
  read,
  lastUpdateTimestamp,
})

/** Starts the MQTT broker that pushes notices to the users, over WebSocket at `/mqtt`. Clients can subscribe, but not publish. */
export async function startNotices(server: FastifyInstance, records: Records) {
  const accountOf = (username: string | undefined) => {
    const user = userOf(records, username)
    return user && brokerAccount(user)
  }
  const topicsOf = new WeakMap<object, string[]>()
  const broker = await Aedes.createBroker({
    authenticate(client, username, password, done) {
      const account = accountOf(username)
      const known = account !== undefined && password?.toString() === account.password
      if (known)
        topicsOf.set(
          client,
          account.topics.map(topic => topic.url),
        )
      done(null, known)
    },
    authorizeSubscribe: (client, subscription, done) =>
      done(null, topicsOf.get(client)?.includes(subscription.topic) ? subscription : null),
    authorizePublish: (client, _, done) => done(client ? new Error('Only the platform publishes.') : null),
  })

  const sockets = new WebSocketServer({ noServer: true })
  server.server.on('upgrade', (request, socket, head) => {
    if (!request.url?.startsWith('/mqtt')) return
    sockets.handleUpgrade(request, socket, head, connection => broker.handle(createWebSocketStream(connection), request))
  })
  server.addHook('preClose', async () => {
    sockets.clients.forEach(client => client.terminate())
    await new Promise<void>(resolve => broker.close(resolve))
  })

  /** Stores the notice and publishes it to the user's connected clients. */
  return function publish(userVrkId: string, { code, info = {}, roles = [], lastMessage, replaces }: Notice) {
    const user = userOf(records, userVrkId)
    if (!user) return
    if (replaces) records.notices.remove(replaces)
    // Maintenance notices list all roles of the receiver, beginning with those that the notice concerns.
    const named = code.startsWith('VORKANTA.MAINTENANCE.') ? [...new Set([...roles, ...user.roles])] : roles
    const notice = records.notices.add({
      ...(replaces && { id: replaces.id }),
      userId: user.id,
      code,
      info,
      roles: named,
      lastUpdateTimestamp: Date.now(),
    })
    const data = {
      notification_db: JSON.stringify(noticeView(notice)),
      ...(lastMessage === undefined ? {} : { lastMessage: JSON.stringify(lastMessage) }),
    }
    for (const { url } of brokerAccount(user).topics) {
      broker.publish({ cmd: 'publish', topic: url, payload: JSON.stringify({ data }), qos: 0, dup: false, retain: false }, () => undefined)
    }
  }
}
