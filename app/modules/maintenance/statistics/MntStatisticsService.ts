import type { PeriodType } from '@/core/dates/statsUtils'
import type { RangeTarget } from '@/statistics/statsFilter'
import type { MntKpiPoint, MntStatisticsFilter, RankingPoint } from './records'
import { statsModules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getRows, post } from '@/core/server/server'
import { normaliseRanking } from './records'
import { getConvertedStatsFilter } from './statsQuery'

const path = (rest: string) => getModuleResourcePath(statsModules.maintenance, rest)
const rowsAt = (rest: string) => (filter: MntStatisticsFilter) => getRows<MntKpiPoint>(path(rest), getConvertedStatsFilter(filter))
const rankingAt = (rest: string) => (filter: MntStatisticsFilter, planned: boolean) =>
  getRows<RankingPoint>(path(rest), { ...getConvertedStatsFilter(filter), ...(planned && { planned }) }).then(rows =>
    rows.map(normaliseRanking),
  )

export const getExecAvg = rowsAt('requests/executionAvg')
export const getAcceptanceAvg = rowsAt('requests/acceptanceAvg')
export const getOpeningClosureStats = rowsAt('requests/openingsClosuresActive')
export const getSolutionStatusStats = rowsAt('requests/solutionStatus')
export const getTopCategories = rankingAt('malfunctionCategories/ranking')
export const getTopComponents = rankingAt('components/ranking')
export const getPlanCount = rowsAt('plannedActivities/count')
export const getPlanReportStatus = rowsAt('plannedActivities/reportStatus')
export const getPlanWorkingTime = rowsAt('plannedActivities/workingTime')

type Target = RangeTarget & { periodType: PeriodType }
const targetAt = (rest: string) => async (periodType: PeriodType) => (await getRows<Target>(path(rest), { periodType }))[0]?.target ?? null

export const getExecAvgTarget = targetAt('requests/executionAvg/target')
export const getAcceptanceAvgTarget = targetAt('requests/acceptanceAvg/target')
export const setExecAvgTarget = (target: Target) => post(path('requests/executionAvg/target'), target)
export const setAcceptanceAvgTarget = (target: Target) => post(path('requests/acceptanceAvg/target'), target)
