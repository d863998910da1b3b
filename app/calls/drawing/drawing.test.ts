/*
 * Checks that drawing commands survive the way to text and back, and that finger movements become
 * the right strokes. A fake engine hands the real service a flat scene that records joints instead
 * of rendering them. Finger positions are only stored when they arrive; joints come from `frame`,
 * which stands for a video frame, or from the end of a stroke. The service keeps its state in the
 * module, so it is stopped and started anew before each test.
 */
import type { Place, Scene } from './strokes'
import { beforeEach, describe, expect, it } from 'vitest'
import * as ARDrawingService from './ARDrawingService'
import { type DrawingCommand, readCommand, writeCommand } from './commands'

describe('a command', () => {
  it.each<[DrawingCommand, string]>([
    [{ name: 'startAR' }, 'startAR'],
    [{ name: 'move', point: [0.1, 1] }, 'move:0.1,1'],
    [{ name: 'color', color: '#3f79d1' }, 'color:#3f79d1'],
  ])('is written and read: %o', (command, text) => {
    expect([writeCommand(command), readCommand(text)]).toEqual([text, command])
  })

  // An empty part counts as invalid, although `Number('')` would be 0: `start:1,` must not become
  // the point 1, 0. In `start:0,2` both numbers are readable, but 2 lies outside the picture.
  it('is ignored when it is invalid', () => {
    for (const text of [
      '',
      'jump',
      'start',
      'start:1',
      'start:1,',
      'start:0,2',
      'start:a,b',
      'start:0,0,0',
      'color:red',
      'color:#12345',
      'undo:1',
      '{"undo":1}',
    ]) {
      expect(readCommand(text), text).toBeUndefined()
    }
  })
})

/** A wall of one square metre, 2.5 metres from the camera, with nothing at its left edge. */
function flatScene() {
  // A set keeps the order of insertion, so `strokes()[0]` is the oldest stroke still shown,
  // whoever drew it.
  const shown = new Set<{ color: string; radius: number; joints: Place[]; line: boolean }>()
  const scene: Scene = {
    // Picture coordinates serve as metres, so a finger that moves by 0.05 moves 5 cm on the wall,
    // just the length a segment has to exceed.
    hitTest: ([x, y]) => (x < 0.01 ? undefined : [x, y, 0]),
    viewpoint: () => [0, 0, 2.5],
    addStroke(color, radius) {
      const stroke = { color, radius, joints: [] as Place[], line: false }
      shown.add(stroke)
      return {
        addJoint: at => stroke.joints.push(at),
        addSegment: () => undefined,
        // Keeps only whether the thin line to the finger is shown, not where it runs.
        stretch: line => void (stroke.line = line !== undefined),
        remove: () => shown.delete(stroke),
      }
    },
  }
  return { scene, strokes: () => [...shown] }
}

let frame: () => void
let journal: string[]
let strokes: ReturnType<typeof flatScene>['strokes']
const canvas = {} as HTMLCanvasElement

beforeEach(async () => {
  // Comes before the new journal and engine, so that the `end` and `stop` of the previous test
  // land in its own journal. Without it `startAR` would only resume, and the strokes would stay in
  // the old scene.
  ARDrawingService.stopAR()
  const flat = flatScene()
  strokes = flat.strokes
  journal = []
  ARDrawingService.replaceEngine({
    start(_, onFrame, end) {
      frame = onFrame
      journal.push('start')
      end.onabort = () => journal.push('end')
      return Promise.resolve(flat.scene)
    },
    pause: () => journal.push('pause'),
    resume: () => journal.push('resume'),
    stop: () => journal.push('stop'),
  })
  await ARDrawingService.startAR(canvas)
})

const { startLocalDrawing, moveLocalDrawing, endLocalDrawing, localUndo, localErase, startRemoteDrawing, endRemoteDrawing, remoteUndo } =
  ARDrawingService
const joints = () => strokes()[0]!.joints.map(([x, y]) => `${x.toFixed(2)} ${y.toFixed(2)}`)
/**
 * One frame follows each point, because a move without a frame adds no joint.
 */
function moveTo(...points: [number, number][]) {
  for (const point of points) {
    moveLocalDrawing(point)
    frame()
  }
}

it('adds a joint when the finger has moved far enough, or changed its direction', () => {
  startLocalDrawing([0.1, 0.1])
  moveTo([0.14, 0.1])
  expect(joints()).toEqual(['0.10 0.10'])
  moveTo([0.16, 0.1])
  expect(joints()).toEqual(['0.10 0.10', '0.16 0.10'])
  // 8 cm is longer than the minimum, but the direction is the same, and the second point turns it
  // by only about 7 of the 15 degrees needed.
  moveTo([0.24, 0.1], [0.24, 0.11])
  expect(joints()).toHaveLength(2)
  // At 10.5 cm the greatest length is exceeded, so the segment is cut at 10 cm: from 0.16 to 0.26,
  // not 0.265.
  moveTo([0.265, 0.1])
  expect(joints().at(-1)).toBe('0.26 0.10')
  moveTo([0.265, 0.16])
  expect(joints().at(-1)).toBe('0.27 0.16')
})

it('splits a fast movement into segments, and ends at the finger', () => {
  startLocalDrawing([0.1, 0.5])
  moveTo([0.45, 0.5])
  expect(joints()).toEqual(['0.10 0.50', '0.20 0.50'])
  frame()
  frame()
  expect(joints()).toEqual(['0.10 0.50', '0.20 0.50', '0.30 0.50', '0.40 0.50'])
  // The end of a stroke adds the last 7 cm without waiting for a frame.
  endLocalDrawing([0.47, 0.5])
  expect([joints().at(-1), strokes()[0]!.line]).toEqual(['0.47 0.50', false])
  moveTo([0.9, 0.5])
  expect(joints()).toHaveLength(5)
})

it('draws nothing where the hit test finds no surface', () => {
  startLocalDrawing([0, 0.5])
  expect(strokes()).toEqual([])
  startLocalDrawing([0.1, 0.5])
  moveTo([0, 0.5])
  endLocalDrawing([0, 0.5])
  expect([joints(), strokes()[0]!.line]).toEqual([['0.10 0.50'], false])
})

it('keeps the colour and the last twenty strokes of each user', () => {
  ARDrawingService.setRemoteColor('#cf4425')
  startRemoteDrawing([0.5, 0.5])
  ARDrawingService.setRemoteColor('#242424')
  for (let count = 1; count <= 21; count++) {
    startLocalDrawing([count / 100 + 0.1, 0.1])
    endLocalDrawing([count / 100 + 0.1, 0.1])
  }
  endRemoteDrawing([0.5, 0.5])
  expect(strokes()).toHaveLength(21)
  // The joint is about 2.6 m from the camera, which is rounded up to 3 and gives a radius of 3 cm.
  expect(strokes()[0]).toMatchObject({ color: '#cf4425', radius: 0.03 })
  // The first local stroke, at 0.11, has gone; the limit counts per user, so the older remote one
  // stays.
  expect(strokes()[1]!.joints[0]![0]).toBeCloseTo(0.12)

  localUndo()
  expect(strokes()).toHaveLength(20)
  localErase()
  localUndo()
  expect(strokes()).toHaveLength(1)
  remoteUndo()
  expect(strokes()).toEqual([])
})

it('can undo a stroke while it is being drawn', () => {
  startLocalDrawing([0.1, 0.1])
  localUndo()
  moveTo([0.5, 0.5])
  startLocalDrawing([0.2, 0.2])
  expect(joints()).toEqual(['0.20 0.20'])
})

it('resumes after a pause, and restarts after a stop, even one during the start', async () => {
  startLocalDrawing([0.1, 0.1])
  ARDrawingService.pauseAR()
  await ARDrawingService.startAR(canvas)
  expect([journal, strokes().length]).toEqual([['start', 'pause', 'resume'], 1])
  ARDrawingService.stopAR()
  const starting = ARDrawingService.startAR(canvas)
  // The engine has been asked to start, but its scene hasn't arrived yet.
  ARDrawingService.stopAR()
  await starting
  expect(journal.slice(3)).toEqual(['end', 'stop', 'start', 'end', 'stop'])
})
