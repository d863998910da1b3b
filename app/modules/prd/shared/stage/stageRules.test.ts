/*
 * Covers the small rules behind a stage: the text for its end, the pages of its breaks, who may
 * edit it, and the props of its timer. All are plain functions called with made-up times and ids.
 * Only the rights depend on something outside their arguments, the mocked `holds`, which reads
 * `route.role` at each call.
 */
import type { StageId } from '../../records'
import { expect, it, vi } from 'vitest'
import { vrkColors } from '@/core/constants'
import { pageOf } from './breakPages'
import { type Schedule, endOf } from './plannedEnd'
import { leadsProduction, mayEditStage } from './stageRights'
import { timerOf } from './stageTimer'

const minute = 60_000
const six = Date.UTC(2024, 1, 7, 6)
/**
 * Times are minutes after six, so `later(80)` is 07:20 UTC.
 */
const later = (minutes: number) => six + minutes * minute

const route = vi.hoisted(() => ({ role: '' }))
vi.mock('@/core/session/permissions', () => ({ holds: (permission: string) => permission === route.role }))

// Columns after the schedule are the expected label, date and deviation; a missing one means
// undefined. An actual end wins over an estimate, and an estimate over the plan. Reaching the plan
// to the millisecond already counts as late, and 400 ms too much still reads `+ 0s`. Once the
// pieces are complete but no end is known, the deviation runs up to `now`: 90 - 60 gives 30
// minutes, not the 25 up to the completion.
it.each<[what: string, schedule: Schedule, label: string, date?: number, deviation?: string]>([
  ['ended 20 minutes late', { end: later(80), plannedEnd: later(60) }, 'effective_end', later(80), '+ 20m'],
  [
    'ended exactly when planned, which is late',
    { end: later(60), expectedEnd: later(70), plannedEnd: later(60) },
    'effective_end',
    later(60),
    '+ 0s',
  ],
  ['will end a moment after its plan', { expectedEnd: later(60) + 400, plannedEnd: later(60) }, 'estimated_end', later(60) + 400, '+ 0s'],
  ['ended without a plan', { end: later(60), now: later(90), completionTimestamp: 1 }, 'effective_end', later(60)],
  ['will end an hour early', { expectedEnd: later(60), plannedEnd: later(120) }, 'estimated_end', later(60), '- 1h'],
  ['is only planned', { plannedEnd: later(60), now: later(90) }, 'planned_end', later(60)],
  [
    'has its pieces after the planned end',
    { plannedEnd: later(60), now: later(90), completionTimestamp: later(85) },
    'planned_end',
    later(60),
    '+ 30m',
  ],
  ['has its pieces, the time being unknown', { plannedEnd: later(60), completionTimestamp: later(85) }, 'planned_end', later(60)],
  ['knows nothing of its end', { now: later(90), completionTimestamp: 1 }, 'effective_end'],
])('what %s', (_, schedule, label, date, deviation) => {
  const end = endOf(schedule)
  expect([end.label, end.date, end.deviation?.text]).toEqual([label, date, deviation])
})

// Without rows there are 0 pages, yet the page is still 1, so callers never get page 0. Page 3 of
// 11 rows falls back to page 2, which starts at row 11.
it.each([
  [0, 1, [1, 0, undefined]],
  [10, 2, [1, 1, 1]],
  [11, 1, [1, 2, 1]],
  [11, 2, [2, 2, 11]],
  // The third page no longer exists.
  [11, 3, [2, 2, 11]],
])('%s breaks, page %s', (count, wanted, [page, pages, first]) => {
  // Each row is its own number, so the first row shown can be compared with `first` directly.
  const shown = pageOf(
    Array.from({ length: count }, (_, index) => index + 1),
    wanted,
  )
  expect([shown.page, shown.pages, shown.rows[0]]).toEqual([page, pages, first])
  // An empty list still reports 1 as `first`, although no such row exists, hence the condition.
  if (count) expect(shown.first).toBe(first)
})

// The flags stand for the current stage, the current one when archived, another one, and another
// one when archived. For operators only being current matters; for the others only the archive
// does.
it.each([
  ['ROUTE.PRD.PRD_OPERATOR', [true, true, false, false]],
  ['ROUTE.PRD.PRD_MANAGER', [true, false, true, false]],
  ['ADMIN', [true, false, true, false]],
])('%s may fill in stages', (role, [current, currentArchived, other, otherArchived]) => {
  // Has to be set before the calls below, as the mock compares with it when it is asked.
  route.role = role
  const may = (id: number, isArchived: boolean) =>
    mayEditStage(id as unknown as StageId, { currentStageId: 7 as unknown as StageId, isArchived })
  expect([may(7, false), may(7, true), may(8, false), may(8, true)]).toEqual([current, currentArchived, other, otherArchived])
  expect(leadsProduction()).toBe(role !== 'ROUTE.PRD.PRD_OPERATOR')
})

it('counts down to the end of a stage, or up where none is planned', () => {
  const stage = { startTime: six, expectedDuration: 60 * minute, expectedEndTime: later(60), color: 'own' }
  // Compares only the listed fields, so the label of the countdown is left open; the two checks
  // below allow no further fields.
  expect(timerOf(stage, true)).toMatchObject({
    start: six,
    end: later(60),
    countdownColor: 'own',
    timerColor: vrkColors.warning,
    timerLabel: 'prd_late',
  })
  // With `end` equal to `start` nothing is left to count down, so the timer runs up from the start
  // in the stage's own colour.
  expect(timerOf({ ...stage, expectedDuration: null }, true)).toEqual({
    start: six,
    end: six,
    timerColor: 'own',
    timerLabel: 'prd_elapsed_time',
  })
  expect(timerOf(stage, false)).toEqual({})
})
