import type { PeriodType } from '@/core/dates/statsUtils'
import { subYears } from 'date-fns'
import { isoDayToString, isoMonthToString, isoWeekToString } from '@/core/dates/filters'
import { type PeriodFilter, periodStart } from '@/core/dates/statsUtils'

/** What all filters of statistics have: a range of days, weeks or months, both ends included. */
export interface StatsFilter extends PeriodFilter {
  periodType: PeriodType
}

/** What figures of a range of periods are to reach. */
export interface RangeTarget {
  target: number
  /** Without a period the present target changes. */
  since?: string | null
  until?: string | null
}

/** The word for several periods of a type. */
export const manyPeriods: Record<PeriodType, string> = { DAY: 'days', WEEK: 'weeks', MONTH: 'months' }
/** What figures by the day, the week or the month are called. */
export const periodViews: Record<PeriodType, string> = { DAY: 'daily', WEEK: 'weekly', MONTH: 'monthly' }

/** The server reckons at most three years at once. */
export function isRangeValid({ periodType, since, until }: StatsFilter): boolean {
  return Boolean(since && until) && periodStart(periodType, since!) >= subYears(periodStart(periodType, until!), 3)
}

/** The periods of a range, and for weeks their first and last day. */
export function writeRange({ periodType, since, until }: StatsFilter): { periods: string; days?: string } {
  const write = { DAY: isoDayToString, WEEK: isoWeekToString, MONTH: isoMonthToString }[periodType]
  return {
    periods: [write(since), write(until)].join(' - '),
    ...(periodType === 'WEEK' && { days: [isoWeekToString(since, 'start'), isoWeekToString(until, 'end')].join(' - ') }),
  }
}
