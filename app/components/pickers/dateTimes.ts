import { endOfDay, format, isSameMinute, isValid, parse, set, startOfToday } from 'date-fns'

type MaybeDate = Date | null | undefined

/** Changes the day of a date and keeps its time; without a date, the time is 00:00. */
export const onDay = (day: Date, date: MaybeDate) =>
  date ? set(date, { year: day.getFullYear(), month: day.getMonth(), date: day.getDate() }) : day

/** Time of a date as `HH:mm:ss`. */
export const timeOf = (date: MaybeDate) => (date ? format(date, 'HH:mm:ss') : null)

/** Changes the time of a date; without a date, uses today. */
export const atTime = (time: string | null | undefined, date: MaybeDate) => parse(time ?? '00:00:00', 'HH:mm:ss', date ?? startOfToday())

/** Range in a filter. Values from the server or storage can be numbers or texts. */
export interface Range {
  since?: Date | number | string | null
  until?: Date | number | string | null
}
export type End = keyof Range

/** Undefined for an invalid date. */
export function dateOf(value: Range[End]): Date | undefined {
  const date = value === null || value === undefined ? undefined : new Date(value)
  return isValid(date) ? date : undefined
}

/** Text key of the error of an invalid range. */
export function faultOf({ since, until }: { since?: Date; until?: Date }, latest: Date | undefined, isRequired: boolean) {
  // The end of today is allowed even if future times aren't.
  const isLate = [since, until].some(end => end && latest && end > latest && !isSameMinute(end, endOfDay(latest)))
  if (since && until && isLate) return 'invalid_future_days'
  const isBackwards = since && until && until < since
  return isLate || isBackwards || (isRequired && !(since && until)) ? 'invalid_period' : undefined
}
