/*
 * Checks the length of the bar in percent and above all its limits: 0 before the start or for a
 * negative duration, 100 for too much work or a missing plan.
 */
import { expect, it } from 'vitest'
import { shareOf } from './workSigns'

const minute = 60_000

// 45 of 60 minutes give 75; 90 of 60 would give 150 and are cut to 100.
it.each([
  ['has worked three quarters', { since: 1, actualDuration: 45 * minute }, 60 * minute, 75],
  ['has worked from start to end', { since: minute, until: 31 * minute }, 60 * minute, 50],
  ['has worked too long', { since: 1, actualDuration: 90 * minute }, 60 * minute, 100],
  ["has a duration that can't be", { since: 1, actualDuration: -minute }, 60 * minute, 0],
  ['never started', { since: null, actualDuration: 45 * minute }, 60 * minute, 0],
  ['has started where no time is planned', { since: 1, actualDuration: 0 }, null, 100],
])('length of the bar for an operator who %s', (_, work, planned, share) => expect(shareOf(work, planned)).toBe(share))
