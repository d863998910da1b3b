import type { Run } from '../records'

const onTime = { tone: 'good', icon: 'fa-thumbs-up', text: 'production_end_on_time' }
const late = { tone: 'warn', icon: 'fa-thumbs-down', text: 'production_end_late' }

/** How an ended production has kept to its plan; nothing while it runs, or when no end was planned. To end when it was planned is late. */
export function resultOf({ endTime, plannedEndTime }: Pick<Run, 'endTime' | 'plannedEndTime'>) {
  if (!endTime || !plannedEndTime) return undefined
  return plannedEndTime > endTime ? onTime : late
}
