import type { TemplateKind } from '../shared/templates/templateKind'
import type { ProductionTemplate, TemplateStage } from './records'
import type { Action } from '@/core/views/ActionsMenu.vue'
import { modules } from '@/core/constants'
import * as PrdTemplatesService from '../PrdTemplatesService'
import { stageActions } from '../shared/templates/stageActions'
import * as prdStageModal from './prdStageModal'
import * as prdTemplateModal from './prdTemplateModal'

export const productionTemplates: TemplateKind<ProductionTemplate> = {
  module: modules.prd,
  service: PrdTemplatesService,
  modal: prdTemplateModal,
}

export function actionsOn(stage: TemplateStage, template: ProductionTemplate, reload: () => unknown): Action[] {
  const { id, sequenceOrderNumber } = stage
  if (template.readOnly || !id) return []
  return stageActions(
    sequenceOrderNumber,
    template.stages.length,
    {
      edit: () => prdStageModal.edit(stage, template),
      remove: () => PrdTemplatesService.deleteTemplateStage(template.id, id),
      moves: { up: () => PrdTemplatesService.moveStageUp(template.id, id), down: () => PrdTemplatesService.moveStageDown(template.id, id) },
    },
    reload,
  )
}
