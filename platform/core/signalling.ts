import type { FastifyInstance } from 'fastify'
import { Server, type Socket } from 'socket.io'
import type { Records } from '../records.ts'
import { callerOf } from './sessions.ts'

/** The signalling server for video calls (WebRTC): relays messages between users over Socket.IO. A user has one connection at a time. */
export function startSignalling(server: FastifyInstance, records: Records) {
  const io = new Server(server.server, { destroyUpgrade: false, cors: { origin: '*' } })
  const present = new Map<string, Socket>()

  /** The user whose access token the connection was opened with; undefined when the token isn't valid. */
  const userBehind = ({ handshake }: Socket) => {
    try {
      return callerOf(records, String(handshake.auth.token ?? '')).user.vrkId
    } catch {
      return undefined
    }
  }

  io.on('connection', socket => {
    let own: string | undefined

    const leave = () => {
      if (own !== undefined && present.get(own) === socket) present.delete(own)
      own = undefined
    }

    socket.on('login', (vrkId: unknown, options?: { closeOld?: boolean }) => {
      const id = String(vrkId)
      const other = present.get(id)
      const taken = other !== undefined && other !== socket
      if (id !== userBehind(socket) || (taken && !options?.closeOld)) {
        return socket.emit('login_error')
      }
      leave()
      own = id
      present.set(id, socket)
      if (taken) other.emit('forceDisconnection')
      return socket.emit('login_successful')
    })

    socket.on('softDisconnect', leave)
    socket.on('disconnect', leave)

    socket.on('sendMessage', (receiver: unknown, signal: { type?: string } | undefined) => {
      if (own === undefined) return
      const other = present.get(String(receiver))
      if (other) other.emit('messageReceived', own, signal)
      // Only after these two does the sender wait for the other user; any other message that can't be delivered belongs to a call that has ended.
      else if (signal?.type === 'call' || signal?.type === 'answer') socket.emit('userNotAvailable')
    })
  })

  server.addHook('preClose', done => {
    io.disconnectSockets(true)
    io.engine.close()
    done()
  })
  return { isPresent: (vrkId: string) => present.has(vrkId) }
}
