import type { StageId, StageInstance, StageOperator, SubProductionId } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Lets an operator correct his own working time; gives the stage as the server has saved it. */
export const editMyDuration = (operator: StageOperator, stageId: StageId, subInstanceId: SubProductionId) =>
  openDialog(() => import('./WorkDurationDialog.vue'), { operator, stageId, subInstanceId })

/** Corrects the working time of everybody who has worked on a stage; gives the stage as the server has saved it. */
export const editUsersDuration = (stage: StageInstance, subInstanceId: SubProductionId) =>
  openDialog(() => import('./WorkDurationsDialog.vue'), { stage, subInstanceId })
