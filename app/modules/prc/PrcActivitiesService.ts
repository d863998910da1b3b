import type { ItemId } from '@/core/ids'
import type { StageCategory } from '../prd/templates/records'
import type { Activity, AssignedActivities } from './orders/records'
import type { StageId } from './records'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getPage, type PageQuery, type RequestOptions } from '@/core/server/server'
import { wholeActivity } from './wholeRecords'

const path = (rest: string) => getModuleResourcePath(modules.prc, rest)

/** What the server compares finished activities with; missing and empty keys ask for all. */
export interface ActivitiesQuery {
  itemId?: readonly ItemId[]
  categoryId?: readonly StageCategory['id'][]
  processOrder?: string
  since?: number
  until?: number
}

/** What the logged operator has to do, and what he has begun. */
export async function getActivites(options?: RequestOptions) {
  const { assigned } = await get<AssignedActivities>(path('productionOrderActivities'), {}, options)
  const { active = [], notActive = [] } = assigned
  return { active: active.map(wholeActivity), notActive: notActive.map(wholeActivity) }
}
/** An activity is known by its stage. */
export const getActivityById = async (id: StageId, options?: RequestOptions) => wholeActivity(await get<Activity>(path('productionOrderActivities/:id'), { id }, options))
export async function getActivitesArchive(page?: PageQuery, filter?: ActivitiesQuery) {
  const found = await getPage<Activity>(path('productionOrderActivityArchive'), page, filter)
  found.results.forEach(wholeActivity)
  return found
}
