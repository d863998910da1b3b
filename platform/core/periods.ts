import { tz } from '@date-fns/tz'
import { addDays, addMonths, addWeeks, format, isValid, parse, startOfDay, startOfISOWeek, startOfMonth, subYears } from 'date-fns'
import type { PeriodType } from '../../app/core/dates/statsUtils.ts'
import type { Fields } from './fields.ts'
import { refuse } from './refusal.ts'

/** A day, a week or a month; `end` is the start of the next one. */
export interface Period {
  key: string
  start: number
  end: number
}

const kinds = {
  DAY: { pattern: 'yyyyMMdd', startOf: startOfDay, add: addDays },
  WEEK: { pattern: 'RRRRII', startOf: startOfISOWeek, add: addWeeks },
  MONTH: { pattern: 'yyyyMM', startOf: startOfMonth, add: addMonths },
}
export const periodTypeIn = (fields: Fields) => (fields.text('periodType') in kinds ? fields.text('periodType') : 'DAY') as PeriodType

const refuseRange = () =>
  refuse(400, 51, { en: 'This is not a range of at most three years.', it: 'Intervallo non valido: massimo tre anni.' })

/** For a saved statistics filter that names deleted records. On this error the program resets the filter. */
export const refuseFilter = () =>
  refuse(400, 1, {
    en: 'Something that the statistics are filtered by no longer exists.',
    it: 'Un elemento del filtro delle statistiche non esiste più.',
  })

/** All periods of the range that a query asks for, in a time zone. */
export function periodsIn(query: Fields, zone: string): Period[] {
  const { pattern, startOf, add } = kinds[periodTypeIn(query)]
  const inZone = { in: tz(zone) }
  const read = (key: string) => {
    const start = parse(key, pattern, startOf(new Date(), inZone), inZone)
    return isValid(start) ? startOf(start, inZone) : refuseRange()
  }
  const [first, last] = [read(query.text('since')), read(query.text('until'))]
  if (last < first || first < subYears(last, 3)) refuseRange()
  const periods: Period[] = []
  for (let start = first; start <= last; start = add(start, 1)) {
    periods.push({ key: format(start, pattern), start: start.getTime(), end: add(start, 1).getTime() })
  }
  return periods
}
