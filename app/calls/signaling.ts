import type { Socket } from 'socket.io-client'
import type { UserVrkId } from '@/core/ids'
import type { CallSignal } from './records'
import { getUser } from '@/core/session/storedSession'
import { appConfig } from '@/core/settings'

interface Sent {
  /** `closeOld` disconnects the user's other device. */
  login: (vrkId: UserVrkId, options: { closeOld?: true }) => void
  /** Makes the user unreachable, but keeps the connection open. */
  softDisconnect: () => void
  sendMessage: (receiver: UserVrkId, signal: CallSignal) => void
}

interface Received {
  login_successful: () => void
  /** The user is already connected from another device. */
  login_error: () => void
  /** The user has connected from another device with `closeOld`. */
  forceDisconnection: () => void
  /** Neither argument is validated by the server. */
  messageReceived: (sender: unknown, signal: unknown) => void
  userNotAvailable: () => void
}

export type Signaling = Socket<Received, Sent>

/** Connects to the signalling server, and reconnects automatically. */
export async function openSignaling(): Promise<Signaling> {
  const { io } = await import('socket.io-client')
  return io(appConfig.signalingPath, {
    transports: ['websocket'],
    // Read at every connection, since the token is refreshed meanwhile.
    auth: tell => tell({ token: getUser()?.accessToken }),
  })
}
