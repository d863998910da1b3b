import type { LogsFilter } from './HubsService'
import { bothEnds, wholeDays, writePeriod } from '@/components/pickers/period'
import { writeDate } from '@/core/dates/dates'

/** Filter for the log, as edited by the user. */
export interface LogChoice {
  level: string
  since?: Date | null
  until?: Date | null
}

export const noChoice: LogChoice = { level: 'TRACE' }

/** Converts the filter for the server, which expects whole days. */
export function filterOf({ level, ...range }: LogChoice): LogsFilter {
  const [ends, days] = [bothEnds(range), wholeDays(range)]
  return ends && days
    ? { level, since: ends.since.toISOString(), until: ends.until.toISOString(), since_timestamp: days.since, until_timestamp: days.until }
    : { level }
}

export const periodText = (range: LogChoice) => writePeriod(range, day => writeDate(day, 'PP'))
