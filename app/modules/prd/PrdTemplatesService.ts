import type { SkuId } from '@/core/ids'
import type {
  ProductionTemplate, PropertyLimits, SkuPropertyLimit, StageCategory, TemplateDraft, TemplateId, TemplateProperty, TemplatePropertyId, TemplatesQuery,
  TemplateStage, TemplateStageId,
} from './templates/records'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getList, getPage, type PageQuery, postFor, put, putFor, putForAny, remove, saveFor } from '@/core/server/server'
import { inOrder } from './shared/templates/stageDraft'

const path = (rest: string) => getModuleResourcePath('production-templating', rest)

/** Stages come in any order. */
const withStages = (template: ProductionTemplate): ProductionTemplate => ({ ...template, stages: inOrder(template.stages) })

export const getTemplates = (page?: PageQuery, filter?: TemplatesQuery) => getPage<ProductionTemplate>(path('productionTemplates'), page, filter)
export const getTemplateById = async (id: TemplateId) => withStages(await get<ProductionTemplate>(path('productionTemplates/:id'), { id }))
/** As final: it can be started from now on, unless it is hidden. */
export const saveTemplate = async (template: TemplateDraft) => withStages(await saveFor<ProductionTemplate>(path('productionTemplates'), template))
export const saveAsDraftTemplate = async (template: TemplateDraft) => withStages(await (template.id
  ? putFor<ProductionTemplate>(path('productionTemplates/:id/draft'), template, { id: template.id })
  : postFor<ProductionTemplate>(path('productionTemplates/draft'), template)))
export const hideTemplateById = async (id: TemplateId) => withStages(await putFor<ProductionTemplate>(path('productionTemplates/:id/hide'), {}, { id }))
export const makeVisibleTemplateById = async (id: TemplateId) => withStages(await putFor<ProductionTemplate>(path('productionTemplates/:id/makeVisible'), {}, { id }))
export const deleteTemplateById = (id: TemplateId) => remove(path('productionTemplates/:id'), { id })

const stages = (rest = '') => path(`productionTemplates/:templateId/stages${rest}`)

/** One stage by itself, at the place that its number names; the server numbers the others. */
export const saveTemplateStage = (templateId: TemplateId, stage: TemplateStage) => saveFor<TemplateStage>(stages(), stage, { templateId })
export const deleteTemplateStage = (templateId: TemplateId, id: TemplateStageId) => remove(stages('/:id'), { templateId, id })
export const moveStageUp = (templateId: TemplateId, id: TemplateStageId) => put(stages('/:id/up'), {}, { templateId, id })
export const moveStageDown = (templateId: TemplateId, id: TemplateStageId) => put(stages('/:id/down'), {}, { templateId, id })

/** The server wants a search text here, be it empty; without a limit everything comes. */
const searched = (search: string, lim?: number) => ({ search, ...lim && { lim, pag: 1 } })

export const getStageCategories = (search = '', lim?: number) => getList<StageCategory>(path('stageCategories'), searched(search, lim))
/** Replaces the whole list. */
export const saveStageCategories = (list: { stageCategories: StageCategory[] }) =>
  putForAny<{ stageCategories: StageCategory[] }>(path('stageCategories'), list)

export const searchTemplateProperties = (search = '', lim?: number) => getList<TemplateProperty>(path('templateProperties'), searched(search, lim))

/** The limits that a SKU sets for some properties. */
export const getSkuAssociaitonsValues = (skuId: SkuId, propertyIds: TemplatePropertyId[]) =>
  postFor<{ properties: PropertyLimits[] }>(path('templateProperties/skuAssociations'), { skuId, propertyIds }, {}, { mayGiveUp: true })

const propertyLimits = () => path('templateProperties/skuAssociations/:skuId/propertyLimits')

export const getPropLimits = (skuId: SkuId) => get<{ properties: SkuPropertyLimit[] }>(propertyLimits(), { skuId })
/** Replaces the whole list. */
export const updatePropLimits = (skuId: SkuId, properties: SkuPropertyLimit[]) =>
  putFor<{ properties: SkuPropertyLimit[] }>(propertyLimits(), { properties }, { skuId })
