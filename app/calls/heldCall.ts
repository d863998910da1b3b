import type { CallSignal, VideoCallInfo, VideoChatId } from './records'
import type { Session, SessionSettings } from './session/videoChatRtc'
import type { VideoChatLog } from './VideoChatService'
import { shallowRef } from 'vue'
import { reported, ServerError } from '@/core/server/server'
import { type Call, type CallEvent, type Command, limits, type Outcome, type Phase, react, startCall } from './callSteps'

/** What a call needs around it. */
export interface CallWorld {
  log: VideoChatLog
  /** To the other side. */
  send: (signal: CallSignal) => void
  openSession: (settings: SessionSettings) => Session
  /** Tells the user, by the key of a text. */
  warn: (text: string) => void
  entered: (phase: Phase) => void
}

export interface HeldCall {
  readonly id: symbol
  readonly call: Call
  /** From the moment on in which the camera is opened. */
  readonly session: Session | undefined
  happen: (event: CallEvent) => void
}

const retryAfter = 5000
const mostTries = 60

const isUnreachable = (error: unknown) => error instanceof ServerError && (error.status < 0 || error.status >= 500)

/** Runs the state machine of a call: carries out its commands, and feeds their results back as events. */
export function holdCall(info: VideoCallInfo, { log, send, openSession, warn, entered }: CallWorld): HeldCall {
  const call = shallowRef(startCall(info))
  const session = shallowRef<Session>()
  const handshakes = new Set<string>()
  let timer: ReturnType<typeof setTimeout> | undefined
  let reports = Promise.resolve()

  /** Until the log knows, the call would stand there as still going on. */
  async function report(outcome: Outcome, id: VideoChatId) {
    for (let tries = 1; tries <= mostTries; tries++) {
      try {
        await log[outcome](id)
        return
      } catch (error) {
        reported(error)
        if (!isUnreachable(error)) return
      }
      await new Promise(resolve => setTimeout(resolve, retryAfter))
    }
  }

  function carryOut(command: Command) {
    switch (command.do) {
      case 'report': {
        const { outcome, videoChatId } = command
        // In their order, since the last one holds.
        reports = reports.then(() => report(outcome, videoChatId))
        return
      }
      case 'send':
        return send(command.signal)
      case 'warn':
        return warn(command.text)
      case 'openSession':
        session.value = openSession({
          isInitiator: info.isCalling,
          tell: happen,
          lost: kind => warn(kind === 'video' ? 'videocamera_error' : 'microphone_error'),
          sendMessage: message => send({ type: 'phonertc_handshake', data: JSON.stringify(message), videoChatId: call.value.videoChatId }),
        })
        return
      case 'handshake':
        // The server may deliver one twice.
        if (!session.value || handshakes.has(command.data)) return
        handshakes.add(command.data)
        session.value.receiveMessage(command.data)
    }
  }

  function enter(phase: Phase) {
    clearTimeout(timer)
    if (phase in limits) timer = setTimeout(() => happen({ type: 'timeUp' }), limits[phase])
    if (phase === 'ended') session.value?.close()
    entered(phase)
  }

  function happen(event: CallEvent) {
    const { phase } = call.value
    const { call: next, commands } = react(call.value, event)
    call.value = next
    commands.forEach(carryOut)
    if (next.phase !== phase) enter(next.phase)
  }

  enter(call.value.phase)
  if (info.isCalling) {
    log.started(info.request.chat?.id ?? null, info.userId).then(
      ({ id }) => happen({ type: 'logged', videoChatId: id }),
      (error: unknown) => {
        happen({ type: 'notLogged' })
        reported(error)
      },
    )
  }

  return {
    id: Symbol('call'),
    get call() {
      return call.value
    },
    get session() {
      return session.value
    },
    happen,
  }
}
