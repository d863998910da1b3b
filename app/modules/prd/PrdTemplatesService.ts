import type { Id } from '@/core/ids'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getList, putForAny } from '@/core/server/server'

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
