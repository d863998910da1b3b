import type { LogsFilter } from './HubsService'
import { endOfDay, isSameDay, startOfDay } from 'date-fns'
import { writeDate } from '@/core/dates/dates'

/** What the user filters log lines by. */
export interface LogChoice {
  level: string
  since?: Date | null
  until?: Date | null
}

export const noChoice: LogChoice = { level: 'TRACE' }

/** The server takes whole days. */
export const filterOf = ({ level, since, until }: LogChoice): LogsFilter => since && until
  ? { level, since: since.toISOString(), until: until.toISOString(), since_timestamp: startOfDay(since).getTime(), until_timestamp: endOfDay(until).getTime() }
  : { level }

/** The days that are shown; none without a period. */
export function periodText({ since, until }: LogChoice) {
  if (!since || !until) return ''
  return (isSameDay(since, until) ? [since] : [since, until]).map(day => writeDate(day, 'PP')).join(' - ')
}
