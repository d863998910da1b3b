/*
 * Derives the status of a sub-production from its times and its current stage, and holds the text,
 * icon and tone for each status. `statusOfSubProduction` returns a key of that table, so its
 * result can be used directly for the lookup.
 */
import type { SubProduction } from '../orders/records'

/** All operators have finished the current stage, but nobody has ended it. */
export const needsIntervention = ({ currentStage }: Pick<SubProduction, 'currentStage'>) =>
  currentStage?.status === 'PAUSED' && currentStage.workCompleted

export const subProductionStatuses = {
  INTERVENTION: { text: 'subproduction_require_operation', icon: 'fa-warning', tone: 'warn' },
  PAUSED: { text: 'PAUSED', icon: 'fa-pause', tone: 'warn' },
  IN_PROGRESS: { text: 'prc_status_active', icon: 'fa-play', tone: 'info' },
  COMPLETED: { text: 'prc_status_concluded', icon: 'fa-check', tone: 'good' },
  INSTANTIATED: { text: 'INSTANTIATED', icon: 'fa-hourglass', tone: 'warn' },
  NOT_INSTANTIATED: { text: 'inactive', icon: 'fa-ellipsis-h', tone: 'off' },
} as const

/** The status of a sub-production. */
export function statusOfSubProduction(
  subProduction: Pick<SubProduction, 'currentStage' | 'startTime' | 'endTime' | 'instantiated'>,
): keyof typeof subProductionStatuses {
  const { currentStage, startTime, endTime, instantiated } = subProduction
  // Decided first: before the start, the current stage and the end time have no influence.
  if (!startTime) return instantiated ? 'INSTANTIATED' : 'NOT_INSTANTIATED'
  // A paused stage takes precedence over the end time. It gives INTERVENTION if `workCompleted` is
  // set, otherwise PAUSED.
  if (currentStage?.status === 'PAUSED') return needsIntervention(subProduction) ? 'INTERVENTION' : 'PAUSED'
  return endTime ? 'COMPLETED' : 'IN_PROGRESS'
}
