import { format, isValid } from 'date-fns'
import { t } from '../texts/translationsService'

/** Epoch milliseconds, as the server sends them, or a date. */
export type Point = number | Date

/** Formats a date in the current language; empty if it is invalid. */
export function writeDate(point: Point, pattern: string): string {
  // date-fns isn't reactive: reading a text makes the view update when the language changes.
  t('day')
  return isValid(point) ? format(point, pattern) : ''
}

/** Formats date and time. */
export const writeMoment = (point: Point) => `${writeDate(point, 'PP')} ${writeDate(point, 'p')}`

export const capitalise = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)
