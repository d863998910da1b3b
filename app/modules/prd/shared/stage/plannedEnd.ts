import { durationTime } from '@/core/dates/filters'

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

/** The difference from the plan. Less than a second late counts as early. */
function deviationOf(time: number, planned: number) {
  const isLate = time - planned >= 1000
  return { isLate, text: isLate ? `+ ${durationTime(planned, time).trim()}` : `- ${durationTime(time, planned).trim()}` }
}

/** The actual, estimated or planned end, whichever is known first: text key, time and deviation from the plan. */
export function endOf({ end, expectedEnd, plannedEnd, completionTimestamp, now }: Schedule) {
  const [label, date] = end ? (['effective_end', end] as const) : (['estimated_end', expectedEnd] as const)
  if (date) return { label, date, planned: plannedEnd, deviation: plannedEnd ? deviationOf(date, plannedEnd) : undefined }
  if (!plannedEnd) return { label: 'effective_end' }
  return { label: 'planned_end', date: plannedEnd, deviation: completionTimestamp && now ? deviationOf(now, plannedEnd) : undefined }
}
