import type { PrcTemplateStage, SubProductionTemplate } from './records'
import { getTemplateById } from '../PrcTemplatesService'

// Parts of a template come only with the whole of it.

export const findPart = async ({ id, productionOrderTemplateId }: Pick<SubProductionTemplate, 'id' | 'productionOrderTemplateId'>) =>
  (await getTemplateById(productionOrderTemplateId)).subProductionTemplates.find(part => part.id === id)

export const findStage = async ({ id }: Pick<PrcTemplateStage, 'id'>, part: SubProductionTemplate) =>
  (await findPart(part))?.stages.find(stage => stage.id === id)
