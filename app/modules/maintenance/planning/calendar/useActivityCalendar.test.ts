/*
 * Runs the real calendar state against a mocked service. The tests control when and how the
 * service answers, and check what remains visible after a change of month, a failure, a reload or
 * an edit.
 */
import type { CalendarEntry } from '../../records'
import { addMonths } from 'date-fns'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { ServerError } from '@/core/server/server'
import * as service from '../../MntPlannedActivitesService'
import { useActivityCalendar } from './useActivityCalendar'

vi.mock('../../MntPlannedActivitesService')
const status = vi.mocked(service.getCalendarStatus)
const plan = vi.mocked(service.getActivitesPlan)
const answerOf = (id: number) => ({ results: [{ id } as unknown as CalendarEntry] })

it('ignores late answers for another month', async () => {
  // Resolved by hand further down, so that the second month's answer arrives after the third's.
  const late = Promise.withResolvers<ReturnType<typeof answerOf>>()
  status.mockResolvedValue({ days: {} })
  plan.mockResolvedValueOnce(answerOf(1)).mockReturnValueOnce(late.promise).mockResolvedValueOnce(answerOf(3))
  const calendar = useActivityCalendar()
  await vi.waitFor(() => expect(calendar.entries).toEqual([{ id: 1 }]))
  calendar.showMonth(addMonths(new Date(), 1))
  await nextTick()
  expect(calendar.entries).toBeUndefined()
  calendar.showMonth(addMonths(new Date(), 2))
  await vi.waitFor(() => expect(calendar.entries).toEqual([{ id: 3 }]))
  late.resolve(answerOf(2))
  await late.promise
  expect([calendar.entries, calendar.loading]).toEqual([[{ id: 3 }], false])
})

it('shows the activities when only the request for the status of the days has failed', async () => {
  // Fails once only, so the reload below gets the status and clears isIncomplete.
  status.mockRejectedValueOnce(new ServerError(503))
  plan.mockResolvedValue(answerOf(1))
  const calendar = useActivityCalendar()
  await vi.waitFor(() => expect(calendar.loading).toBe(false))
  expect([calendar.entries, calendar.failed, calendar.isIncomplete]).toEqual([[{ id: 1 }], false, true])
  await calendar.load()
  expect(calendar.isIncomplete).toBe(false)
})

it('keeps further activities of a day after a reload, and drops them when the month has changed', async () => {
  status.mockResolvedValue({ days: {} })
  plan.mockResolvedValue(answerOf(1))
  const asked = vi.mocked(service.getDayActivities)
  asked.mockResolvedValue(answerOf(9))
  const calendar = useActivityCalendar()
  await vi.waitFor(() => expect(calendar.entries).toHaveLength(1))
  await calendar.showOthers(new Date(2025, 4, 5), 3)
  expect(calendar.entries).toEqual([{ id: 1 }, { id: 9 }])
  await calendar.load()
  expect(calendar.entries).toEqual([{ id: 1 }, { id: 9 }])
  // Three shown entries are one page, so the next is page 2. The reload asks for both pages at
  // once, as one page of 2 * 3 = 6.
  expect(asked.mock.calls.map(([day, page]) => [day, page])).toEqual([
    ['20250505', { pag: 2, lim: 3 }],
    ['20250505', { pag: 1, lim: 6 }],
  ])

  // The month changes while this request is under way, so its answer is dropped. The change also
  // forgets the pages loaded for 5 May, which is why entry 9 disappears.
  const late = calendar.showOthers(new Date(2025, 4, 6), 3)
  calendar.showMonth(addMonths(new Date(), 1))
  await late
  await vi.waitFor(() => expect(calendar.entries).toEqual([{ id: 1 }]))
})

it('shows a change on each day of an event', async () => {
  const day = (dayNum: number, title = '') => ({ id: 1, dayNum, totDays: 2, title }) as unknown as CalendarEntry
  plan.mockResolvedValue({ results: [day(1), day(2)] })
  const calendar = useActivityCalendar()
  await vi.waitFor(() => expect(calendar.entries).toHaveLength(2))
  // Only the second day is passed, but both entries with its id take the new title, each keeping
  // its own dayNum.
  calendar.replace(day(2, 'Assigned'))
  expect(calendar.entries).toEqual([day(1, 'Assigned'), day(2, 'Assigned')])
})

// Months count from zero: 5 is June, 3 is April. Week 202519 begins on 5 May; June selects the
// week of its first day, April that of its last. Week 202518 begins on 28 April, so it already
// belongs to April and stays.
it.each([
  ['the next month', '202519', 5, '202522'],
  ['the one before', '202519', 3, '202518'],
  ['the one in which its week begins', '202518', 3, '202518'],
])('selects the nearest week of %s', (_, week, month, expected) => {
  // Must come before the calendar is created, which starts at the current month; showMonth does
  // nothing if that month is already shown.
  vi.setSystemTime(new Date(2025, 4, 15))
  const calendar = useActivityCalendar()
  calendar.week = week
  calendar.showMonth(new Date(2025, month, 1))
  expect(calendar.week).toBe(expected)
  vi.useRealTimers()
})
