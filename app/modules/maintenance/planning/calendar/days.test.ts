/*
 * Checks how calendar entries are spread over days, and that the period loaded for a month
 * consists of whole weeks.
 */
import type { CalendarEntry } from '../../records'
import { expect, it } from 'vitest'
import { dayKey, groupDays, spanOf } from './days'

const entry = (rest: object) => ({ type: 'EVENT', wholeDay: false, ...rest }) as unknown as CalendarEntry
/**
 * Months count from zero, so this event runs from 30 May 22:00 to 1 June 06:00: only 32 hours, but
 * three calendar days.
 */
const event = (dayNum: number, wholeDay = false) =>
  entry({
    id: 1,
    wholeDay,
    dayNum,
    totDays: 3,
    plannedStartTime: new Date(2025, 4, 30, wholeDay ? 0 : 22).getTime(),
    plannedEndTime: new Date(2025, 5, 1, 6).getTime(),
  })

it('groups events by each of their days, deadlines by one, and includes the chosen day even if it is empty', () => {
  const deadline = entry({ id: 2, type: 'DEADLINE', plannedEndTime: new Date(2025, 4, 31, 17).getTime() })
  // The entries are passed out of order to show that days are sorted, while entries within a day
  // keep the order given: the deadline, 2, precedes 1.
  const groups = groupDays([deadline, event(3), event(1), event(2)], new Date(2025, 4, 29))
  expect(groups.map(({ key, entries }) => [key, entries.map(({ id }) => id)])).toEqual([
    ['20250529', []],
    ['20250530', [1]],
    ['20250531', [2, 1]],
    ['20250601', [1]],
  ])
  expect(groupDays([event(3, true)])[0]?.key).toBe('20250601')
})

it('loads whole weeks', () => {
  // 1 May 2025 is a Thursday and 31 May a Saturday, so the weeks reach from 28 April to 1 June.
  const { since, until } = spanOf(new Date(2025, 4, 15))
  expect([dayKey(new Date(since)), dayKey(new Date(until)), new Date(until + 1).getHours()]).toEqual(['20250428', '20250601', 0])
})
