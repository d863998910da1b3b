import type { ActivityUserType, StageInstance, StageOperator } from '../../records'
import { durationOf, partsOf } from '@/components/inputs/durations'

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

export const workStateOf = ({ since, status }: Pick<StageOperator, 'since' | 'status'>) => (since ? states[status] : notStarted)

type Worked = Pick<StageOperator, 'actualDuration' | 'since' | 'until'>
const fromStartToEnd = ({ since, until }: Worked) => (since && until ? until - since : 0)

/** The duration from the server, or else the time from start to end. */
export const workedDuration = (work: Worked) => work.actualDuration ?? fromStartToEnd(work)
/** Initial value of the form; unlike `workedDuration`, it replaces a duration of 0 too. */
export const proposedDuration = (work: Worked) => work.actualDuration || fromStartToEnd(work)

/** Working times for the form, rounded to minutes. Only finished work can be corrected. */
export const durationsOf = ({ operators = [] }: Pick<StageInstance, 'operators'>) =>
  operators
    .filter(({ until }) => until)
    .map(work => ({
      // An operator who was removed and added again is listed twice.
      id: `${work.user.vrkId} ${work.since}`,
      user: work.user,
      actualDuration: durationOf(partsOf(proposedDuration(work))),
    }))

/** Applies only the durations that the user has changed, so that the others keep their seconds. */
export const withDurations = (stage: StageInstance, corrected: ReturnType<typeof durationsOf>): StageInstance => ({
  ...stage,
  operators: stage.operators?.map(work => {
    const [shown] = durationsOf({ operators: [work] })
    const typed = corrected.find(({ id }) => id === shown?.id)
    return typed && typed.actualDuration !== shown!.actualDuration ? { ...work, actualDuration: typed.actualDuration } : work
  }),
})
