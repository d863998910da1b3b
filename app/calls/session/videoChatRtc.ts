import type { CallEvent } from '../callStateMachine'
import { shallowReactive } from 'vue'
import { appConfig } from '@/core/settings'
import { handshake, readRtcSignal, type RtcSignal } from './handshake'
import { isRefusal, type Kind, type LocalMedia, localMedia } from './localMedia'

export interface SessionSettings {
  /** True for the caller: sends the first offer, and creates the data channel for drawing. */
  isInitiator: boolean
  /** Reports an event to the call's state machine. */
  onEvent: (event: CallEvent) => void
  sendMessage: (message: RtcSignal) => void
  /** A camera or microphone was lost, and there is no other one. */
  onLost: (kind: Kind) => void
}

/** Video and audio of both sides. */
export interface Session {
  readonly media: LocalMedia
  readonly other: { stream?: MediaStream; isInterrupted: boolean }
  /** Handles a handshake message, as JSON. */
  receiveMessage: (text: string) => void
  close: () => void
  switchCamera: () => void
  toggleMute: () => void
  /** Sends the canvas instead of the camera, and closes the camera for the AR engine. */
  startAR: (canvas: HTMLCanvasElement) => void
  stopAR: () => Promise<void>
  stopMediaTrack: () => void
  sendARdata: (text: string) => void
  /** Called with every text from the data channel for drawing. */
  dataCallback?: (text: string) => void
}

/** STUN and TURN servers from the settings. */
function iceServers(): RTCIceServer[] {
  const {
    stunServer,
    turnServer: { host, username, password },
  } = appConfig
  return [...(stunServer ? [{ urls: stunServer }] : []), ...(host ? [{ urls: host, username, credential: password }] : [])]
}

/** A black video track: without a camera, the other side would keep showing the last frame. */
function blackVideoTrack() {
  const canvas = Object.assign(document.createElement('canvas'), { width: 16, height: 16 })
  canvas.getContext('2d')?.fillRect(0, 0, 16, 16)
  return canvas.captureStream(1).getVideoTracks()[0]!
}

/** Opens camera and microphone, then the connection. */
export function openSession({ isInitiator, onEvent, sendMessage, onLost }: SessionSettings): Session {
  const other: Session['other'] = shallowReactive({ isInterrupted: false })
  /** Messages received before the user has allowed the camera. */
  const earlyMessages: RtcSignal[] = []
  let connection: RTCPeerConnection | undefined
  let negotiation: ReturnType<typeof handshake> | undefined
  let channel: RTCDataChannel | undefined
  /** Texts to send when the data channel opens. */
  const unsent: string[] = []
  let isClosed = false

  const senders: Partial<Record<Kind, RTCRtpSender>> = {}

  const local = localMedia((kind, track) => {
    void senders[kind]?.replaceTrack(track ?? (kind === 'video' ? blackVideoTrack() : null))
    if (!track) onLost(kind)
  })

  function end(event?: 'closed' | 'broken') {
    if (isClosed) return
    isClosed = true
    local.close()
    connection?.close()
    if (event) onEvent({ type: event })
  }

  function openChannel(opened: RTCDataChannel) {
    channel = opened
    channel.onopen = () => unsent.splice(0).forEach(session.sendARdata)
    channel.onmessage = ({ data }) => typeof data === 'string' && session.dataCallback?.(data)
    // The earliest sign that the other program was closed.
    channel.onclose = () => end('closed')
  }

  function connect() {
    connection = new RTCPeerConnection({ iceServers: iceServers() })
    connection.oniceconnectionstatechange = () => {
      const state = connection!.iceConnectionState
      other.isInterrupted = state === 'disconnected'
      if (state === 'connected' || state === 'completed') onEvent({ type: 'connected' })
      if (state === 'failed') end('broken')
    }
    connection.ontrack = ({ streams }) => void (other.stream = streams[0])
    if (isInitiator) openChannel(connection.createDataChannel('drawingData'))
    else connection.ondatachannel = event => openChannel(event.channel)

    const stream = new MediaStream()
    for (const kind of ['audio', 'video'] as const) {
      const track = local.media[kind]
      if (track) senders[kind] = connection.addTrack(track, stream)
    }
    negotiation = handshake({
      connection,
      isInitiator,
      send: sendMessage,
      failed(error) {
        if (isClosed) return
        console.warn('Handshake', error)
        end('broken')
      },
    })
    negotiation.start()
    for (const message of earlyMessages.splice(0)) negotiation.receive(message)
  }

  async function start() {
    try {
      await local.open()
    } catch (error) {
      console.warn('Camera', error)
      return onEvent({ type: 'notCaptured', refused: isRefusal(error) })
    }
    if (isClosed) return
    sendMessage({ type: '__set_session_key', sessionKey: crypto.randomUUID() })
    onEvent({ type: 'captured' })
    try {
      connect()
    } catch (error) {
      // The TURN server in the settings is invalid.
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
      else if (message && negotiation) negotiation.receive(message)
      else if (message) earlyMessages.push(message)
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
