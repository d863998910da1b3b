/*
 * Tests the state machine without timers, sockets or a camera, by feeding events to transition and
 * looking at the returned phase and commands. Tables check single sequences for the caller and the
 * called user. The last test instead models two programs, the signals between them and the log,
 * and explores the orders in which their events can happen. There, commands become queued signals
 * and requests, whose delivery is again an event, until nothing more can happen.
 */
import type { CallSignal, VideoChatId } from './records'
import { describe, expect, it } from 'vitest'
import { type Call, type CallEvent, type Command, isOver, transition, startCall } from './callStateMachine'

const id = (value: number) => value as unknown as VideoChatId
const vrkId = (name: string) => name as unknown as Call['userId']
const request = {}
const info = { request, moduleCode: 'maintenance', userId: vrkId('B') } as const
const caller = () => startCall({ ...info, isCalling: true })
/**
 * The called user knows the id from the start, as it comes with the signal; a caller has none
 * until the logged event.
 */
const called = () => startCall({ ...info, isCalling: false, videoChatId: id(7) })
const from = (sender: string, signal: CallSignal): CallEvent => ({ type: 'received', from: sender, signal })

/** Phase of a call after some events, and the commands of the last one, such as `ended | report dropped 7 | send ignore`. */
function after(call: Call, ...events: (CallEvent | CallEvent['type'])[]) {
  let commands: Command[] = []
  // Each event starts from the call that the previous one returned, and the commands are
  // overwritten, so only the last event's remain. A plain string stands for an event without
  // further data.
  for (const event of events) ({ call, commands } = transition(call, typeof event === 'string' ? ({ type: event } as CallEvent) : event))
  const words = commands.map(command => {
    if (command.do === 'report') return `report ${command.outcome} ${command.videoChatId}`
    if (command.do === 'send') return `send ${command.signal.type}`
    return command.do === 'warn' ? `warn ${command.text}` : command.do
  })
  // For a caller after logged and timeUp, this gives "ended, unavailable | report unavailable 7 |
  // send ignore".
  return [call.phase + (call.isUnavailable ? ', unavailable' : ''), ...words].join(' | ')
}

const logged: CallEvent = { type: 'logged', videoChatId: id(7) }
const answered = from('B', { type: 'answer', videoChatId: id(7) })
const ignored = from('B', { type: 'ignore', videoChatId: id(7) })
const refused: CallEvent = { type: 'notCaptured', refused: true }
/**
 * Leads a caller through calling, opening and connecting to talking.
 */
const atWork = [logged, answered, 'captured', 'connected'] as const

describe('the caller', () => {
  // The order of commands counts as well. In the case where the log answers after timeUp, the call
  // is already ended without an id, so the report takes the 7 from the late event itself and
  // nobody is called.
  it.each<[string, Parameters<typeof after>[1][], string]>([
    ['rings once the log has a record', [logged], 'calling | send call'],
    ["ends when the log can't create one", ['notLogged'], 'ended'],
    ["gives up when the log doesn't answer", ['timeUp', logged], 'ended | report dropped 7'],
    ["doesn't ring after hanging up before that, and is logged", ['hangUp', logged], 'ended | report dropped 7'],
    ['opens the camera when the other side answers', [logged, answered], 'opening | openSession'],
    ['connects', [logged, answered, 'captured'], 'connecting'],
    ['cancels', [logged, 'hangUp'], 'ended | report dropped 7 | send ignore'],
    ['is rejected', [logged, ignored], 'ended'],
    [
      'is told that the other side is busy',
      [logged, from('B', { type: 'busy', videoChatId: id(7) })],
      'ended | report busy 7 | warn busy_user',
    ],
    ['is told that the other side is not connected', [logged, 'notAvailable'], 'ended, unavailable | report unavailable 7'],
    ['gives up when nobody answers', [logged, 'timeUp'], 'ended, unavailable | report unavailable 7 | send ignore'],
    ['may not use the camera', [logged, answered, refused], 'ended | report ended 7 | send ignore | warn camera_permission'],
    [
      'finds the camera in use',
      [logged, answered, { type: 'notCaptured', refused: false }],
      'ended | report ended 7 | send ignore | warn videocamera_error',
    ],
    ['gets no connection', [logged, answered, 'captured', 'timeUp'], 'ended | report ended 7 | send ignore | warn call_not_connected'],
    ['hangs up', [...atWork, 'hangUp'], 'ended | report ended 7 | send end | send ignore'],
    ['loses the signalling while calling', [logged, 'offline'], 'ended | report dropped 7 | send ignore | warn call_lost'],
    ['goes to another device', [logged, 'takenOver'], 'ended | report dropped 7 | send stopVideoCall'],
    ['calls somebody who goes to another device', [logged, from('B', { type: 'stopVideoCall' })], 'ended | report unavailable 7'],
    ['loses the other side when its page closes', [...atWork, 'closed'], 'ended | report ended 7 | send ignore'],
    ['ignores events after the end', [logged, 'hangUp', 'timeUp', answered], 'gone'],
  ])('%s', (_, events, outcome) => expect(after(caller(), ...events)).toBe(outcome))
})

describe('the called user', () => {
  // The answer is spread over three events: answer opens the camera, captured reports it to the
  // log, and the timeout of accepted sends it to the caller. A hang-up between the last two
  // therefore counts as ended, not as rejected.
  it.each<[string, Parameters<typeof after>[1][], string]>([
    ['answers once', ['answer', 'answer'], 'opening'],
    ['has answered when the camera is open', ['answer', 'captured'], 'accepted | report answered 7'],
    ['tells the caller a moment later', ['answer', 'captured', 'timeUp'], 'connecting | send answer'],
    ['hangs up within that moment', ['answer', 'captured', 'hangUp'], 'ended | report ended 7 | send end | send ignore'],
    ['rejects', ['hangUp'], 'ended | report rejected 7 | send ignore'],
    ['may not use the camera', ['answer', refused], 'ended | report rejected 7 | send ignore | warn camera_permission'],
    ['stops ringing when the caller cancels', [ignored], 'ended'],
    ['stops ringing when the caller has disconnected silently', ['timeUp'], 'ended, unavailable | report unavailable 7 | send ignore'],
    ['answers a caller who has left', ['answer', 'captured', 'timeUp', 'notAvailable'], 'ended, unavailable | report unavailable 7'],
    ['closes the page while it rings', ['leave'], 'ended | report unavailable 7 | send ignore'],
  ])('%s', (_, events, outcome) => expect(after(called(), ...events)).toBe(outcome))
})

it('ignores signals of other users and other calls', () => {
  for (const type of ['answer', 'ignore', 'busy', 'stopVideoCall'] as const) {
    expect(after(caller(), logged, from('C', { type })), type).toBe('calling')
    // Id 8 belongs to another call than 7. A stopVideoCall is left out because it is sent without
    // an id and so applies to whatever call there is with that sender.
    if (type !== 'stopVideoCall') expect(after(caller(), logged, from('B', { type, videoChatId: id(8) })), type).toBe('calling')
    // The other side doesn't know this call yet, so its signal belongs to another one.
    expect(after(caller(), from('B', { type })), type).toBe('starting')
  }
  expect(after(called(), answered), 'only a caller is answered').toBe('ringing')
  expect(after(caller(), ...atWork, answered), 'a call is answered once').toBe('talking')
  expect(after(caller(), ...atWork, 'notAvailable'), 'the other side is connected').toBe('talking')
  expect(after(called(), 'notAvailable'), 'that was somebody else').toBe('ringing')
})

type Side = 'A' | 'B'

/** The state of both programs, of the signalling server and of the log. */
interface World {
  /**
   * B is missing until the call signal reaches him.
   */
  sides: { A?: Call; B?: Call }
  /** Queued signals to each side. */
  mail: Record<Side, CallSignal[]>
  /** Queued requests of each side to the log. */
  asked: Record<Side, string[]>
  /**
   * Undefined until the log has handled the caller's first request, then PENDING.
   */
  log?: string
  /** Each user ends the call at most once, and `isAway` if he can't be reached afterwards. */
  hasActed: Record<Side, boolean>
  isAway: Record<Side, boolean>
  /** A timeout was needed to end the call. */
  waited: boolean
}

/**
 * Final statuses by reported outcome, except for answered, which leaves the entry open for a later
 * report.
 */
const statusAfter: Record<string, string> = {
  answered: 'IN_PROGRESS',
  rejected: 'REJECTED',
  dropped: 'DROPPED',
  busy: 'MISSED',
  unavailable: 'MISSED',
  ended: 'CONCLUDED',
}
const otherOf = (side: Side): Side => (side === 'A' ? 'B' : 'A')

function dispatch(world: World, side: Side, event: CallEvent) {
  if (!world.sides[side]) return
  const { call, commands } = transition(world.sides[side], event)
  world.sides[side] = call
  // Other commands need no queue here: the camera, for example, is covered by the events that are
  // possible in the opening phase.
  for (const command of commands) {
    if (command.do === 'report') world.asked[side].push(command.outcome)
    if (command.do === 'send') world.mail[otherOf(side)].push(command.signal)
  }
}

function deliver(world: World, side: Side) {
  const signal = world.mail[side].shift()!
  const sender = otherOf(side)
  // A user who is away gets nothing. The sender learns of it for a call or an answer, while other
  // signals are lost silently.
  if (world.isAway[side]) return ['call', 'answer'].includes(signal.type) && dispatch(world, sender, { type: 'notAvailable' })
  // Only the first signal creates a call on this side; the sender becomes its other user, whose
  // signals it accepts from then on.
  if (signal.type === 'call') world.sides[side] = startCall({ ...signal, isCalling: false, userId: vrkId(sender) })
  else dispatch(world, side, from(sender, signal))
}

function answerRequest(world: World, side: Side) {
  // Requests of one side are handled in their order, but those of the two sides can interleave.
  // Both may report an end: the first one closes the entry, and later ones change nothing. After
  // dropped, for instance, a late ended leaves DROPPED.
  const outcome = world.asked[side].shift()!
  if (outcome === 'started') {
    world.log = 'PENDING'
    // Also happens when the caller has already hung up; his call then queues a dropped report,
    // which closes the new entry.
    dispatch(world, side, logged)
  } else if (world.log === 'PENDING' || world.log === 'IN_PROGRESS') world.log = statusAfter[outcome]
}

/** All events that can happen next. */
function possibilities({ sides, mail, asked, hasActed }: World) {
  // Functions of a world rather than of the one examined here, because each is applied to a copy
  // of its own.
  const all: ((world: World) => void)[] = []
  for (const side of ['A', 'B'] as const) {
    if (mail[side].length) all.push(world => deliver(world, side))
    if (asked[side].length) all.push(world => answerRequest(world, side))
    const call = sides[side]
    // Comes after the queues, since signals and requests of an ended call still have to be worked
    // off.
    if (!call || isOver(call)) continue

    const may = (event: CallEvent) => all.push(world => dispatch(world, side, event))
    if (call.phase === 'ringing') may({ type: 'answer' })
    // This timeout is a regular step, which sends the answer to the caller, so it is possible at
    // any time in this phase.
    if (call.phase === 'accepted') may({ type: 'timeUp' })
    if (call.phase === 'opening') [{ type: 'captured' } as const, refused].forEach(may)
    // A connection needs both ends, so the other side must have got as far, or be talking already.
    if (call.phase === 'connecting' && ['connecting', 'talking'].includes(sides[otherOf(side)]?.phase ?? '')) may({ type: 'connected' })
    if (!hasActed[side]) {
      // All four end a running call. After a hang-up the user can still be reached; after the
      // others he can't.
      for (const type of ['hangUp', 'leave', 'takenOver', 'offline'] as const) {
        all.push(world => {
          world.hasActed[side] = true
          world.isAway[side] = type !== 'hangUp'
          dispatch(world, side, { type })
        })
      }
    }
  }
  return all
}

it('ends for both sides and in the log, in every possible order of events', () => {
  const none = () => ({ A: [], B: [] })
  const both = () => ({ A: false, B: false })
  // The search starts when the caller has just asked the log for a record, before the other side
  // knows anything.
  const open: World[] = [
    { sides: { A: caller() }, mail: none(), asked: { ...none(), A: ['started'] }, hasActed: both(), isAway: both(), waited: false },
  ]
  const seen = new Set<string>()
  // Log statuses of the worlds in which nothing more can happen. An entry left at PENDING or
  // IN_PROGRESS would show up here and fail the comparison at the end.
  const endings = new Set<string>()
  while (open.length) {
    const world = open.pop()!
    // Different orders often lead to the same world. Equal text marks it as done, so it is
    // explored once, which keeps the search from repeating whole branches.
    const key = JSON.stringify(world)
    if (seen.has(key)) continue
    seen.add(key)

    const next = possibilities(world)
    const waiting = (['A', 'B'] as const).filter(side => world.sides[side] && !isOver(world.sides[side]))
    if (!next.length)
      next.push(
        ...waiting.map(side => (later: World) => {
          later.waited = true
          dispatch(later, side, { type: 'timeUp' })
        }),
      )
    if (!next.length) endings.add(`${world.log}${world.waited ? ' after a wait' : ''}`)
    for (const take of next) {
      // The step changes the world it gets, so without a copy the alternatives would affect one
      // another.
      const later = structuredClone(world)
      take(later)
      open.push(later)
    }
  }
  // No log entry stays open, and nobody has to wait for a timeout.
  expect([...endings].sort()).toEqual(['CONCLUDED', 'DROPPED', 'MISSED', 'REJECTED'])
})
