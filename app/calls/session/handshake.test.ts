/*
 * Tests the change for stereo audio, the validation of messages, and the negotiation itself. The
 * negotiation runs against a fake connection that keeps the signalling state and a journal of what
 * was applied in which order. No two sides are really connected: each test hands the messages in
 * with `receive` and looks at the types of those sent. As the handshake works through a queue, the
 * tests wait for the expected result instead of checking at once.
 */
import { describe, expect, it, vi } from 'vitest'
import { handshake, readRtcSignal, type RtcSignal, withStereo } from './handshake'

describe('stereo audio', () => {
  // The empty text at the end makes the description end with a line break, which has to survive
  // the change.
  const sdp = (...lines: string[]) => ['v=0', 'm=audio 9 UDP/TLS/RTP/SAVPF 111 63', ...lines, ''].join('\r\n')
  const opus = 'a=rtpmap:111 opus/48000/2'
  // A row without a third text expects its input unchanged. In the first, format 111 has two
  // parameter lines, and the first of them is extended. In the last, 1110 merely begins like 111,
  // and must not be taken for it.
  it.each([
    [
      'is asked for in stereo',
      sdp(opus, 'a=fmtp:111 minptime=10', 'a=fmtp:111 x=1'),
      sdp(opus, 'a=fmtp:111 minptime=10; stereo=1', 'a=fmtp:111 x=1'),
    ],
    [
      'whatever the name is written like',
      sdp('a=rtpmap:96 OPUS/48000/2', 'a=fmtp:96 a=1'),
      sdp('a=rtpmap:96 OPUS/48000/2', 'a=fmtp:96 a=1; stereo=1'),
    ],
    ['stays as it is without Opus', sdp('a=rtpmap:0 PCMU/8000', 'a=fmtp:0 a=1'), undefined],
    ['stays as it is without parameters', sdp(opus, 'a=fmtp:1110 a=1', 'a=fmtp:63 111/111'), undefined],
  ])('%s', (_, given, expected = given) => expect(withStereo(given)).toBe(expected))
})

it('ignores invalid messages', () => {
  const candidate = { type: 'candidate', label: 0, id: '0', candidate: 'candidate:1' }
  // The id is valid in the input, but readRtcSignal replaces it with null.
  expect(readRtcSignal(JSON.stringify(candidate))).toEqual({ ...candidate, id: null })
  for (const text of [
    '',
    '{',
    'null',
    '[]',
    '{"type":"offer"}',
    '{"type":"candidate","label":"0","candidate":"x"}',
    '{"type":"__set_session_key","sessionKey":"x"}',
  ]) {
    expect(readRtcSignal(text), text).toBeUndefined()
  }
})

/** Throws when its methods are called in the wrong order, like `RTCPeerConnection`. */
function fakeConnection() {
  // Descriptions by type and candidates by name, in the order in which they took effect.
  const journal: string[] = []
  const connection = {
    remoteDescription: null as RTCSessionDescriptionInit | null,
    localDescription: null as RTCSessionDescriptionInit | null,
    signalingState: 'stable',
    onnegotiationneeded: null as (() => void) | null,
    setLocalDescription() {
      // Like a browser's call without arguments: an answer if an offer of the other side is open,
      // otherwise an offer.
      const type = connection.signalingState === 'have-remote-offer' ? 'answer' : 'offer'
      connection.localDescription = { type, sdp: `own ${type}` }
      connection.signalingState = type === 'offer' ? 'have-local-offer' : 'stable'
      return Promise.resolve()
    },
    async setRemoteDescription(description: RTCSessionDescriptionInit) {
      if (description.sdp === 'broken') throw new Error('broken')
      // The delay leaves time for later messages to overtake the description if they weren't
      // queued.
      await new Promise(resolve => setTimeout(resolve, 5))
      journal.push(description.type)
      connection.remoteDescription = description
      connection.signalingState = description.type === 'offer' ? 'have-remote-offer' : 'stable'
    },
    addIceCandidate({ candidate }: RTCIceCandidateInit) {
      if (!connection.remoteDescription) return Promise.reject(new Error('too early'))
      journal.push(candidate!)
      return Promise.resolve()
    },
  }
  const sent: string[] = []
  const failed = vi.fn()
  const start = (isInitiator: boolean) =>
    handshake({
      connection: connection as unknown as RTCPeerConnection,
      isInitiator,
      failed,
      send: message => sent.push(message.type),
    })
  return { connection, journal, sent, failed, start }
}
const candidate = (name: string): RtcSignal => ({ type: 'candidate', label: 0, id: null, candidate: name })

// 'one' and 'two' are held back until the offer is set, then added before the answer is sent;
// 'three' finds a remote description and is added directly.
it('queues early messages', async () => {
  const { journal, sent, failed, start } = fakeConnection()
  const { receive } = start(false)
  receive(candidate('one'))
  receive(candidate('two'))
  receive({ type: 'offer', sdp: '' })
  receive(candidate('three'))
  await vi.waitFor(() => expect(journal).toEqual(['offer', 'one', 'two', 'three']))
  expect(sent).toEqual(['answer'])
  expect(failed).not.toHaveBeenCalled()
})

it('renegotiates after a change, and accepts one offer when both sides send one', async () => {
  const side = (isInitiator: boolean) => {
    const { start, ...fake } = fakeConnection()
    return { ...fake, ...start(isInitiator) }
  }
  const first = side(true)
  const second = side(false)
  // A complete first round for each side, since a handler for renegotiation is set at the end of
  // it.
  first.start()
  first.receive({ type: 'answer', sdp: '' })
  second.receive({ type: 'offer', sdp: '' })
  await vi.waitFor(() => expect([first.connection.onnegotiationneeded, second.connection.onnegotiationneeded]).not.toContain(null))

  for (const side of [first, second]) {
    // The side's own offer is queued before the received one, so that one finds the state
    // 'have-local-offer', and the two cross.
    side.connection.onnegotiationneeded!()
    side.receive({ type: 'offer', sdp: '' })
  }
  await vi.waitFor(() => expect(second.sent).toEqual(['answer', 'offer', 'answer']))
  // The initiator keeps to its own offer and sends no answer, while the other side gives way and
  // answers.
  expect(first.sent).toEqual(['offer', 'offer'])
})

it('reports a failed negotiation', async () => {
  const { failed, start } = fakeConnection()
  // The error arises in a queued task, so it arrives through `failed`; `receive` itself doesn't
  // throw.
  start(false).receive({ type: 'offer', sdp: 'broken' })
  await vi.waitFor(() => expect(failed).toHaveBeenCalledOnce())
})
