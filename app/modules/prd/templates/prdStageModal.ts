import type { ProductionTemplate, TemplateStage } from './records'
import { openDialog } from '@/core/dialogs/dialogs'
import { getTemplateById, saveTemplateStage } from '../PrdTemplatesService'

/** Edits a stage of a stored template, or adds one if `stage` is missing. */
export const edit = (stage: TemplateStage | undefined, template: ProductionTemplate) =>
  openDialog(() => import('../shared/templates/StageDialog.vue'), {
    stage,
    owner: template,
    readStages: async () => (await getTemplateById(template.id)).stages,
    save: edited => saveTemplateStage(template.id, edited),
  })
