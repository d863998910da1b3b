/*
 * Opens a stage's sampling dialog through a dynamic import of its component, handing over the
 * chart kind, edit flag and reload callback unchanged.
 */
import type { StageInstance } from '../../records'
import type { ReloadStages } from '../stage/stageScreen'
import { openDialog } from '@/core/dialogs/dialogs'

export type ChartKind = 'GOOD' | 'SCRAP' | 'SCRAP_PERC'

/** Lists the samplings of a stage. */
export const show = (type: ChartKind, stage: StageInstance, editable: boolean, reload: ReloadStages) =>
  openDialog(() => import('./ProductionValuesDialog.vue'), { type, stage, editable, reload })
