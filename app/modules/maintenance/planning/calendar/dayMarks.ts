import type { DayStatus } from '../../records'

/** Colour and text key for each status of a day in the calendar. */
export const dayMarks: Record<DayStatus, { color: string; text: string }> = {
  ELAPSED: { color: 'warning', text: 'late_activities' },
  TO_DO: { color: 'info', text: 'activities_to_be_performed' },
  DONE: { color: 'positive', text: 'completed_activities' },
}
