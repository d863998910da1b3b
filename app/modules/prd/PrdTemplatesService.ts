import type { Id, SkuId } from '@/core/ids'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getList, putFor, putForAny } from '@/core/server/server'

export interface StageCategory {
  /** Missing until it is stored. */
  id?: Id<'stage category'>
  description: string
  color: string
  deletable?: boolean
}

const path = (rest: string) => getModuleResourcePath('production-templating', rest)

/** Without a limit all categories of the group. */
export const getStageCategories = (search = '', lim?: number) =>
  getList<StageCategory>(path('stageCategories'), { search, ...lim && { lim, pag: 1 } })

/** Replaces the whole list. */
export const saveStageCategories = (list: { stageCategories: StageCategory[] }) =>
  putForAny<{ stageCategories: StageCategory[] }>(path('stageCategories'), list)

/** Between them a property of the SKU's pieces should lie; its process capability is reckoned from them. */
export interface SkuPropertyLimit {
  property: { id: Id<'template property'>, name: string }
  /** Null until they were set. */
  limitInferior: number | null
  limitSuperior: number | null
}

const propertyLimits = () => path('templateProperties/skuAssociations/:skuId/propertyLimits')

export const getPropLimits = (skuId: SkuId) => get<{ properties: SkuPropertyLimit[] }>(propertyLimits(), { skuId })
/** Replaces the whole list. */
export const updatePropLimits = (skuId: SkuId, properties: SkuPropertyLimit[]) =>
  putFor<{ properties: SkuPropertyLimit[] }>(propertyLimits(), { properties }, { skuId })
