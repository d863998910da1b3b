import { durationTime } from '@/core/dates/filters'
import { isLate } from '@/core/dates/isLate'

export interface Schedule {
  start?: number | null
  end?: number | null
  /** Estimated by the server. */
  expectedEnd?: number | null
  plannedEnd?: number | null
  /** When the expected number of pieces was reached. */
  completionTimestamp?: number | null
  /** The server's clock when it answered. */
  now?: number
}

/** The difference from the plan. */
const deviationOf = (time: number, planned: number) =>
  isLate(time, planned)
    ? { isLate: true, text: `+ ${durationTime(planned, time).trim()}` }
    : { isLate: false, text: `- ${durationTime(time, planned).trim()}` }

/** The actual, estimated or planned end, whichever is known first: text key, time and deviation from the plan. */
export function endOf({ end, expectedEnd, plannedEnd, completionTimestamp, now }: Schedule) {
  const [label, date] = end ? (['effective_end', end] as const) : (['estimated_end', expectedEnd] as const)
  if (date) return { label, date, planned: plannedEnd, deviation: plannedEnd ? deviationOf(date, plannedEnd) : undefined }
  if (!plannedEnd) return { label: 'effective_end' }
  return { label: 'planned_end', date: plannedEnd, deviation: completionTimestamp && now ? deviationOf(now, plannedEnd) : undefined }
}
