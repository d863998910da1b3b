import type { ProductionTemplate, TemplateStage } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** One stage of a stored template by itself; without a stage a new one is added. */
export const edit = (stage: TemplateStage | undefined, template: ProductionTemplate) =>
  openDialog(() => import('./EditStageDialog.vue'), { stage, template })
