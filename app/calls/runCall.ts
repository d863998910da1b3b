/*
 * Connects the pure steps of a call with its surroundings. Events from the user, the log, the
 * session and the timer all enter through dispatch(), which asks transition() for the next state
 * and for commands, stores the state, executes the commands and then enters the phase if it has
 * changed. Reports to the log run in a queue of their own, so dispatch() doesn't wait for them.
 */
import type { CallSignal, VideoCallInfo, VideoChatId } from './records'
import type { Session, SessionSettings } from './session/videoChatRtc'
import type { VideoChatLog } from './VideoChatService'
import { shallowRef } from 'vue'
import { reported, ServerError } from '@/core/server/server'
import { type Call, type CallEvent, type Command, phaseTimeouts, type Outcome, type Phase, transition, startCall } from './callStateMachine'

/** Dependencies of a call, replaced in tests. */
export interface CallEnvironment {
  log: VideoChatLog
  send: (signal: CallSignal) => void
  openSession: (settings: SessionSettings) => Session
  /** Shows a warning; `text` is its text key. */
  warn: (text: string) => void
  onPhase: (phase: Phase) => void
}

export interface RunningCall {
  readonly id: symbol
  readonly call: Call
  /** Undefined until the call is answered. */
  readonly session: Session | undefined
  dispatch: (event: CallEvent) => void
}

/**
 * In milliseconds: 60 tries with 5 seconds after each make about five minutes, plus the time of
 * the requests.
 */
const retryAfter = 5000
const mostTries = 60

/**
 * A status of -1 or 503 is worth another try; a 404, or an error of another class, is not.
 */
const isUnreachable = (error: unknown) => error instanceof ServerError && (error.status < 0 || error.status >= 500)

/** Runs the state machine of a call: carries out its commands, and feeds their results back as events. */
export function runCall(info: VideoCallInfo, { log, send, openSession, warn, onPhase }: CallEnvironment): RunningCall {
  const call = shallowRef(startCall(info))
  const session = shallowRef<Session>()
  const handshakes = new Set<string>()
  let timer: ReturnType<typeof setTimeout> | undefined
  let reports = Promise.resolve()

  /** Retries, since the call would otherwise stay open in the log. */
  async function report(outcome: Outcome, id: VideoChatId) {
    // Returns normally after a refusal or the last try too, so that the next report in the queue
    // gets its turn.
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

  function execute(command: Command) {
    switch (command.do) {
      case 'report': {
        const { outcome, videoChatId } = command
        // One after the other, since the last report counts.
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
          onEvent: dispatch,
          onLost: kind => warn(kind === 'video' ? 'videocamera_error' : 'microphone_error'),
          // Reads the id at each sending, because the caller's side may get it after the session
          // was opened.
          sendMessage: message => send({ type: 'phonertc_handshake', data: JSON.stringify(message), videoChatId: call.value.videoChatId }),
        })
        return
      case 'handshake':
        // The server may deliver a message twice.
        if (!session.value || handshakes.has(command.data)) return
        // Remembered once there is a session to take it; a message that came earlier was dropped,
        // and counts as new if it is delivered again.
        handshakes.add(command.data)
        session.value.receiveMessage(command.data)
    }
  }

  function enter(phase: Phase) {
    // Comes first, or the limit of the phase just left would send 'timeUp' into the new one. A
    // phase without a timeout gets no timer.
    clearTimeout(timer)
    if (phase in phaseTimeouts) timer = setTimeout(() => dispatch({ type: 'timeUp' }), phaseTimeouts[phase])
    if (phase === 'ended') session.value?.close()
    onPhase(phase)
  }

  function dispatch(event: CallEvent) {
    const { phase } = call.value
    const { call: next, commands } = transition(call.value, event)
    // Stored before the commands run, since they may read the current call, as sendMessage does.
    call.value = next
    commands.forEach(execute)
    // An event that leaves the phase as it is doesn't restart the timer.
    if (next.phase !== phase) enter(next.phase)
  }

  // The first phase isn't the result of an event, so its timer and its announcement are started
  // here.
  enter(call.value.phase)
  if (info.isCalling) {
    log.started(info.request.chat?.id ?? null, info.userId).then(
      ({ id }) => dispatch({ type: 'logged', videoChatId: id }),
      (error: unknown) => {
        dispatch({ type: 'notLogged' })
        reported(error)
      },
    )
  }

  return {
    id: Symbol('call'),
    // Getters, so that readers see the current value and Vue can track it. Spreading the object
    // would freeze the value of that moment.
    get call() {
      return call.value
    },
    get session() {
      return session.value
    },
    dispatch,
  }
}
