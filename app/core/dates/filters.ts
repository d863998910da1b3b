/*
 * Turns period keys and times into texts in the current language. Keys such as `202405` first
 * become the start of their period and are then formatted by `writeDate`, which gives an empty
 * text for a broken key. Past times and durations are measured against the device's clock, which
 * isn't reactive: a text on the screen doesn't grow older by itself.
 */
import { endOfISOWeek, isValid } from 'date-fns'
import { t } from '../texts/translationsService'
import { fromMsToString } from '../utils'
import { capitalise, type Point, writeDate } from './dates'
import { periodStart, periodToString } from './statsUtils'

type Key = string | null | undefined

/** A week as `W05 2024`, or its first or last day. */
export function isoWeekToString(key: Key, day?: 'start' | 'end'): string {
  if (!key) return ''
  const monday = periodStart('WEEK', key)
  return day ? writeDate(day === 'end' ? endOfISOWeek(monday) : monday, 'd MMMM yyyy') : periodToString('WEEK', monday)
}

/**
 * Some languages write months in lower case, so the first letter is raised: `Febbraio 2024`.
 */
export const isoMonthToString = (key: Key) => (key ? capitalise(writeDate(periodStart('MONTH', key), 'MMMM yyyy')) : '')

export const isoDayToString = (key: Key) => (key ? writeDate(periodStart('DAY', key), 'd MMMM yyyy') : '')

/** Relative time, such as `5 minutes ago`; after two days, the date. */
export function elapsedTime(time: Point | null | undefined): string {
  // A timestamp of 0 counts as missing too.
  if (!time || !isValid(time)) return ''
  // Both sides are cut to whole seconds before subtracting, so 0.9 s and 1.1 s are one second
  // apart.
  const seconds = Math.floor(Date.now() / 1000) - Math.floor(Number(time) / 1000)
  const minutes = Math.floor(seconds / 60)
  const hours = Math.floor(minutes / 60)
  const days = Math.floor(hours / 24)

  // From the largest unit down, as each check relies on the ones before it: 47 hours are one day
  // and stop at the next line, 48 are two and give the date.
  if (days > 1) return writeDate(time, 'd MMM - HH:mm')
  if (days === 1) return `${t('yesterday_at')} ${writeDate(time, 'HH:mm')}`
  if (hours > 1) return `${hours} ${t('hours_ago')}`
  if (hours === 1) return t('hour_ago')
  if (minutes > 1) return `${minutes} ${t('minutes_ago')}`
  return t(minutes === 1 ? 'minute_ago' : 'few_seconds_ago')
}

/** Duration between two times, by default until now, with at most `limit` parts. */
export function durationTime(start?: Point | null, end?: Point | null, limit?: number): string {
  // Null means that there is no start, while an undefined start means now. For the end, both mean
  // now.
  if (start === null) return ''
  const span = Number(end ?? Date.now()) - Number(start ?? Date.now())
  return Number.isNaN(span) ? '' : fromMsToString(span, limit)
}
