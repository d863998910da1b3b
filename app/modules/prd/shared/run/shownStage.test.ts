/*
 * Checks which stage the page of a production selects, first from the address and then after each
 * update of the production. The stages are fixed as 11 to 13; only the current one varies.
 */
import type { StageId, StageInstance } from '../../records'
import { expect, it } from 'vitest'
import { stageToShow, stageIn } from './shownStage'

const at = (current: number | null) => ({
  stages: [11, 12, 13].map(id => ({ id })) as unknown as StageInstance[],
  currentStage: current === null ? null : { id: current as unknown as StageId },
})

// Address 99 matches no stage, so the current stage 12 is shown; without either, the first.
it.each([
  ['13', 12, 13],
  [undefined, 12, 12],
  ['99', 12, 12],
  [undefined, null, 11],
])('shows stage for address %s and current stage %s: %s', (wanted, current, shown) => {
  expect(stageIn(at(current), wanted)?.id).toBe(shown)
})

it.each([
  { why: 'goes on with the production', shown: 12, before: 12, now: 13, next: 13 },
  { why: 'stays at another stage', shown: 11, before: 12, now: 13, next: 11 },
  { why: 'stays at a stage that begins', shown: 13, before: 12, now: 13, next: 13 },
  { why: 'stays when the production ends', shown: 13, before: 13, now: null, next: 13 },
])('$why', ({ shown, before, now, next }) => {
  expect(stageToShow(shown as unknown as StageId, at(before), at(now))).toBe(next)
})
