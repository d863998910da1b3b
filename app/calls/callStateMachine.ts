import type { CallSignal, VideoCallInfo, VideoChatId } from './records'

/**
 * The state machine of a call on one side:
 * the caller goes `starting` (the log makes its record), `calling`, `opening` (his camera), `connecting`, `talking`;
 * the called user `ringing`, `opening`, `accepted`, `connecting`, `talking`; and both end `ended`, then `gone`.
 */
export type Phase = 'starting' | 'calling' | 'ringing' | 'opening' | 'accepted' | 'connecting' | 'talking' | 'ended' | 'gone'

export interface Call extends VideoCallInfo {
  phase: Phase
  /** The other user isn't connected, or doesn't answer. */
  isUnavailable?: boolean
}

/** Timeouts of the phases in milliseconds. */
export const phaseTimeouts: Partial<Record<Phase, number>> = {
  starting: 20_000,
  calling: 60_000,
  // Longer than `calling`: only needed when the caller has lost the connection.
  ringing: 75_000,
  // Gives the caller's program time to open its camera, since older versions drop earlier handshake messages.
  accepted: 1500,
  // The other user may still have to allow the camera.
  connecting: 60_000,
  ended: 2000,
}

export type CallEvent =
  /** The timeout of the phase. */
  | { type: 'timeUp' }
  /** The log's answer to a new call. */
  | { type: 'logged'; videoChatId: VideoChatId }
  | { type: 'notLogged' }
  /** Actions of the user; `leave` when the page is closed. */
  | { type: 'answer' | 'hangUp' | 'leave' }
  /** A signal of any sender, not only of the other side. */
  | { type: 'received'; from: unknown; signal: CallSignal }
  /** From the signalling server: the other user isn't connected, the connection is lost, the user has connected from another device. */
  | { type: 'notAvailable' | 'offline' | 'takenOver' }
  /** Events of the media session. */
  | { type: 'captured' | 'connected' | 'closed' | 'broken' }
  | { type: 'notCaptured'; refused: boolean }

export type Outcome = 'answered' | 'rejected' | 'dropped' | 'busy' | 'unavailable' | 'ended'

export type Command =
  | { do: 'report'; outcome: Outcome; videoChatId: VideoChatId }
  | { do: 'send'; signal: CallSignal }
  /** Opens camera and microphone, then the connection to the other side. */
  | { do: 'openSession' }
  | { do: 'handshake'; data: string }
  /** Shows a warning; `text` is its text key. */
  | { do: 'warn'; text: string }

export interface Transition {
  call: Call
  commands: Command[]
}

export const isOver = ({ phase }: Call) => phase === 'ended' || phase === 'gone'

/** The call was answered, though the video connection may not be open yet. */
export const isInProgress = ({ phase, isCalling }: Call) =>
  ['accepted', 'connecting', 'talking'].includes(phase) || (phase === 'opening' && isCalling)

export const startCall = (info: VideoCallInfo): Call => ({ ...info, phase: info.isCalling ? 'starting' : 'ringing' })

/** Returns the state of the call after an event, and the commands to run. */
export function transition(call: Call, event: CallEvent): Transition {
  const { phase, isCalling, userId, videoChatId, request, moduleCode } = call

  const become = (phase: Phase, ...commands: Command[]): Transition => ({ call: { ...call, phase }, commands })
  const stay = (...commands: Command[]) => become(phase, ...commands)
  const report = (outcome: Outcome): Command[] => (videoChatId === undefined ? [] : [{ do: 'report', outcome, videoChatId }])
  /** Without an id from the log, the other side hasn't been called yet. */
  const signal = (type: 'answer' | 'ignore' | 'end'): Command[] =>
    videoChatId === undefined ? [] : [{ do: 'send', signal: { type, videoChatId } }]
  const warn = (text: string): Command => ({ do: 'warn', text })

  /** An answered call is logged as ended, any other one with the given outcome. */
  const end = (unanswered: Outcome, ...commands: Command[]) =>
    become('ended', ...report(isInProgress(call) ? 'ended' : unanswered), ...commands)
  const isMissed = (step: Transition): Transition => ({ ...step, call: { ...step.call, isUnavailable: true } })
  const giveUp = isCalling ? 'dropped' : 'unavailable'

  if (isOver(call)) {
    // The user hung up before the log answered: nobody is called.
    if (event.type === 'logged') return stay({ do: 'report', outcome: 'dropped', videoChatId: event.videoChatId })
    return event.type === 'timeUp' ? become('gone') : stay()
  }

  switch (event.type) {
    case 'logged': {
      const { videoChatId } = event
      return {
        call: { ...call, videoChatId, phase: 'calling' },
        commands: [{ do: 'send', signal: { type: 'call', request, videoChatId, moduleCode } }],
      }
    }
    case 'notLogged':
      return become('ended')

    case 'answer':
      return phase === 'ringing' ? become('opening', { do: 'openSession' }) : stay()
    case 'hangUp':
      return end(isCalling ? 'dropped' : 'rejected', ...(isInProgress(call) ? signal('end') : []), ...signal('ignore'))
    case 'leave':
      return end(giveUp, ...signal('ignore'))

    case 'captured':
      return isCalling ? become('connecting') : become('accepted', ...report('answered'))
    case 'notCaptured':
      return end('rejected', ...signal('ignore'), warn(event.refused ? 'camera_permission' : 'videocamera_error'))
    case 'connected':
      return become('talking')
    case 'closed':
      return end(giveUp, ...signal('ignore'))
    case 'broken':
      return end(giveUp, ...signal('ignore'), warn(phase === 'talking' ? 'call_lost' : 'call_not_connected'))

    case 'offline':
      return end(giveUp, ...signal('ignore'), warn('call_lost'))
    case 'takenOver':
      return end(giveUp, { do: 'send', signal: { type: 'stopVideoCall' } })
    case 'notAvailable':
      // The server doesn't say which user isn't available, so this only counts in phases that wait for an answer.
      return ['starting', 'ringing', 'talking'].includes(phase) ? stay() : isMissed(become('ended', ...report('unavailable')))

    case 'timeUp':
      if (phase === 'starting') return become('ended', warn('call_not_connected'))
      if (phase === 'accepted') return become('connecting', ...signal('answer'))
      if (phase === 'connecting') return end('ended', ...signal('ignore'), warn('call_not_connected'))
      return isMissed(end('unavailable', ...signal('ignore')))

    case 'received': {
      const { from, signal } = event
      const isAboutThis =
        from === userId && phase !== 'starting' && (signal.videoChatId === undefined || signal.videoChatId === videoChatId)
      if (!isAboutThis) return stay()
      if (signal.type === 'ignore') return become('ended', ...(isInProgress(call) ? report('ended') : []))
      if (signal.type === 'stopVideoCall') return end('unavailable')
      if (signal.type === 'phonertc_handshake') return stay({ do: 'handshake', data: signal.data })
      if (signal.type === 'answer' && phase === 'calling') return become('opening', { do: 'openSession' })
      if (signal.type === 'busy' && phase === 'calling') return become('ended', ...report('busy'), warn('busy_user'))
      return stay()
    }
  }
}
