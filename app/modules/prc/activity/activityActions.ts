import type { TextKey } from '@/core/texts/translationsService'
import type { PageAction } from '../../prd/shared/run/actions'
import type { ReloadStages } from '../../prd/shared/stage/stageScreen'
import type { Activity } from '../orders/records'
import type { StageId, StageOperator, SubProductionId } from '../records'
import { isYou } from '@/core/session/authUserUtils'
import { t } from '@/core/texts/translationsService'
import { showToast } from '@/core/toasts/toasts'
import * as editPrdSamplingModal from '../../prd/shared/samplings/editPrdSamplingModal'
import { getActivityById } from '../PrcActivitiesService'
import { endActivityOperator, pauseActivityOperator, resumeActivityOperator, startActivityOperator } from '../ProductionOrderService'

/** The user's own work on the stage. An operator who was removed and added again has several entries, of which the last one counts. */
export const ownWork = ({ stage }: Pick<Activity, 'stage'>): StageOperator | undefined =>
  stage.operators.findLast(({ user }) => isYou(user))

/** The status of the user's own work, or `NOT-RUNNABLE` if it can't be started yet. */
export const userStatusOf = (activity: Activity) => (activity.runnable ? ownWork(activity)?.status : 'NOT-RUNNABLE')

export interface Situation {
  activity: Activity
  reload: () => Promise<void>
  reloadStages: ReloadStages
}

/** Changes the status of the user's own work. Reloads the page even if the server refuses, as its data may be outdated. */
const stepTo = (status: StageOperator['status'], step: (id: SubProductionId, stageId: StageId) => Promise<void>, done: TextKey) => ({
  async run({ activity: { subProduction, stage }, reload }: Situation) {
    try {
      await step(subProduction.id, stage.id)
    } catch (error) {
      void reload()
      throw error
    }
    showToast('success', t(done))
  },
  isDone: async ({ activity: { stage } }: Situation) => ownWork(await getActivityById(stage.id))?.status === status,
})

/** Operators who were removed from the stage can still see it. */
const mayBegin = (own?: StageOperator) => own?.status === 'INACTIVE' && own.currentlyInvolved !== false

const isAtWork = ({ activity }: Situation) => ownWork(activity)?.status === 'IN_PROGRESS' && activity.stage.status === 'ACTIVE'

/** Actions of an operator on his own work, in the order of the buttons. */
export const activityActions: readonly PageAction<Situation>[] = [
  {
    label: 'start_activity',
    icon: 'fa-play',
    place: 'steps',
    question: 'question_start_activity',
    isHarmless: true,
    isShown: ({ activity }) => activity.runnable && mayBegin(ownWork(activity)),
    ...stepTo('IN_PROGRESS', startActivityOperator, 'activity_started'),
  },
  {
    label: 'restart_activity',
    icon: 'fa-play',
    place: 'steps',
    question: 'question_restart_activity',
    isHarmless: true,
    isShown: ({ activity }) => ownWork(activity)?.status === 'PAUSED',
    ...stepTo('IN_PROGRESS', resumeActivityOperator, 'activity_restarted'),
  },
  {
    label: 'add_value',
    icon: 'fa-plus',
    place: 'steps',
    on: ({ activity }) => activity.stage.name,
    isShown: isAtWork,
    run: ({ activity, reloadStages }) => editPrdSamplingModal.create(activity.stage, reloadStages),
  },
  {
    label: 'pause_activity',
    icon: 'fa-pause',
    place: 'steps',
    question: 'question_pause_activity',
    isHarmless: true,
    isShown: isAtWork,
    ...stepTo('PAUSED', pauseActivityOperator, 'activity_paused'),
  },
  {
    label: 'end_activity',
    icon: 'fa-flag-checkered',
    place: 'steps',
    question: 'question_end_activity',
    isLast: true,
    isShown: isAtWork,
    ...stepTo('COMPLETED', endActivityOperator, 'activity_ended'),
  },
]
