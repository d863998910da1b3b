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

/** As long as the server says, or else from the start to the end. */
export const workedBy = (work: Worked) => work.actualDuration ?? fromStartToEnd(work)
/** What a correction begins with: 0 is none. */
export const proposedDuration = (work: Worked) => work.actualDuration || fromStartToEnd(work)

/** How long each has worked, in the whole minutes in which it is corrected. Who is still at work, or never was, has nothing to correct. */
export const durationsOf = ({ operators = [] }: Pick<StageInstance, 'operators'>) =>
  operators
    .filter(({ until }) => until)
    .map(work => ({
      // Whoever was taken off the stage and put back stands there twice.
      id: `${work.user.vrkId} ${work.since}`,
      user: work.user,
      actualDuration: durationOf(partsOf(proposedDuration(work))),
    }))

/** The stage with those durations that differ from what was shown; all others stay as they are, to the second. */
export const withDurations = (stage: StageInstance, corrected: ReturnType<typeof durationsOf>): StageInstance => ({
  ...stage,
  operators: stage.operators?.map(work => {
    const [shown] = durationsOf({ operators: [work] })
    const typed = corrected.find(({ id }) => id === shown?.id)
    return typed && typed.actualDuration !== shown!.actualDuration ? { ...work, actualDuration: typed.actualDuration } : work
  }),
})
