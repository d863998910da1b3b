import type { Point } from './commands'
import { type Scene, type Strokes, strokesOf } from './strokes'

/** What puts the camera's picture and a scene in it onto a canvas. */
export interface ArEngine {
  /** Runs until it is stopped, and not at all after `end`; `onFrame` is called for every picture. */
  start: (canvas: HTMLCanvasElement, onFrame: () => void, end: AbortSignal) => Promise<Scene>
  pause: () => void
  resume: () => void
  stop: () => void
}

let engine: ArEngine | undefined
/** For tests. */
export function useEngine(other: ArEngine) {
  engine = other
}

/** What one side draws, and with which colour. */
function sideWith(color: string) {
  let strokes: Strokes | undefined
  return {
    enter: (scene: Scene | undefined) => void (strokes = scene && strokesOf(scene)),
    update: () => strokes?.update(),
    setColor: (chosen: string) => void (color = chosen),
    start: (finger: Point) => strokes?.start(finger, color),
    move: (finger: Point) => strokes?.move(finger),
    end: (finger: Point) => strokes?.end(finger),
    undo: () => strokes?.undo(),
    erase: () => strokes?.erase(),
  }
}

/** The side that holds the camera, and the one that looks at its picture. */
const local = sideWith('#4E95FF')
const remote = sideWith('#F5772E')
export const {
  setColor: setLocalColor,
  start: startLocalDrawing,
  move: moveLocalDrawing,
  end: endLocalDrawing,
  undo: localUndo,
  erase: localErase,
} = local
export const {
  setColor: setRemoteColor,
  start: startRemoteDrawing,
  move: moveRemoteDrawing,
  end: endRemoteDrawing,
  undo: remoteUndo,
  erase: remoteErase,
} = remote

/** The engine of this call: it runs once, however often the user begins to draw and leaves. */
let running: { scene: Promise<Scene>; end: AbortController } | undefined

async function run(canvas: HTMLCanvasElement, end: AbortSignal) {
  engine ??= (await import('./webArEngine')).webArEngine
  return engine.start(canvas, onFrame, end)
}
function onFrame() {
  local.update()
  remote.update()
}
function enter(scene?: Scene) {
  local.enter(scene)
  remote.enter(scene)
}

/** Shows the scene; one that was only paused still holds what was drawn. */
export async function startAR(canvas: HTMLCanvasElement) {
  if (running) {
    await running.scene
    return engine?.resume()
  }
  const end = new AbortController()
  running = { scene: run(canvas, end.signal), end }
  try {
    const scene = await running.scene
    if (!end.signal.aborted) enter(scene)
  } catch (error) {
    if (!end.signal.aborted) stopAR()
    throw error
  }
}

export const pauseAR = () => engine?.pause()

export function stopAR() {
  running?.end.abort()
  running = undefined
  enter()
  engine?.stop()
}
