import type { Socket } from 'socket.io-client'
import type { UserVrkId } from '@/core/ids'
import type { CallSignal } from './records'
import { getUser } from '@/core/session/storedSession'
import { appConfig } from '@/core/settings'

interface Sent {
  /** With `closeOld` the user gives up his presence on another device. */
  login: (vrkId: UserVrkId, options: { closeOld?: true }) => void
  /** Ends the presence, not the connection. */
  softDisconnect: () => void
  sendMessage: (receiver: UserVrkId, signal: CallSignal) => void
}

interface Received {
  login_successful: () => void
  /** The user is present from another device. */
  login_error: () => void
  /** The user goes on from another device. */
  forceDisconnection: () => void
  /** Both come as the other side has sent them. */
  messageReceived: (sender: unknown, signal: unknown) => void
  userNotAvailable: () => void
}

export type Signaling = Socket<Received, Sent>

/** The one connection to the signalling server; it comes back by itself when it is lost. */
export async function openSignaling(): Promise<Signaling> {
  const { io } = await import('socket.io-client')
  return io(appConfig.signalingPath, {
    transports: ['websocket'],
    // At every connection, since the session is renewed meanwhile.
    auth: tell => tell({ token: getUser()?.accessToken }),
  })
}
