import type { SkuId } from '@/core/ids'
import type {
  ProductionTemplate,
  PropertyLimits,
  SkuPropertyLimit,
  StageCategory,
  TemplateId,
  TemplateProperty,
  TemplatePropertyId,
  TemplatesQuery,
} from './templates/records'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getList, getWrapped, postForWrapped, putForAny, putForWrapped } from '@/core/server/server'
import { normaliseLimits, normaliseTemplate, normaliseTemplateProperty } from './normalisers'
import { templatesOf, templateStagesOf } from './shared/templates/templatesOf'

const path = (rest: string) => getModuleResourcePath('production-templating', rest)

const templates = () => path('productionTemplates')

export const {
  getTemplates,
  getTemplateById,
  saveTemplate,
  saveAsDraftTemplate,
  hideTemplateById,
  makeVisibleTemplateById,
  deleteTemplateById,
} = templatesOf<ProductionTemplate, TemplatesQuery>(templates, normaliseTemplate)

export const {
  save: saveTemplateStage,
  remove: deleteTemplateStage,
  moveUp: moveStageUp,
  moveDown: moveStageDown,
} = templateStagesOf<TemplateId>(templates)

/** The server requires a search text, even an empty one. Without `lim` it returns all entries. */
export const searchQuery = (search: string, lim?: number) => ({ search, ...(lim && { lim, pag: 1 }) })

export const getStageCategories = (search = '', lim?: number) => getList<StageCategory>(path('stageCategories'), searchQuery(search, lim))
/** Replaces the whole list. */
export const saveStageCategories = (list: { stageCategories: StageCategory[] }) =>
  putForAny<{ stageCategories: StageCategory[] }>(path('stageCategories'), list)

export const searchTemplateProperties = (search = '', lim?: number) =>
  getList<TemplateProperty>(path('templateProperties'), searchQuery(search, lim)).then(eachRow(normaliseTemplateProperty))

/** The limits that a SKU sets for some properties. */
export const getSkuAssociaitonsValues = (skuId: SkuId, propertyIds: TemplatePropertyId[]) =>
  postForWrapped<{ properties: PropertyLimits[] }>(
    path('templateProperties/skuAssociations'),
    { skuId, propertyIds },
    { properties: [] },
    {},
    { mayGiveUp: true },
  ).then(normaliseLimits)

const propertyLimits = () => path('templateProperties/skuAssociations/:skuId/propertyLimits')

export const getPropLimits = (skuId: SkuId) =>
  getWrapped<{ properties: SkuPropertyLimit[] }>(propertyLimits(), { properties: [] }, { skuId }).then(normaliseLimits)
/** Replaces the whole list. */
export const updatePropLimits = (skuId: SkuId, properties: SkuPropertyLimit[]) =>
  putForWrapped<{ properties: SkuPropertyLimit[] }>(propertyLimits(), { properties }, { properties: [] }, { skuId }).then(normaliseLimits)
