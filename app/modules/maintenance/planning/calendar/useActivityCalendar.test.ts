import type { CalendarEntry } from '../../records'
import { addMonths } from 'date-fns'
import { expect, it, vi } from 'vitest'
import { ServerError } from '@/core/server/server'
import * as service from '../../MntPlannedActivitesService'
import { useActivityCalendar } from './useActivityCalendar'

vi.mock('../../MntPlannedActivitesService')
const status = vi.mocked(service.getCalendarStatus)
const plan = vi.mocked(service.getActivitesPlan)
const answerOf = (id: number) => ({ results: [{ id } as unknown as CalendarEntry] })

it('shows the month asked for last, whichever answer comes first', async () => {
  const late = Promise.withResolvers<ReturnType<typeof answerOf>>()
  status.mockResolvedValue({ days: {} })
  plan.mockResolvedValueOnce(answerOf(1)).mockReturnValueOnce(late.promise).mockResolvedValueOnce(answerOf(3))
  const calendar = useActivityCalendar()
  await vi.waitFor(() => expect(calendar.entries).toEqual([{ id: 1 }]))
  calendar.showMonth(addMonths(new Date(), 1))
  calendar.showMonth(addMonths(new Date(), 2))
  expect(calendar.entries).toEqual([{ id: 1 }])
  await vi.waitFor(() => expect(calendar.entries).toEqual([{ id: 3 }]))
  late.resolve(answerOf(2))
  await late.promise
  expect([calendar.entries, calendar.loading]).toEqual([[{ id: 3 }], false])
})

it('shows what has arrived when one of its two answers is lost', async () => {
  status.mockRejectedValueOnce(new ServerError(503))
  plan.mockResolvedValueOnce(answerOf(1))
  const calendar = useActivityCalendar()
  await vi.waitFor(() => expect(calendar.loading).toBe(false))
  expect([calendar.entries, calendar.failed, calendar.isIncomplete]).toEqual([[{ id: 1 }], false, true])
  await calendar.load()
  expect(calendar.isIncomplete).toBe(false)
})

it.each([
  ['the next month', '202519', 5, '202522'],
  ['the one before', '202519', 3, '202518'],
  ['the one in which its week begins', '202518', 3, '202518'],
])('goes on in the nearest week of %s', (_, week, month, expected) => {
  vi.setSystemTime(new Date(2025, 4, 15))
  const calendar = useActivityCalendar()
  calendar.week = week
  calendar.showMonth(new Date(2025, month, 1))
  expect(calendar.week).toBe(expected)
  vi.useRealTimers()
})
