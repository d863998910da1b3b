import type { UserVrkId } from '@/core/ids'
import { onScopeDispose, shallowRef, watch } from 'vue'
import { isSignedOut } from '@/core/session/shownUser'
import { ready } from '@/core/session/vrkAuthenticationService'
import { t } from '@/core/texts/translationsService'
import { showToast } from '@/core/toasts/toasts'
import { getBrowserVersion } from '@/device/browserFacts'
import { deviceUtil } from '@/device/device'
import { setUpDeviceForCall } from './setUpDeviceForCall'
import { isOver } from './callStateMachine'
import { type RunningCall, runCall } from './runCall'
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
/** False after a logout: late answers of the server are ignored. */
let isWanted = false

async function sendLogin(closeOld = false) {
  const { vrkId } = await ready
  if (isWanted) socket?.emit('login', vrkId, closeOld ? { closeOld } : {})
}

/** Makes the user reachable for calls; `closeOld` takes the presence over from another device. */
export async function login(closeOld = false) {
  if (isConnected()) return
  status.value = 'NOT_CONNECTED'
  isWanted = true
  await sendLogin(closeOld)
}

/** The other device may have signed out meanwhile, and Socket.IO doesn't reconnect after the server has closed the connection. */
function retry() {
  if (isSignedOut.value) return
  if (!socket?.active) socket?.connect()
  else if (status.value === 'ERROR') void sendLogin()
}

function setDisconnected() {
  isWanted = false
  if (status.value !== 'ERROR') status.value = 'NOT_CONNECTED'
}

export function logout() {
  socket?.emit('softDisconnect')
  setDisconnected()
}

/** Signals to send after reconnecting. Each contains the id of its call, so that a late one can't end another call. */
const unsent: [receiver: UserVrkId, signal: CallSignal][] = []

function sendMessage(receiver: UserVrkId, signal: CallSignal) {
  if (isConnected()) socket?.emit('sendMessage', receiver, signal)
  else unsent.push([receiver, signal])
}

function setStatus(answer: PresenceStatus) {
  if (!isWanted) return
  status.value = answer
  if (isConnected()) unsent.splice(0).forEach(entry => sendMessage(...entry))
}

const current = shallowRef<RunningCall>()
/** The current or incoming call; it stays for two seconds after its end, to show that it has ended. */
export const getVideoCallObj = () => current.value

const endListeners = new Set<(call: VideoCallInfo) => void>()

/** Calls back at the end of every call, until the component is unmounted. */
export function onVideoCallEnd(callback: (call: VideoCallInfo) => void) {
  endListeners.add(callback)
  onScopeDispose(() => endListeners.delete(callback))
}

function openCall(info: VideoCallInfo) {
  const runningCall = runCall(info, {
    log: info.moduleCode === 'maintenance' ? MntVideoChatService : VideoChatService,
    send: signal => sendMessage(info.userId, signal),
    openSession,
    warn: text => showToast('warning', t(text)),
    onPhase(phase) {
      if (phase === 'gone') {
        for (const tell of endListeners) tell(info)
        // Another call may have started meanwhile.
        if (current.value !== runningCall) return
        current.value = undefined
      }
      setUpDeviceForCall(phase)
    },
  })
  current.value = runningCall
}

/** Whether the user can call somebody now; shows a warning if not. */
export function mayCall() {
  if (!isConnected()) showToast('warning', t('socketio_connection_msg'))
  return isConnected()
}

/** Calls a user about a request. */
export function startVideoCall(call: Pick<VideoCallInfo, 'userId' | 'request' | 'moduleCode'>) {
  if (!mayCall()) return
  current.value?.dispatch({ type: 'hangUp' })
  openCall({ ...call, isCalling: true })
}

function receive(sender: unknown, message: unknown) {
  const signal = readSignal(message)
  if (!signal || typeof sender !== 'string') return
  const runningCall = current.value
  if (signal.type !== 'call') return runningCall?.dispatch({ type: 'received', from: sender, signal })
  const userId = sender as unknown as UserVrkId
  const { request, videoChatId, moduleCode } = signal
  if (runningCall && !isOver(runningCall.call)) sendMessage(userId, { type: 'busy', videoChatId })
  else openCall({ isCalling: false, userId, request, videoChatId, moduleCode })
}

/** Oldest browser versions that support calls. */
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

/** Connects to the signalling server and keeps the user reachable for calls. */
export async function startPresence() {
  if (isStarted) return
  isStarted = true
  if (!supportsCalls()) return showToast('warning', t('unsupported_videocall'))

  // Resets the audio route in case the page was reloaded during a call.
  deviceUtil.setAudioRoute('normal')
  socket = await openSignaling()
  socket.on('connect', () => void login())
  socket.on('disconnect', () => {
    setDisconnected()
    current.value?.dispatch({ type: 'offline' })
  })
  socket.on('login_successful', () => setStatus('CONNECTED'))
  socket.on('login_error', () => setStatus('ERROR'))
  socket.on('forceDisconnection', () => {
    current.value?.dispatch({ type: 'takenOver' })
    socket?.emit('softDisconnect')
    status.value = 'ERROR'
  })
  socket.on('messageReceived', receive)
  socket.on('userNotAvailable', () => current.value?.dispatch({ type: 'notAvailable' }))
  addEventListener('pagehide', () => current.value?.dispatch({ type: 'leave' }))
  // The connection is authenticated with the session's token, so it has to be renewed with the session.
  watch(isSignedOut, isOut => {
    if (!isOut) return void socket?.connect()
    current.value?.dispatch({ type: 'leave' })
    socket?.disconnect()
  })
  setInterval(retry, 60_000)
  deviceUtil.onPause(logout)
  deviceUtil.onResume(() => void login())
}
