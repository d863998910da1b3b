import type { Document, DocumentDraft } from '../dctx/records'
import type { PrcTemplate, PrcTemplateId, PrcTemplatesQuery, PrcTemplateStage, SubProductionDraft, SubProductionTemplate, SubProductionTemplateId } from './templates/records'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { put, putFor, remove, saveFor } from '@/core/server/server'
import { templatesOf, templateStagesOf } from '../prd/shared/templates/templatesOf'
import { wholeTemplate } from './wholeRecords'

const path = (rest: string) => getModuleResourcePath('production-order-templating', rest)
const templates = () => path('productionOrderTemplates')
const subProductions = () => path('subProductionTemplates')

export const {
  getTemplates, getTemplateById, saveTemplate, saveAsDraftTemplate, hideTemplateById, makeVisibleTemplateById, deleteTemplateById,
} = templatesOf<PrcTemplate, PrcTemplatesQuery>(templates, wholeTemplate)

export const saveTemplateSubProduction = (subProduction: SubProductionDraft) => saveFor<SubProductionTemplate>(subProductions(), subProduction)
export const deleteSubProduction = (id: SubProductionTemplateId) => remove(`${subProductions()}/:id`, { id })
export const moveSubProductionUp = (id: SubProductionTemplateId) => put(`${subProductions()}/:id/up`, {}, { id })
export const moveSubProductionDown = (id: SubProductionTemplateId) => put(`${subProductions()}/:id/down`, {}, { id })

export const {
  save: saveSubStage, remove: deleteSubStage, moveUp: moveSubStageUp, moveDown: moveSubStageDown,
} = templateStagesOf<SubProductionTemplateId, PrcTemplateStage>(subProductions)

/** Each of these replaces the whole list, and answers it as it is stored. */
const replaced = async (address: string, documents: readonly DocumentDraft[], values: Record<string, string | number>) =>
  (await putFor<{ results: Document[] }>(`${address}/documents`, { documents }, values)).results
export const saveDocuments = (id: PrcTemplateId, documents: readonly DocumentDraft[]) => replaced(`${templates()}/:id`, documents, { id })
export const saveSubProductionDocuments = (id: SubProductionTemplateId, documents: readonly DocumentDraft[]) => replaced(`${subProductions()}/:id`, documents, { id })
export const saveStageDocuments = (id: SubProductionTemplateId, stageId: NonNullable<PrcTemplateStage['id']>, documents: readonly DocumentDraft[]) =>
  replaced(`${subProductions()}/:id/stages/:stageId`, documents, { id, stageId })
