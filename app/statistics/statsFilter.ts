import type { PeriodType } from '@/core/dates/statsUtils'
import { subYears } from 'date-fns'
import { isoDayToString, isoMonthToString, isoWeekToString } from '@/core/dates/filters'
import { type PeriodFilter, periodStart } from '@/core/dates/statsUtils'

/** Common part of all filters for statistics: an inclusive range of days, weeks or months. */
export interface StatsFilter extends PeriodFilter {
  periodType: PeriodType
}

/** Target, optionally for a range of periods. */
export interface RangeTarget {
  target: number
  /** Without a range, the current target is changed. */
  since?: string | null
  until?: string | null
}

/** Text keys for the plural of period types. */
export const manyPeriods: Record<PeriodType, string> = { DAY: 'days', WEEK: 'weeks', MONTH: 'months' }
/** Text keys such as "weekly". */
export const periodViews: Record<PeriodType, string> = { DAY: 'daily', WEEK: 'weekly', MONTH: 'monthly' }

/** The server supports at most three years. */
export function isRangeValid({ periodType, since, until }: StatsFilter): boolean {
  return Boolean(since && until) && periodStart(periodType, since!) >= subYears(periodStart(periodType, until!), 3)
}

/** Formats a range; for weeks also its first and last day. */
export function writeRange({ periodType, since, until }: StatsFilter): { periods: string; days?: string } {
  const write = { DAY: isoDayToString, WEEK: isoWeekToString, MONTH: isoMonthToString }[periodType]
  return {
    periods: [write(since), write(until)].join(' - '),
    ...(periodType === 'WEEK' && { days: [isoWeekToString(since, 'start'), isoWeekToString(until, 'end')].join(' - ') }),
  }
}
