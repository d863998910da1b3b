import type { ItemId } from '@/core/ids'
import type { StageCategory } from '../prd/templates/records'
import type { Activity, AssignedActivities } from './orders/records'
import type { StageId } from './records'
import { modules } from '@/core/constants'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getPage, type PageQuery } from '@/core/server/server'
import { normaliseActivity, normaliseAssigned } from './normalisers'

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
export const getActivites = async () => normaliseAssigned((await get<AssignedActivities>(path('productionOrderActivities'))).assigned)
/** An activity is known by its stage. */
export const getActivityById = (id: StageId) => get<Activity>(path('productionOrderActivities/:id'), { id }).then(normaliseActivity)
export const getActivitesArchive = (page?: PageQuery, filter?: ActivitiesQuery) =>
  getPage<Activity>(path('productionOrderActivityArchive'), page, filter).then(eachRow(normaliseActivity))
