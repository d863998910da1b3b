import type { Socket } from 'socket.io-client'
import { shallowRef } from 'vue'
import { ready } from '@/core/session/vrkAuthenticationService'
import { appConfig } from '@/core/settings'
import { t } from '@/core/texts/translationsService'
import { showToast } from '@/core/toasts/toasts'
import { getBrowserVersion } from '@/device/browserFacts'
import { deviceUtil } from '@/device/device'

export type PresenceStatus = 'NOT_CONNECTED' | 'CONNECTED' | 'ERROR'

const status = shallowRef<PresenceStatus>('NOT_CONNECTED')
/** `ERROR` while the user is present from another device. */
export const getConnectionStatus = () => status.value

let socket: Socket | undefined
/** An answer that comes after a logout is out of date. */
let isWanted = false

/** Makes the user reachable for calls; `closeOld` takes the presence over from another device. */
export async function login(closeOld = false) {
  if (status.value === 'CONNECTED') return
  status.value = 'NOT_CONNECTED'
  isWanted = true
  const { vrkId } = await ready
  if (isWanted) socket?.emit('login', vrkId, closeOld ? { closeOld } : {})
}

function leave() {
  isWanted = false
  if (status.value !== 'ERROR') status.value = 'NOT_CONNECTED'
}

export function logout() {
  socket?.emit('softDisconnect')
  leave()
}

const settle = (answer: PresenceStatus) => () => {
  if (isWanted) status.value = answer
}

/** The first versions that can hold a call. */
const browsers = new Map([['Firefox', 49], ['Chrome', 49], ['Opera', 41]])

function supportsCalls() {
  const [name = '', version] = getBrowserVersion().split(' ')
  return deviceUtil.isDevice || Number(version) >= (browsers.get(name) ?? Infinity)
}

let isStarted = false

/** Keeps the user present on the signalling server from now on. */
export async function startPresence() {
  if (isStarted) return
  isStarted = true
  if (!supportsCalls()) return showToast('warning', t('unsupported_videocall'))

  const { io } = await import('socket.io-client')
  socket = io(appConfig.signalingPath, { transports: ['websocket'] })
  socket.on('connect', () => void login())
  socket.on('disconnect', leave)
  socket.on('login_successful', settle('CONNECTED'))
  socket.on('login_error', settle('ERROR'))
  socket.on('forceDisconnection', () => {
    socket?.emit('softDisconnect')
    status.value = 'ERROR'
  })
  deviceUtil.onPause(logout)
  deviceUtil.onResume(() => void login())
}
