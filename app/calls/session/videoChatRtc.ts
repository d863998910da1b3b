import type { CallEvent } from '../callSteps'
import { shallowReactive } from 'vue'
import { appConfig } from '@/core/settings'
import { handshake, readRtcSignal, type RtcSignal } from './handshake'
import { isRefusal, type Kind, type LocalMedia, localMedia } from './localMedia'

export interface SessionSettings {
  /** The caller's side makes the first offer, and the channel for drawing. */
  isInitiator: boolean
  /** What the call learns of its session. */
  tell: (event: CallEvent) => void
  sendMessage: (message: RtcSignal) => void
  /** A camera or microphone has gone, and no other can take its place. */
  lost: (kind: Kind) => void
}

/** Picture and voice of both sides. */
export interface Session {
  readonly media: LocalMedia
  readonly other: { stream?: MediaStream; isInterrupted: boolean }
  /** Takes a handshake message, as text. */
  receiveMessage: (text: string) => void
  close: () => void
  switchCamera: () => void
  toggleMute: () => void
  /** The other side sees the canvas in place of the camera, which somebody else may use meanwhile. */
  startAR: (canvas: HTMLCanvasElement) => void
  stopAR: () => Promise<void>
  stopMediaTrack: () => void
  sendARdata: (text: string) => void
  /** Hears every text on the channel for drawing. */
  dataCallback?: (text: string) => void
}

/** Where a connection asks how it is seen from outside, and what relays it when there is no direct way. */
function iceServers(): RTCIceServer[] {
  const {
    stunServer,
    turnServer: { host, username, password },
  } = appConfig
  return [...(stunServer ? [{ urls: stunServer }] : []), ...(host ? [{ urls: host, username, credential: password }] : [])]
}

/** Without a camera the other side sees nothing, rather than the last picture for ever. */
function darkness() {
  const canvas = Object.assign(document.createElement('canvas'), { width: 16, height: 16 })
  canvas.getContext('2d')?.fillRect(0, 0, 16, 16)
  return canvas.captureStream(1).getVideoTracks()[0]!
}

/** Opens camera and microphone, then the connection. */
export function openSession({ isInitiator, tell, sendMessage, lost }: SessionSettings): Session {
  const other: Session['other'] = shallowReactive({ isInterrupted: false })
  /** What the other side says while the user is still being asked for his camera. */
  const early: RtcSignal[] = []
  let connection: RTCPeerConnection | undefined
  let steps: ReturnType<typeof handshake> | undefined
  let channel: RTCDataChannel | undefined
  /** What was said before the channel was open. */
  const unsent: string[] = []
  let isClosed = false

  const senders: Partial<Record<Kind, RTCRtpSender>> = {}

  const local = localMedia((kind, track) => {
    void senders[kind]?.replaceTrack(track ?? (kind === 'video' ? darkness() : null))
    if (!track) lost(kind)
  })

  function end(event?: 'closed' | 'broken') {
    if (isClosed) return
    isClosed = true
    local.close()
    connection?.close()
    if (event) tell({ type: event })
  }

  function useChannel(opened: RTCDataChannel) {
    channel = opened
    channel.onopen = () => unsent.splice(0).forEach(session.sendARdata)
    channel.onmessage = ({ data }) => typeof data === 'string' && session.dataCallback?.(data)
    // The first sign of a program that has closed without a word.
    channel.onclose = () => end('closed')
  }

  function connect() {
    connection = new RTCPeerConnection({ iceServers: iceServers() })
    connection.oniceconnectionstatechange = () => {
      const state = connection!.iceConnectionState
      other.isInterrupted = state === 'disconnected'
      if (state === 'connected' || state === 'completed') tell({ type: 'connected' })
      if (state === 'failed') end('broken')
    }
    connection.ontrack = ({ streams }) => void (other.stream = streams[0])
    if (isInitiator) useChannel(connection.createDataChannel('drawingData'))
    else connection.ondatachannel = event => useChannel(event.channel)

    const stream = new MediaStream()
    for (const kind of ['audio', 'video'] as const) {
      const track = local.media[kind]
      if (track) senders[kind] = connection.addTrack(track, stream)
    }
    steps = handshake({
      connection,
      isInitiator,
      send: sendMessage,
      failed(error) {
        if (isClosed) return
        console.warn('Handshake', error)
        end('broken')
      },
    })
    steps.start()
    for (const message of early.splice(0)) steps.receive(message)
  }

  async function start() {
    try {
      await local.open()
    } catch (error) {
      console.warn('Camera', error)
      return tell({ type: 'notCaptured', refused: isRefusal(error) })
    }
    if (isClosed) return
    sendMessage({ type: '__set_session_key', sessionKey: crypto.randomUUID() })
    tell({ type: 'captured' })
    try {
      connect()
    } catch (error) {
      // The settings name a relay in a way that no browser understands.
      console.error('Connection', error)
      end('broken')
    }
  }

  const session: Session = {
    media: local.media,
    other,
    receiveMessage(text) {
      const message = readRtcSignal(text)
      if (message?.type === 'bye') end('closed')
      else if (message && steps) steps.receive(message)
      else if (message) early.push(message)
    },
    close() {
      if (isClosed) return
      sendMessage({ type: 'bye' })
      end()
    },
    switchCamera: () => void local.switchCamera(),
    toggleMute: local.toggleMute,

    stopMediaTrack: local.releaseCamera,
    startAR(canvas) {
      void senders.video?.replaceTrack(canvas.captureStream().getVideoTracks()[0]!)
      session.sendARdata('startAR')
    },
    async stopAR() {
      await local.resumeCamera()
      session.sendARdata('stopAR')
    },
    sendARdata: text => {
      if (channel?.readyState === 'open') channel.send(text)
      else unsent.push(text)
    },
  }
  void start()
  return session
}
