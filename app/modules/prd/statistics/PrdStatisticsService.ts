/*
 * Requests the production statistics and stores the user's targets and panel. The chart requests
 * are built by `rowsAt`, which converts the filter for the query and normalises each returned
 * point, so callers get rows of one form. Targets and panel are read with `getIfAny`, as there may
 * be none yet, and are posted back to the path they came from.
 */
import type { ItemId } from '@/core/ids'
import type { PeriodType } from '@/core/dates/statsUtils'
import type { RangeTarget } from '@/statistics/statsFilter'
import type { OeeTargets, PrdStatsFilter, PrdStatsPanel, PrdStatsPoint, PrdTimeDelta } from './records'
import { statsModules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getIfAny, getRows, post } from '@/core/server/server'
import { normalisePoint } from './records'
import { getConvertedStatsFilter } from './statsQuery'

const path = (rest: string) => getModuleResourcePath(statsModules.prd, rest)
/**
 * The first call fixes the resource, the second takes the filter. The results share one signature,
 * so a chart's configuration can hold any of them as its request.
 */
const rowsAt = (rest: string) => (filter: PrdStatsFilter) =>
  getRows<PrdStatsPoint>(path(rest), getConvertedStatsFilter(filter)).then(rows => rows.map(normalisePoint))

export const getOee = rowsAt('productionActivities/oee')
export const getGoodPiecesProduction = rowsAt('productionActivities/goodPiecesProduction')
export const getScrapsProduction = rowsAt('productionActivities/scrapsProduction')
export const getScrapsPercentage = rowsAt('productionActivities/scrapsPercentage')
export const getProcessingTimes = rowsAt('productionActivities/processingTimes')
export const getProductionRequests = rowsAt('productionRequests')
/**
 * These rows are time deltas and not points, so they skip `normalisePoint`.
 */
export const getProductionInstances = (filter: PrdStatsFilter) =>
  getRows<PrdTimeDelta>(path('productionInstances'), getConvertedStatsFilter(filter))

/** The targets of an item, or of the whole group without an id. A new record names its owner, which saving needs. */
export const getCurrentTarget = async (itemId?: ItemId): Promise<OeeTargets> =>
  (await getIfAny<OeeTargets>(path('productionActivities/oee/currentTarget'), { itemId })) ?? (itemId ? { itemId } : { group: true })
/**
 * Posts to the path that `getCurrentTarget` reads, so a record from there can be changed and sent
 * back with its owner.
 */
export const setCurrentTarget = (targets: object) => post(path('productionActivities/oee/currentTarget'), targets)
/**
 * Sets the target of a period range. `itemId` may be null but can't be left out.
 */
export const setTarget = (target: RangeTarget & { periodType: PeriodType; itemId: ItemId | null; group: boolean }) =>
  post(path('productionActivities/oee/target'), target)

/** Undefined if the user has no panel yet. */
export const getFilter = () => getIfAny<PrdStatsPanel>(path('userFilters'))
/** `autosaved` repeats it until the server has answered. */
export const saveFilter = (panel: PrdStatsPanel) => post(path('userFilters'), panel, undefined, { mayGiveUp: true })
