import type { Id } from '@/core/ids'
import type { PageResult } from '@/core/records'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, put } from '@/core/server/server'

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
  get<PageResult<StageCategory>>(path('stageCategories'), { search, ...lim && { lim, pag: 1 } })

/** Replaces the whole list. */
export const saveStageCategories = (list: { stageCategories: StageCategory[] }) =>
  put<{ stageCategories: StageCategory[] } | undefined>(path('stageCategories'), list)
