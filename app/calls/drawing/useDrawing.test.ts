/*
 * Runs one or two sides of a call against a fake session and an engine whose start each test
 * settles by hand. This lets a stop, a failure or the end of the call fall at a chosen moment of
 * loading. The real drawing service runs in between, and its state is shared by all sides, so the
 * scopes are stopped after each test to reset it.
 */
import type { Session } from '../session/videoChatRtc'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { replaceEngine } from './ARDrawingService'
import { useDrawing } from './useDrawing'

let engine = Promise.withResolvers<never>()
/**
 * Reads `engine` when called, so a test can put a new promise in place for the next start.
 */
const startEngine = vi.fn(() => engine.promise)
beforeEach(() => {
  engine = Promise.withResolvers()
  startEngine.mockClear()
  replaceEngine({ start: startEngine, pause: () => undefined, resume: () => undefined, stop: () => undefined })
})
const scopes: (() => void)[] = []
afterEach(() => scopes.splice(0).forEach(stop => stop()))

/** One side of a call; `said` are the commands that it has sent. */
function side(isCaller: boolean) {
  const said: string[] = []
  const session = {
    sendARdata: (text: string) => said.push(text),
    stopMediaTrack: () => said.push('(camera free)'),
    startAR: () => said.push('startAR'),
    stopAR: () => Promise.resolve(said.push('stopAR')),
  } as unknown as Session
  // `useDrawing` cleans up when its scope is disposed of; stopping the scope plays the end of the
  // call.
  const scope = effectScope()
  scopes.push(() => scope.stop())
  return { ...scope.run(() => useDrawing(session, isCaller))!, said, hears: (text: string) => session.dataCallback!(text) }
}
const canvas = {} as HTMLCanvasElement

it("draws on the caller's camera when both begin at once", async () => {
  const [caller, called] = [side(true), side(false)]
  void caller.start(canvas)
  void called.start(canvas)
  caller.hears('loadingAR')
  called.hears('loadingAR')
  // The caller ignores this, as his own camera is the one drawn on.
  caller.hears('stopAR')
  called.hears('startAR')
  await vi.waitFor(() => expect(called.said).toEqual(['(camera free)', 'loadingAR', 'stopAR', 'color:#cf4425']))
  expect([caller.drawing.on, called.drawing.on]).toEqual(['own', 'other'])
})

it('shows the plain camera again when the engine fails, or the user cancels', async () => {
  const { start, stop, drawing, said } = side(true)
  const first = start(canvas)
  engine.reject(new Error('No engine'))
  await first
  expect([drawing.on, said]).toEqual([undefined, ['(camera free)', 'loadingAR', 'stopAR']])

  engine = Promise.withResolvers()
  // Emptied in place, because the fake session goes on pushing to this same array.
  said.length = 0
  const second = start(canvas)
  await stop()
  engine.resolve({ hitTest: () => undefined } as never)
  await second
  expect(said).toEqual(['(camera free)', 'loadingAR', 'stopAR'])
})

it('starts one engine when the user stops and restarts while it is loading, and none after the call', async () => {
  const { start, stop, drawing, said } = side(true)
  const starts = [start(canvas)]
  // Stopping any earlier would make the first start return before it reaches the engine.
  await vi.waitFor(() => expect(startEngine).toHaveBeenCalled())
  await stop()
  starts.push(start(canvas))
  engine.resolve({ hitTest: () => undefined } as never)
  await Promise.all(starts)
  // Both starts wait for the same scene; the first to go on clears `isLoading`, and the other then
  // leaves without a second `startAR`.
  expect([startEngine.mock.calls.length, drawing.isLoading, said.filter(word => word === 'startAR')]).toEqual([1, false, ['startAR']])
  scopes.splice(0).forEach(end => end())

  // The call ends before the engine's code has loaded.
  void side(true).start(canvas)
  // Even a module that is already loaded is imported asynchronously, so the scope ends first and
  // `start` finds drawing switched off.
  scopes.splice(0).forEach(end => end())
  // Leaves time for the import to finish, or the check would pass before the engine could have
  // been called.
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(startEngine).toHaveBeenCalledOnce()
})

it('draws the commands of the other side, and ignores them when drawing is off', () => {
  const { hears, choose, draw, undo, erase, drawing, said } = side(true)
  for (const text of ['startAR', 'move:0.5,0.5', 'undo', 'nonsense']) hears(text)
  expect([drawing.on, said]).toEqual([undefined, []])
  hears('loadingAR')
  hears('startAR')
  choose('#242424')
  draw('start', [0.25, 0.5])
  undo()
  erase()
  // The first colour wasn't chosen by the user: the called side's `startAR` makes this side take
  // and send its default.
  expect(said).toEqual(['color:#cf4425', 'color:#242424', 'start:0.25,0.5', 'undo', 'erase'])
  hears('stopAR')
  expect(drawing.on).toBeUndefined()
})
