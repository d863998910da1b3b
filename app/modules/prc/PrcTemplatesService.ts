/*
 * Reads and changes the templates of production orders with their sub-productions, stages and
 * documents. Templates and stages get their functions from factories shared with `prd`, which take
 * the address as a function, while those for sub-productions are written out here. Documents at
 * all three levels go through `storeDocuments`, which differs only in the address and the ids it
 * is given.
 */
import type { DocumentDraft } from '../dctx/records'
import type { TemplateStageId } from '../prd/templates/records'
import type {
  PrcTemplate,
  PrcTemplateId,
  PrcTemplatesQuery,
  SubProductionDraft,
  SubProductionTemplate,
  SubProductionTemplateId,
} from './templates/records'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { put, remove, saveFor } from '@/core/server/server'
import { withNumbers } from '../prd/shared/templates/stageDraft'
import { templatesOf, templateStagesOf } from '../prd/shared/templates/templatesOf'
import { storeDocuments } from './ProductionOrderService'
import { normalisePart, normaliseTemplate } from './normalisers'

/**
 * Templates are stored under a module path of their own, not under the `modules.prc` of the
 * orders.
 */
const path = (rest: string) => getModuleResourcePath('production-order-templating', rest)
const templates = () => path('productionOrderTemplates')
const subProductions = () => path('subProductionTemplates')

export const {
  getTemplates,
  getTemplateById,
  saveTemplate,
  saveAsDraftTemplate,
  hideTemplateById,
  makeVisibleTemplateById,
  deleteTemplateById,
} = templatesOf<PrcTemplate, PrcTemplatesQuery>(templates, normaliseTemplate)

/**
 * The draft passes `withNumbers` before it is sent and the answer passes `normalisePart`, so go on
 * with the returned sub-production instead of the draft.
 */
export const saveTemplateSubProduction = (subProduction: SubProductionDraft) =>
  saveFor<SubProductionTemplate>(subProductions(), withNumbers(subProduction)).then(normalisePart)
export const deleteSubProduction = (id: SubProductionTemplateId) => remove(`${subProductions()}/:id`, { id })
/**
 * The body is empty because the address says it all: for the id 30 it ends in `/30/up`.
 */
export const moveSubProductionUp = (id: SubProductionTemplateId) => put(`${subProductions()}/:id/up`, {}, { id })
export const moveSubProductionDown = (id: SubProductionTemplateId) => put(`${subProductions()}/:id/down`, {}, { id })

/**
 * The stages belong to a sub-production, so the owner's id is a `SubProductionTemplateId` and not
 * that of the template.
 */
export const {
  save: saveSubStage,
  remove: deleteSubStage,
  moveUp: moveSubStageUp,
  moveDown: moveSubStageDown,
} = templateStagesOf<SubProductionTemplateId>(subProductions)

export const saveDocuments = (id: PrcTemplateId, documents: readonly DocumentDraft[]) =>
  storeDocuments(`${templates()}/:id/documents`, documents, { id })
export const saveSubProductionDocuments = (id: SubProductionTemplateId, documents: readonly DocumentDraft[]) =>
  storeDocuments(`${subProductions()}/:id/documents`, documents, { id })
/**
 * `id` is that of the sub-production; a stage can't be addressed without it.
 */
export const saveStageDocuments = (id: SubProductionTemplateId, stageId: TemplateStageId, documents: readonly DocumentDraft[]) =>
  storeDocuments(`${subProductions()}/:id/stages/:stageId/documents`, documents, { id, stageId })
