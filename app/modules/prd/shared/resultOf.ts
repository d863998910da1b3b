import { isLate } from '@/core/dates/isLate'

const onTime = { tone: 'good', icon: 'fa-thumbs-up', text: 'production_end_on_time' }
const late = { tone: 'warn', icon: 'fa-thumbs-down', text: 'production_end_late' }

/** Whether an actual end or duration is within the planned one. Undefined if either is missing. */
export const resultOf = (actual: number | null | undefined, planned: number | null | undefined) =>
  typeof actual !== 'number' || !planned ? undefined : isLate(actual, planned) ? late : onTime
