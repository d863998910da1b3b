/*
 * Checks how a range is written and how it becomes timestamps. Each row goes through both
 * functions, and one with a missing or unreadable end must give an empty text and undefined.
 */
import { expect, it } from 'vitest'
import { wholeDays, writePeriod } from './period'

const morning = new Date(2024, 4, 6, 9, 30)

it.each([
  [{ since: morning, until: new Date(2024, 5, 1) }, '6 MAY 2024 - 1 JUN 2024', [new Date(2024, 4, 6), new Date(2024, 5, 2)]],
  // Dates of stored filters are texts.
  [{ since: morning.toISOString(), until: morning }, '6 MAY 2024', [new Date(2024, 4, 6), new Date(2024, 4, 7)]],
  [{ since: morning }, '', undefined],
  [{ since: 'yesterday', until: morning }, '', undefined],
  [{}, '', undefined],
])('the period %o is "%s"', (range, text, days) => {
  expect(writePeriod(range)).toBe(text)
  // The end is the last millisecond of the last day, so the table holds the midnight after it: 2
  // June less 1 ms is 1 June, 23:59:59.999.
  expect(wholeDays(range)).toEqual(days && { since: days[0]!.getTime(), until: days[1]!.getTime() - 1 })
})
