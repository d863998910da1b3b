import type { CalendarEntry } from '../../records'
import { addDays, compareAsc, endOfISOWeek, endOfMonth, isSameDay, startOfDay, startOfISOWeek, startOfMonth } from 'date-fns'
import { fromDateToIso } from '@/core/dates/statsUtils'
import { startOf } from '../../shared/activityPlan'

/** Key of a day, such as `20250505`, also used by the server. */
export const dayKey = (date: Date) => fromDateToIso('DAY', date)

/** The day under which an entry is shown. */
const dateOf = (entry: CalendarEntry) => {
  const start = entry.type === 'EVENT' ? startOf(entry) : undefined
  return startOfDay(start ? addDays(start, (entry.dayNum ?? 1) - 1) : entry.plannedEndTime)
}

/** Period to load for a month: whole weeks, including days of the neighbouring months. */
export const spanOf = (month: Date) => ({
  since: startOfISOWeek(startOfMonth(month)).getTime(),
  until: endOfISOWeek(endOfMonth(month)).getTime(),
})

export interface DayGroup {
  date: Date
  key: string
  entries: CalendarEntry[]
}

/** Groups entries by day. The chosen day is included even if it is empty. */
export function groupDays(entries: readonly CalendarEntry[], chosen?: Date | null): DayGroup[] {
  const days = new Map<string, DayGroup>()
  const groupAt = (date: Date) => {
    const key = dayKey(date)
    const group = days.get(key) ?? { date, key, entries: [] }
    days.set(key, group)
    return group
  }
  for (const entry of entries) groupAt(dateOf(entry)).entries.push(entry)
  if (chosen) groupAt(chosen)
  return [...days.values()].sort((one, other) => compareAsc(one.date, other.date))
}

/** An event has an entry for each of its days, all with the same `id`. */
export const isSameEntry = (one: CalendarEntry, other: CalendarEntry) => one.id === other.id && one.dayNum === other.dayNum
export const isToday = (date: Date) => isSameDay(date, new Date())
