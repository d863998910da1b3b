import type { Point } from './commands'
import { type Scene, type Strokes, strokesOf } from './strokes'

/** Renders the camera's picture and a 3D scene in it onto a canvas. */
export interface ArEngine {
  /** Runs until `stop`; doesn't start once `end` is aborted. `onFrame` is called for every video frame. */
  start: (canvas: HTMLCanvasElement, onFrame: () => void, end: AbortSignal) => Promise<Scene>
  pause: () => void
  resume: () => void
  stop: () => void
}

let engine: ArEngine | undefined
/** For tests. */
export function replaceEngine(other: ArEngine) {
  engine = other
}

/** The strokes of one of the two users, and his colour. */
function createSide(color: string) {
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

/** `local` is the user whose camera is drawn on, `remote` the other one. */
const local = createSide('#4E95FF')
const remote = createSide('#F5772E')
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

/** The engine is started once per call, even if the user starts drawing several times. */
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

/** Starts the engine, or resumes it with the strokes drawn so far. */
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
