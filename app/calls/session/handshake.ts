import { readJson } from '@/core/readJson'
import { isRecord } from '@/core/storage'

/** What the two ends of a connection tell each other to find their way. */
export type RtcSignal =
  /** Comes first, and means nothing. */
  | { type: '__set_session_key'; sessionKey: string }
  | { type: 'offer' | 'answer'; sdp: string }
  | { type: 'candidate'; label: number | null; id: string | null; candidate: string }
  /** The sender has closed his end. */
  | { type: 'bye' }

/** A message as it comes from outside; nothing when it is broken, or means nothing. */
export function readRtcSignal(text: string): Exclude<RtcSignal, { type: '__set_session_key' }> | undefined {
  const value = readJson(text)
  if (!isRecord(value)) return undefined
  const { type, sdp, label, candidate } = value
  if (type === 'bye') return { type }
  if ((type === 'offer' || type === 'answer') && typeof sdp === 'string') return { type, sdp }
  if (type === 'candidate' && typeof label === 'number' && typeof candidate === 'string') return { type, label, id: null, candidate }
  return undefined
}

/** Asks for both channels of the voice, which its format sends only on demand. */
export function withStereo(sdp: string): string {
  const lines = sdp.split('\r\n')
  const format = lines.find(line => /^a=rtpmap.*opus\/48000/i.test(line))?.match(/a=rtpmap:(\d+) \w+\/\d+/)?.[1]
  const index = lines.findIndex(line => format !== undefined && line.startsWith(`a=fmtp:${format} `))
  if (index < 0) return sdp
  lines[index] += '; stereo=1'
  return lines.join('\r\n')
}

interface HandshakeSettings {
  connection: RTCPeerConnection
  /** Makes the first offer. */
  isInitiator: boolean
  send: (message: RtcSignal) => void
  /** The two ends can't agree. */
  failed: (error: unknown) => void
}

/** Brings a connection about, and keeps it in step with what changes later. */
export function handshake({ connection, isInitiator, send, failed }: HandshakeSettings) {
  const early: RTCIceCandidateInit[] = []
  let turn = Promise.resolve()

  async function sendDescription() {
    await connection.setLocalDescription()
    const { type, sdp } = connection.localDescription!
    send({ type: type as 'offer' | 'answer', sdp })
  }

  const add = (candidate: RTCIceCandidateInit) =>
    connection.addIceCandidate(candidate).catch((error: unknown) => console.warn('Candidate', error))

  async function describe(type: 'offer' | 'answer', sdp: string) {
    await connection.setRemoteDescription({ type, sdp: withStereo(sdp) })
    for (const candidate of early.splice(0)) await add(candidate)
    if (type === 'offer') await sendDescription()
    connection.onnegotiationneeded = () => inTurn(sendDescription)
  }

  async function handleMessage(message: RtcSignal) {
    if (message.type === 'candidate') {
      const candidate = { sdpMLineIndex: message.label, candidate: message.candidate }
      if (connection.remoteDescription) await add(candidate)
      else early.push(candidate)
    } else if (message.type === 'offer' || message.type === 'answer') {
      // When both offer at once, the first caller's offer holds.
      const crosses = message.type === 'offer' && connection.signalingState !== 'stable'
      if (!crosses || !isInitiator) await describe(message.type, message.sdp)
    }
  }

  /** Each message and each offer of our own is dealt with to its end before the next. */
  const inTurn = (task: () => Promise<void>) => {
    turn = turn.then(task).catch(failed)
  }

  connection.onicecandidate = ({ candidate }) => {
    if (candidate?.candidate)
      send({ type: 'candidate', label: candidate.sdpMLineIndex, id: candidate.sdpMid, candidate: candidate.candidate })
  }
  return {
    start: () => isInitiator && inTurn(sendDescription),
    receive: (message: RtcSignal) => inTurn(() => handleMessage(message)),
  }
}
