import { readJson } from '@/core/readJson'
import { isRecord } from '@/core/storage'

/** Messages for setting up the WebRTC connection. */
export type RtcSignal =
  /** Sent before all others, for other versions of the program; ignored when received. */
  | { type: '__set_session_key'; sessionKey: string }
  | { type: 'offer' | 'answer'; sdp: string }
  | { type: 'candidate'; label: number | null; id: string | null; candidate: string }
  /** The sender has closed the connection. */
  | { type: 'bye' }

/** Validates a received message; undefined if it is invalid or can be ignored. */
export function readRtcSignal(text: string): Exclude<RtcSignal, { type: '__set_session_key' }> | undefined {
  const value = readJson(text)
  if (!isRecord(value)) return undefined
  const { type, sdp, label, candidate } = value
  if (type === 'bye') return { type }
  if ((type === 'offer' || type === 'answer') && typeof sdp === 'string') return { type, sdp }
  if (type === 'candidate' && typeof label === 'number' && typeof candidate === 'string') return { type, label, id: null, candidate }
  return undefined
}

/** Asks for stereo audio, since Opus is mono by default. */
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
  /** The negotiation has failed. */
  failed: (error: unknown) => void
}

/** Negotiates a WebRTC connection, and renegotiates it after changes. */
export function handshake({ connection, isInitiator, send, failed }: HandshakeSettings) {
  const earlyCandidates: RTCIceCandidateInit[] = []
  let queue = Promise.resolve()

  async function sendDescription() {
    await connection.setLocalDescription()
    const { type, sdp } = connection.localDescription!
    send({ type: type as 'offer' | 'answer', sdp })
  }

  const add = (candidate: RTCIceCandidateInit) =>
    connection.addIceCandidate(candidate).catch((error: unknown) => console.warn('Candidate', error))

  async function describe(type: 'offer' | 'answer', sdp: string) {
    await connection.setRemoteDescription({ type, sdp: withStereo(sdp) })
    for (const candidate of earlyCandidates.splice(0)) await add(candidate)
    if (type === 'offer') await sendDescription()
    connection.onnegotiationneeded = () => enqueue(sendDescription)
  }

  async function handleMessage(message: RtcSignal) {
    if (message.type === 'candidate') {
      const candidate = { sdpMLineIndex: message.label, candidate: message.candidate }
      if (connection.remoteDescription) await add(candidate)
      else earlyCandidates.push(candidate)
    } else if (message.type === 'offer' || message.type === 'answer') {
      // When both sides send an offer at the same time, the initiator's counts.
      const crosses = message.type === 'offer' && connection.signalingState !== 'stable'
      if (!crosses || !isInitiator) await describe(message.type, message.sdp)
    }
  }

  /** Runs asynchronous tasks one after the other. */
  const enqueue = (task: () => Promise<void>) => {
    queue = queue.then(task).catch(failed)
  }

  connection.onicecandidate = ({ candidate }) => {
    if (candidate?.candidate)
      send({ type: 'candidate', label: candidate.sdpMLineIndex, id: candidate.sdpMid, candidate: candidate.candidate })
  }
  return {
    start: () => isInitiator && enqueue(sendDescription),
    receive: (message: RtcSignal) => enqueue(() => handleMessage(message)),
  }
}
