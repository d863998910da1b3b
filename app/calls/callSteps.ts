import type { CallSignal, VideoCallInfo, VideoChatId } from './records'

/**
 * The state machine of a call on one side:
 * the caller goes `starting` (the log makes its record), `calling`, `opening` (his camera), `connecting`, `talking`;
 * the called user `ringing`, `opening`, `accepted`, `connecting`, `talking`; and both end `ended`, then `gone`.
 */
export type Phase = 'starting' | 'calling' | 'ringing' | 'opening' | 'accepted' | 'connecting' | 'talking' | 'ended' | 'gone'

export interface Call extends VideoCallInfo {
  phase: Phase
  /** The other user isn't there, or doesn't answer. */
  isUnavailable?: boolean
}

/** How long a phase lasts when nothing else happens, in milliseconds. */
export const limits: Partial<Record<Phase, number>> = {
  starting: 20_000,
  calling: 60_000,
  // The caller gives up first, and says so; this is for one who can't.
  ringing: 75_000,
  // Programs that don't keep early handshake messages have their camera open by then.
  accepted: 1500,
  // The other side may still be asked whether its camera may be used.
  connecting: 60_000,
  ended: 2000,
}

export type CallEvent =
  /** The phase has lasted as long as it may. */
  | { type: 'timeUp' }
  /** What the log has answered to a new call. */
  | { type: 'logged'; videoChatId: VideoChatId }
  | { type: 'notLogged' }
  /** What the user does; `leave` is a page that closes. */
  | { type: 'answer' | 'hangUp' | 'leave' }
  /** A signal, whoever sent it. */
  | { type: 'received'; from: unknown; signal: CallSignal }
  /** What becomes of the way to the other side: he isn't there, the connection is lost, the user has gone to another device. */
  | { type: 'notAvailable' | 'offline' | 'takenOver' }
  /** What the session tells. */
  | { type: 'captured' | 'connected' | 'closed' | 'broken' }
  | { type: 'notCaptured'; refused: boolean }

export type Outcome = 'answered' | 'rejected' | 'dropped' | 'busy' | 'unavailable' | 'ended'

export type Command =
  | { do: 'report'; outcome: Outcome; videoChatId: VideoChatId }
  | { do: 'send'; signal: CallSignal }
  /** Opens camera and microphone, then the connection to the other side. */
  | { do: 'openSession' }
  | { do: 'handshake'; data: string }
  /** Tells the user why, by the key of a text. */
  | { do: 'warn'; text: string }

export interface Step {
  call: Call
  commands: Command[]
}

export const isOver = ({ phase }: Call) => phase === 'ended' || phase === 'gone'

/** Both users have agreed to the call, whether they see each other yet or not. */
export const isInProgress = ({ phase, isCalling }: Call) =>
  ['accepted', 'connecting', 'talking'].includes(phase) || (phase === 'opening' && isCalling)

export const startCall = (info: VideoCallInfo): Call => ({ ...info, phase: info.isCalling ? 'starting' : 'ringing' })

/** What an event makes of a call, and what is to be done about it. */
export function react(call: Call, event: CallEvent): Step {
  const { phase, isCalling, userId, videoChatId, request, moduleCode } = call

  const become = (phase: Phase, ...commands: Command[]): Step => ({ call: { ...call, phase }, commands })
  const stay = (...commands: Command[]) => become(phase, ...commands)
  const report = (outcome: Outcome): Command[] => (videoChatId === undefined ? [] : [{ do: 'report', outcome, videoChatId }])
  /** Until the log has answered, the other side has heard of nothing. */
  const tell = (type: 'answer' | 'ignore' | 'end'): Command[] =>
    videoChatId === undefined ? [] : [{ do: 'send', signal: { type, videoChatId } }]
  const warn = (text: string): Command => ({ do: 'warn', text })

  /** An answered call counts as ended, whoever ends it; of any other the log learns from the side that does. */
  const end = (unanswered: Outcome, ...commands: Command[]) =>
    become('ended', ...report(isInProgress(call) ? 'ended' : unanswered), ...commands)
  const isMissed = (step: Step): Step => ({ ...step, call: { ...step.call, isUnavailable: true } })
  const giveUp = isCalling ? 'dropped' : 'unavailable'

  if (isOver(call)) {
    // Somebody who has hung up by now doesn't let the other's phone ring.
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
      return end(isCalling ? 'dropped' : 'rejected', ...(isInProgress(call) ? tell('end') : []), ...tell('ignore'))
    case 'leave':
      return end(giveUp, ...tell('ignore'))

    case 'captured':
      return isCalling ? become('connecting') : become('accepted', ...report('answered'))
    case 'notCaptured':
      return end('rejected', ...tell('ignore'), warn(event.refused ? 'camera_permission' : 'videocamera_error'))
    case 'connected':
      return become('talking')
    case 'closed':
      return end(giveUp, ...tell('ignore'))
    case 'broken':
      return end(giveUp, ...tell('ignore'), warn(phase === 'talking' ? 'call_lost' : 'call_not_connected'))

    case 'offline':
      return end(giveUp, ...tell('ignore'), warn('call_lost'))
    case 'takenOver':
      return end(giveUp, { do: 'send', signal: { type: 'stopVideoCall' } })
    case 'notAvailable':
      // It names nobody: only who waits for an answer takes it for his own.
      return ['starting', 'ringing', 'talking'].includes(phase) ? stay() : isMissed(become('ended', ...report('unavailable')))

    case 'timeUp':
      if (phase === 'starting') return become('ended', warn('call_not_connected'))
      if (phase === 'accepted') return become('connecting', ...tell('answer'))
      if (phase === 'connecting') return end('ended', ...tell('ignore'), warn('call_not_connected'))
      return isMissed(end('unavailable', ...tell('ignore')))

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
