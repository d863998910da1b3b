import type { ProductionId, StageId, StageInstance, StageOperator } from '../../records'
import type { WorkService } from './workService'
import { openDialog } from '@/core/dialogs/dialogs'

/** Lets operators correct their own working time; returns the saved stage. */
export const editMyDuration = (
  operator: StageOperator,
  stageId: StageId,
  instanceId: ProductionId,
  { editWorkingTime, getStage }: WorkService,
) =>
  openDialog(() => import('./WorkDurationDialog.vue'), {
    operator,
    reread: async () => (await getStage(instanceId, stageId))?.operators?.findLast(({ user }) => user.id === operator.user.id),
    save: (duration: number) => editWorkingTime(instanceId, stageId, duration),
  })

/** Corrects the working times of all operators of a stage; returns the saved stage. */
export const editUsersDuration = (stage: StageInstance, instanceId: ProductionId, { editSubStageInstance, getStage }: WorkService) =>
  openDialog(() => import('./WorkDurationsDialog.vue'), {
    stage,
    reread: () => getStage(instanceId, stage.id),
    save: (edited: StageInstance) => editSubStageInstance(instanceId, edited),
  })
