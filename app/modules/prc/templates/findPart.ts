/*
 * Reads the stored state of a sub-production template or one of its stages by id. Both functions
 * give undefined if it is no longer in the template.
 */
import type { PrcTemplateStage, SubProductionTemplate } from './records'
import { getTemplateById } from '../PrcTemplatesService'

// The server returns sub-productions and stages only with the whole template.

export const findPart = async ({ id, productionOrderTemplateId }: Pick<SubProductionTemplate, 'id' | 'productionOrderTemplateId'>) =>
  (await getTemplateById(productionOrderTemplateId)).subProductionTemplates.find(part => part.id === id)

/**
 * Goes through `findPart`, so each call loads the template again.
 */
export const findStage = async ({ id }: Pick<PrcTemplateStage, 'id'>, part: SubProductionTemplate) =>
  (await findPart(part))?.stages.find(stage => stage.id === id)
