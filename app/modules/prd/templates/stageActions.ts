import type { Action } from '@/core/views/ActionsMenu.vue'
import type { ProductionTemplate, TemplateStage } from './records'
import { confirm } from '@/core/dialogs/confirm'
import { reported } from '@/core/server/server'
import { t } from '@/core/texts/translationsService'
import { deleteTemplateStage, moveStageDown, moveStageUp } from '../PrdTemplatesService'
import * as prdStageModal from './prdStageModal'

/** The server numbers the stages anew after each of these: the whole template has to come again. */
export function stageActions(stage: TemplateStage, template: ProductionTemplate, reload: () => unknown): Action[] {
  const { id, sequenceOrderNumber: place } = stage
  if (template.readOnly || !id) return []
  const move = (send: typeof moveStageUp) => () => send(template.id, id).then(reload, reported)

  return [
    { label: 'edit_stage', icon: 'fa-pencil', run: async () => await prdStageModal.edit(stage, template) && reload() },
    {
      label: 'delete_stage',
      icon: 'fa-trash',
      run: async () => await confirm(t('delete_template_stage_question'), () => deleteTemplateStage(template.id, id)) && reload(),
    },
    { label: 'move_stage_up', icon: 'fa-arrow-up', separated: true, isDisabled: place < 2, run: move(moveStageUp) },
    { label: 'move_stage_down', icon: 'fa-arrow-down', isDisabled: place >= template.stages.length, run: move(moveStageDown) },
  ]
}
