import type { UserVrkId } from '@/core/ids'
import { onScopeDispose, shallowRef, watch } from 'vue'
import { isSignedOut } from '@/core/session/shownUser'
import { ready } from '@/core/session/vrkAuthenticationService'
import { t } from '@/core/texts/translationsService'
import { showToast } from '@/core/toasts/toasts'
import { getBrowserVersion } from '@/device/browserFacts'
import { deviceUtil } from '@/device/device'
import { accompany } from './accompany'
import { isOver } from './callSteps'
import { type HeldCall, holdCall } from './heldCall'
import { type CallSignal, readSignal, type VideoCallInfo } from './records'
import { openSession } from './session/videoChatRtc'
import { openSignaling, type Signaling } from './signaling'
import { MntVideoChatService, VideoChatService } from './VideoChatService'

export type PresenceStatus = 'NOT_CONNECTED' | 'CONNECTED' | 'ERROR'

const status = shallowRef<PresenceStatus>('NOT_CONNECTED')
/** `ERROR` while the user is present from another device. */
export const getConnectionStatus = () => status.value
export const isConnected = () => status.value === 'CONNECTED'

let socket: Signaling | undefined
/** An answer that comes after a logout is out of date. */
let isWanted = false

async function askForPresence(closeOld = false) {
  const { vrkId } = await ready
  if (isWanted) socket?.emit('login', vrkId, closeOld ? { closeOld } : {})
}

/** Makes the user reachable for calls; `closeOld` takes the presence over from another device. */
export async function login(closeOld = false) {
  if (isConnected()) return
  status.value = 'NOT_CONNECTED'
  isWanted = true
  await askForPresence(closeOld)
}

/** The other device may be gone; and a connection that the server has ended doesn't come back by itself. */
function retry() {
  if (isSignedOut.value) return
  if (!socket?.active) socket?.connect()
  else if (status.value === 'ERROR') void askForPresence()
}

function leave() {
  isWanted = false
  if (status.value !== 'ERROR') status.value = 'NOT_CONNECTED'
}

export function logout() {
  socket?.emit('softDisconnect')
  leave()
}

/** Signals that found no connection. Each names its call, so that a late one ends no other. */
const unsent: [receiver: UserVrkId, signal: CallSignal][] = []

function sendMessage(receiver: UserVrkId, signal: CallSignal) {
  if (isConnected()) socket?.emit('sendMessage', receiver, signal)
  else unsent.push([receiver, signal])
}

function settle(answer: PresenceStatus) {
  if (!isWanted) return
  status.value = answer
  if (isConnected()) unsent.splice(0).forEach(entry => sendMessage(...entry))
}

const current = shallowRef<HeldCall>()
/** The call that the user is in, or that rings; its end is shown for a moment. */
export const getVideoCallObj = () => current.value

const endListeners = new Set<(call: VideoCallInfo) => void>()

/** Tells of every call that is over, for as long as the calling component lives. */
export function onVideoCallEnd(callback: (call: VideoCallInfo) => void) {
  endListeners.add(callback)
  onScopeDispose(() => endListeners.delete(callback))
}

function hold(info: VideoCallInfo) {
  const held = holdCall(info, {
    log: info.moduleCode === 'maintenance' ? MntVideoChatService : VideoChatService,
    send: signal => sendMessage(info.userId, signal),
    openSession,
    warn: text => showToast('warning', t(text)),
    entered(phase) {
      if (phase === 'gone') {
        for (const tell of endListeners) tell(info)
        // Another call may have taken its place by now.
        if (current.value !== held) return
        current.value = undefined
      }
      accompany(phase)
    },
  })
  current.value = held
}

/** Whether the user can call somebody now; if not, he is told why. */
export function mayCall() {
  if (!isConnected()) showToast('warning', t('socketio_connection_msg'))
  return isConnected()
}

/** Calls a user about a request. */
export function startVideoCall(call: Pick<VideoCallInfo, 'userId' | 'request' | 'moduleCode'>) {
  if (!mayCall()) return
  current.value?.happen({ type: 'hangUp' })
  hold({ ...call, isCalling: true })
}

function receive(sender: unknown, message: unknown) {
  const signal = readSignal(message)
  if (!signal || typeof sender !== 'string') return
  const held = current.value
  if (signal.type !== 'call') return held?.happen({ type: 'received', from: sender, signal })
  const userId = sender as unknown as UserVrkId
  const { request, videoChatId, moduleCode } = signal
  if (held && !isOver(held.call)) sendMessage(userId, { type: 'busy', videoChatId })
  else hold({ isCalling: false, userId, request, videoChatId, moduleCode })
}

/** The first versions that can hold a call. */
const browsers = new Map([
  ['Firefox', 49],
  ['Chrome', 49],
  ['Opera', 41],
])

export function supportsCalls() {
  const [name = '', version] = getBrowserVersion().split(' ')
  return deviceUtil.isDevice || Number(version) >= (browsers.get(name) ?? Infinity)
}

let isStarted = false

/** Keeps the user present on the signalling server from now on. */
export async function startPresence() {
  if (isStarted) return
  isStarted = true
  if (!supportsCalls()) return showToast('warning', t('unsupported_videocall'))

  // A call that ended with a reload of the page has left it elsewhere.
  deviceUtil.setAudioRoute('normal')
  socket = await openSignaling()
  socket.on('connect', () => void login())
  socket.on('disconnect', () => {
    leave()
    current.value?.happen({ type: 'offline' })
  })
  socket.on('login_successful', () => settle('CONNECTED'))
  socket.on('login_error', () => settle('ERROR'))
  socket.on('forceDisconnection', () => {
    current.value?.happen({ type: 'takenOver' })
    socket?.emit('softDisconnect')
    status.value = 'ERROR'
  })
  socket.on('messageReceived', receive)
  socket.on('userNotAvailable', () => current.value?.happen({ type: 'notAvailable' }))
  addEventListener('pagehide', () => current.value?.happen({ type: 'leave' }))
  // A connection belongs to the session that it was made with.
  watch(isSignedOut, isOut => {
    if (!isOut) return void socket?.connect()
    current.value?.happen({ type: 'leave' })
    socket?.disconnect()
  })
  setInterval(retry, 60_000)
  deviceUtil.onPause(logout)
  deviceUtil.onResume(() => void login())
}
