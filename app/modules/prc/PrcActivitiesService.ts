import type { ItemId } from '@/core/ids'
import type { StageCategory } from '../prd/templates/records'
import type { Activity, AssignedActivities } from './orders/records'
import type { StageId, SubProductionId } from './records'
import { modules } from '@/core/constants'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getPage, type PageQuery } from '@/core/server/server'
import { normaliseActivity, normaliseAssigned } from './normalisers'

const path = (rest: string) => getModuleResourcePath(modules.prc, rest)

/** Search parameters for finished activities; missing ones match everything. */
export interface ActivitiesQuery {
  itemId?: readonly ItemId[]
  categoryId?: readonly StageCategory['id'][]
  processOrder?: string
  since?: number
  until?: number
}

/** The activities assigned to the signed-in operator. */
export const getActivites = async () => normaliseAssigned((await get<AssignedActivities>(path('productionOrderActivities'))).assigned)
/** The id of an activity is that of its stage. */
export const getActivityById = (id: StageId) => get<Activity>(path('productionOrderActivities/:id'), { id }).then(normaliseActivity)
/** Reads a stage for its operators, who may not read the whole sub-production. */
export const getActivityStage = async (_: SubProductionId, id: StageId) => (await getActivityById(id)).stage
export const getActivitesArchive = (page?: PageQuery, filter?: ActivitiesQuery) =>
  getPage<Activity>(path('productionOrderActivityArchive'), page, filter).then(eachRow(normaliseActivity))
