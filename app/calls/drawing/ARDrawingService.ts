import type { Point } from './commands'
import { type Scene, type Strokes, strokesOf } from './strokes'

/** What puts the camera's picture and a scene in it onto a canvas. */
export interface ArEngine {
  /** Runs until it is stopped; `onFrame` is called for every picture. */
  start: (canvas: HTMLCanvasElement, onFrame: () => void) => Promise<Scene>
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

let isRunning = false
/** What was started before the last stop isn't wanted any more. */
let starts = 0

/** Shows the scene; one that was only paused still holds what was drawn. */
export async function startAR(canvas: HTMLCanvasElement) {
  engine ??= (await import('./webArEngine')).webArEngine
  if (isRunning) return engine.resume()
  const start = ++starts
  const scene = await engine.start(canvas, () => {
    local.update()
    remote.update()
  })
  if (start !== starts) return engine.stop()
  isRunning = true
  local.enter(scene)
  remote.enter(scene)
}

export const pauseAR = () => engine?.pause()

export function stopAR() {
  isRunning = false
  starts++
  local.enter(undefined)
  remote.enter(undefined)
  engine?.stop()
}
