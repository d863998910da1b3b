/*
 * Tests holdCall from the called user's side, with a fake log and a fake session that note what
 * reaches them. ringing() builds the call and returns it together with these notes. Events go in
 * through `happen`, or through the session's `tell`, as they would from a real connection. Timers
 * are fake, so the waits between reports and the time limits of phases pass without delay.
 */
import type { SessionSettings } from './session/videoChatRtc'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from '@/core/server/server'
import { type CallWorld, holdCall } from './heldCall'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const id = 7 as never
const userId = 'B' as never

/** A call on the called user's side; the log answers as told, then as it should. */
function ringing(...answers: (Error | undefined)[]) {
  const reports: string[] = []
  const phases: string[] = []
  const received: string[] = []
  const report = (outcome: string) => () => {
    reports.push(outcome)
    // Each report uses up one answer; undefined, or an empty list, means success.
    const failure = answers.shift()
    return failure ? Promise.reject(failure) : Promise.resolve()
  }
  let session: SessionSettings | undefined
  const held = holdCall(
    { isCalling: false, userId, request: {}, moduleCode: 'maintenance', videoChatId: id },
    {
      log: Object.fromEntries(['answered', 'ended', 'rejected'].map(outcome => [outcome, report(outcome)])) as unknown as CallWorld['log'],
      send: () => undefined,
      warn: () => undefined,
      entered: phase => phases.push(phase),
      openSession: settings => {
        session = settings
        return { receiveMessage: (text: string) => received.push(text), close: () => undefined } as never
      },
    },
  )
  const answer = () => {
    held.happen({ type: 'answer' })
    // The session exists by now, because `happen` carries out its commands before it returns.
    session!.tell({ type: 'captured' })
  }
  return { ...held, reports, phases, received, answer }
}

it("reports in order, again while the log can't be reached, and not again what it refuses", async () => {
  const { reports, answer, happen } = ringing(new ServerError(-1), new ServerError(503), undefined, new ServerError(404))
  answer()
  happen({ type: 'hangUp' })
  // Less than the 5000 ms between two tries, so there is one report so far. The second try fails
  // with 503 and the third succeeds; then 'ended' gets a 404, which isn't tried again.
  await vi.advanceTimersByTimeAsync(4000)
  expect(reports).toEqual(['answered'])
  await vi.advanceTimersByTimeAsync(60_000)
  expect(reports).toEqual(['answered', 'answered', 'answered', 'ended'])
})

it('leaves the screen once, and nothing pending revives it', async () => {
  const { phases, answer, happen } = ringing()
  answer()
  await vi.advanceTimersByTimeAsync(1000)
  happen({ type: 'hangUp' })
  happen({ type: 'closed' })
  await vi.advanceTimersByTimeAsync(1000)
  // Comes after the hanging up, and must not add a phase to the list.
  happen({ type: 'received', from: userId, signal: { type: 'ignore', videoChatId: id } })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(phases).toEqual(['ringing', 'opening', 'accepted', 'ended', 'gone'])
})

it('hands each handshake message on once', () => {
  const { received, answer, happen } = ringing()
  answer()
  for (const data of ['one', 'one', 'two'])
    happen({ type: 'received', from: userId, signal: { type: 'phonertc_handshake', data, videoChatId: id } })
  expect(received).toEqual(['one', 'two'])
})
