import { format, isValid } from 'date-fns'
import { t } from '../texts/translationsService'

/** Epoch milliseconds, as the server sends them, or a date. */
export type Point = number | Date

/** Writes a date in the language of the texts; what is no date gives nothing. */
export function writeDate(point: Point, pattern: string): string {
  // The date library can't tell that its language has changed; a text can, and has the screen drawn again.
  t('day')
  return isValid(point) ? format(point, pattern) : ''
}

/** A day and its time. */
export const writeMoment = (point: Point) => `${writeDate(point, 'PP')} ${writeDate(point, 'p')}`

export const capitalise = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)
