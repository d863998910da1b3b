import { endOfDay, startOfDay } from 'date-fns'
import { writeDate } from '@/core/dates/dates'
import { dateOf, type Range } from './dateTimes'

/** Both ends of a range; half a range is none. */
export function bothEnds({ since, until }: Range): { since: Date; until: Date } | undefined {
  const [first, last] = [dateOf(since), dateOf(until)]
  return first && last && { since: first, until: last }
}

/** A range of whole days as the server takes it: from the first millisecond to the last. */
export function wholeDays(range: Range): { since: number; until: number } | undefined {
  const ends = bothEnds(range)
  return ends && { since: startOfDay(ends.since).getTime(), until: endOfDay(ends.until).getTime() }
}

const short = (day: Date) => writeDate(day, 'd MMM yyyy').toUpperCase()

/** A single day is written once; nothing without a range. */
export function writePeriod(range: Range, write = short): string {
  const ends = bothEnds(range)
  return ends ? [...new Set([ends.since, ends.until].map(write))].join(' - ') : ''
}
