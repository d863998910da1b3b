import type { DayStatus } from '../../records'

/** How a day tells what is planned on it: a colour of the palette, and the text key that explains it. */
export const dayMarks: Record<DayStatus, { color: string; text: string }> = {
  ELAPSED: { color: 'warning', text: 'late_activities' },
  TO_DO: { color: 'info', text: 'activities_to_be_performed' },
  DONE: { color: 'positive', text: 'completed_activities' },
}
