import type { StageId, StageInstance } from '../records'
import { expect, it } from 'vitest'
import { followed, stageIn } from './shownStage'

const at = (current: number | null) => ({
  stages: [11, 12, 13].map(id => ({ id })) as unknown as StageInstance[],
  currentStage: current === null ? null : { id: current as unknown as StageId },
})

it.each([
  ['13', 12, 13],
  [undefined, 12, 12],
  ['99', 12, 12],
  [undefined, null, 11],
])('of the address %s, with %s running, shows %s', (wanted, current, shown) => {
  expect(stageIn(at(current), wanted)?.id).toBe(shown)
})

it.each([
  [12, 12, 13, 13, 'goes on with the production'],
  [11, 12, 13, 11, 'stays at another stage'],
  [13, 12, 13, 13, 'stays at a stage that begins'],
  [13, 13, null, 13, 'stays when the production ends'],
])('from %s, while %s gives way to %s, comes to %s: %5$s', (shown, before, now, next) => {
  expect(followed(shown as unknown as StageId, at(before), at(now))).toBe(next)
})
