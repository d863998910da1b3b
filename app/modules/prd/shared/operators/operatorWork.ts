import type { ActivityUserType, StageOperator } from '../../records'

interface WorkState {
  /** Text key. */
  label: string
  icon: string
  kind?: 'good' | 'info' | 'warn'
}

const states: Record<ActivityUserType, WorkState> = {
  COMPLETED: { label: 'completed', icon: 'fa-check', kind: 'good' },
  IN_PROGRESS: { label: 'active', icon: 'fa-play', kind: 'info' },
  PAUSED: { label: 'paused', icon: 'fa-pause' },
  INACTIVE: { label: 'disabled', icon: 'fa-stop', kind: 'warn' },
}
const notStarted: WorkState = { label: 'inactive', icon: 'fa-ellipsis-h' }

export const workStateOf = ({ since, status }: Pick<StageOperator, 'since' | 'status'>) => since ? states[status] : notStarted

/** What was corrected, or else the time from the start to the end. */
export const workedBy = ({ actualDuration, since, until }: Pick<StageOperator, 'actualDuration' | 'since' | 'until'>) =>
  actualDuration || (since && until ? until - since : 0)
