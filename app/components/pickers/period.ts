import { endOfDay, startOfDay } from 'date-fns'
import { writeDate } from '@/core/dates/dates'
import { dateOf, type Range } from './dateTimes'

/** Start and end of a range; undefined if one is missing. */
export function bothEnds({ since, until }: Range): { since: Date; until: Date } | undefined {
  const [first, last] = [dateOf(since), dateOf(until)]
  return first && last && { since: first, until: last }
}

/** Converts a range of days to timestamps, from the start of the first day to the end of the last one. */
export function wholeDays(range: Range): { since: number; until: number } | undefined {
  const ends = bothEnds(range)
  return ends && { since: startOfDay(ends.since).getTime(), until: endOfDay(ends.until).getTime() }
}

const short = (day: Date) => writeDate(day, 'd MMM yyyy').toUpperCase()

/** Formats a range; a single day is written only once. */
export function writePeriod(range: Range, write = short): string {
  const ends = bothEnds(range)
  return ends ? [...new Set([ends.since, ends.until].map(write))].join(' - ') : ''
}
