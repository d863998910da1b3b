import type { ProductionTemplate, TemplateStage } from './records'
import { openDialog } from '@/core/dialogs/dialogs'
import { getTemplateById, saveTemplateStage } from '../PrdTemplatesService'

/** One stage of a stored template by itself; without a stage a new one is added. */
export const edit = (stage: TemplateStage | undefined, template: ProductionTemplate) =>
  openDialog(() => import('../shared/templates/StageDialog.vue'), {
    stage,
    owner: template,
    readStages: async () => (await getTemplateById(template.id)).stages,
    save: edited => saveTemplateStage(template.id, edited),
  })
