import type { Run } from '../records'

const onTime = { tone: 'good', icon: 'fa-thumbs-up', text: 'production_end_on_time' }
const late = { tone: 'warn', icon: 'fa-thumbs-down', text: 'production_end_late' }

/** Whether a production ended on time. Undefined while it runs or without a planned end. Ending exactly as planned is late. */
export function resultOf({ endTime, plannedEndTime }: Pick<Run, 'endTime' | 'plannedEndTime'>) {
  if (!endTime || !plannedEndTime) return undefined
  return plannedEndTime > endTime ? onTime : late
}
