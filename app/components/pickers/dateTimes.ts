import { endOfDay, format, isSameMinute, isValid, parse, set, startOfToday } from 'date-fns'

type MaybeDate = Date | null | undefined

/** Another day at the same time; a first one starts at 00:00. */
export const onDay = (day: Date, date: MaybeDate) =>
  date ? set(date, { year: day.getFullYear(), month: day.getMonth(), date: day.getDate() }) : day

/** The time of a date as time fields edit it. */
export const timeOf = (date: MaybeDate) => (date ? format(date, 'HH:mm:ss') : null)

/** Another time of the same day; without a day it is today's. */
export const atTime = (time: string | null | undefined, date: MaybeDate) => parse(time ?? '00:00:00', 'HH:mm:ss', date ?? startOfToday())

/** As filters hold a range; numbers and texts come from the server and from storage. */
export interface Range {
  since?: Date | number | string | null
  until?: Date | number | string | null
}
export type End = keyof Range

/** What is no date counts as absent. */
export function dateOf(value: Range[End]): Date | undefined {
  const date = value === null || value === undefined ? undefined : new Date(value)
  return isValid(date) ? date : undefined
}

/** Why a range can't be used, as the key of a text. */
export function faultOf({ since, until }: { since?: Date; until?: Date }, latest: Date | undefined, isRequired: boolean) {
  // Until the end of today is no later than until now.
  const isLate = [since, until].some(end => end && latest && end > latest && !isSameMinute(end, endOfDay(latest)))
  if (since && until && isLate) return 'invalid_future_days'
  const isBackwards = since && until && until < since
  return isLate || isBackwards || (isRequired && !(since && until)) ? 'invalid_period' : undefined
}
