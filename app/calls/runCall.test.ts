/*
 * Tests runCall with an incoming call whose surroundings are fakes. ringing() records the reports
 * to the log, the phases and the handshake messages handed to the session, and the tests compare
 * these lists as a whole, so order and repetitions count. The clock is fake and moves when a test
 * advances it, which makes the retries and phase timeouts predictable.
 */
import type { SessionSettings } from './session/videoChatRtc'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from '@/core/server/server'
import { type CallEnvironment, runCall } from './runCall'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const id = 7 as never
const userId = 'B' as never

/** An incoming call; the log fails with the given errors, then succeeds. */
function ringing(...answers: (Error | undefined)[]) {
  const reports: string[] = []
  const phases: string[] = []
  const received: string[] = []
  const report = (outcome: string) => () => {
    reports.push(outcome)
    // Taken in the order of the reports, whatever their outcome; once the list is used up, the log
    // succeeds.
    const failure = answers.shift()
    return failure ? Promise.reject(failure) : Promise.resolve()
  }
  let session: SessionSettings | undefined
  const runningCall = runCall(
    { isCalling: false, userId, request: {}, moduleCode: 'maintenance', videoChatId: id },
    {
      log: Object.fromEntries(
        ['answered', 'ended', 'rejected'].map(outcome => [outcome, report(outcome)]),
      ) as unknown as CallEnvironment['log'],
      send: () => undefined,
      warn: () => undefined,
      onPhase: phase => phases.push(phase),
      openSession: settings => {
        session = settings
        return { receiveMessage: (text: string) => received.push(text), close: () => undefined } as never
      },
    },
  )
  const answer = () => {
    runningCall.dispatch({ type: 'answer' })
    // Reported by the session, not by the user. `answer` has to be dispatched first, since that
    // opens the session and sets the variable.
    session!.onEvent({ type: 'captured' })
  }
  return { ...runningCall, reports, phases, received, answer }
}

it("reports in order, and retries while the log can't be reached, but not after a refusal", async () => {
  const { reports, answer, dispatch } = ringing(new ServerError(-1), new ServerError(503), undefined, new ServerError(404))
  answer()
  dispatch({ type: 'hangUp' })
  // The first try fails with -1 at once, and the next follows after 5000 ms, so 4000 ms show a
  // single report.
  await vi.advanceTimersByTimeAsync(4000)
  expect(reports).toEqual(['answered'])
  // Enough for the tries at 5 and 10 seconds, and for many more after the 404 if a refusal were
  // retried.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(reports).toEqual(['answered', 'answered', 'answered', 'ended'])
})

it('ends once, and ignores later events', async () => {
  const { phases, answer, dispatch } = ringing()
  answer()
  await vi.advanceTimersByTimeAsync(1000)
  dispatch({ type: 'hangUp' })
  // The connection's end follows the hanging up, and must not end the call a second time.
  dispatch({ type: 'closed' })
  await vi.advanceTimersByTimeAsync(1000)
  dispatch({ type: 'received', from: userId, signal: { type: 'ignore', videoChatId: id } })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(phases).toEqual(['ringing', 'opening', 'accepted', 'ended', 'gone'])
})

it('ignores repeated handshake messages', () => {
  const { received, answer, dispatch } = ringing()
  answer()
  for (const data of ['one', 'one', 'two'])
    dispatch({ type: 'received', from: userId, signal: { type: 'phonertc_handshake', data, videoChatId: id } })
  expect(received).toEqual(['one', 'two'])
})
