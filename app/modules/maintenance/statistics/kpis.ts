import type { CountComparison } from '@/components/charts/countComparison'
import type { Graph } from '@/components/charts/graphs'
import type { TextKey } from '@/core/texts/translationsService'
import type { RangeTarget } from '@/statistics/statsFilter'
import type { PeriodType } from '@/core/dates/statsUtils'
import type { MntKpiPoint, MntStatisticsFilter, RankingPoint } from './records'
import { avgTimeGraphs } from '@/components/charts/avgTime'
import { vrkColors } from '@/core/constants'
import * as MntStatisticsService from './MntStatisticsService'

interface KpiFrame {
  title: TextKey
  about: 'requests' | 'planning'
}

/** Numbers or durations per week or month. */
export interface CountKpi extends KpiFrame {
  ask: (filter: MntStatisticsFilter) => Promise<MntKpiPoint[]>
  graphs: readonly Graph[]
  look: Pick<CountComparison, 'axesTitle' | 'isTime' | 'isStacked'>
}

/** Average times per week or month, with a target. */
export interface AverageKpi extends KpiFrame {
  ask: CountKpi['ask']
  graphs: readonly Graph[]
  getTarget: (type: PeriodType) => Promise<number | null>
  setTarget: (target: RangeTarget & { periodType: PeriodType }) => Promise<void>
}

/** Most frequent values of requests or planned activities. */
export interface RankingKpi extends Pick<KpiFrame, 'title'> {
  rank: (filter: MntStatisticsFilter, planned: boolean) => Promise<RankingPoint[]>
}

export type Kpi = CountKpi | AverageKpi | RankingKpi

const column = (field: string, label: string, color: string, newStack?: boolean): Graph => ({
  field,
  label,
  color,
  type: 'column',
  newStack,
})
const { success, danger, warning, info } = vrkColors
const quantity = { axesTitle: 'quantity' }

/** In the order of the page. */
export const kpis = {
  'REQUEST-OPENING-CLOSURE': {
    title: 'kpi_requests_opening_closure',
    about: 'requests',
    ask: MntStatisticsService.getOpeningClosureStats,
    look: { ...quantity, isStacked: true },
    graphs: [
      column('openings', 'opening_requests', warning),
      column('validClosures', 'valid_closure_requests', success, true),
      column('invalidClosures', 'invalid_closure_requests', vrkColors.default),
      { field: 'active', label: 'active_requests', color: danger, type: 'line', bullet: 'round' },
    ],
  },
  'REQUEST-SOLUTION-STATUS': {
    title: 'kpi_request_solution_status',
    about: 'requests',
    ask: MntStatisticsService.getSolutionStatusStats,
    look: quantity,
    graphs: [column('solved', 'solved_requests', success), column('unsolved', 'unsolved_requests', danger)],
  },
  'TAKING-CHARGE-AVG': {
    title: 'kpi_taking_charge_average_time',
    about: 'requests',
    ask: MntStatisticsService.getAcceptanceAvg,
    graphs: avgTimeGraphs,
    getTarget: MntStatisticsService.getAcceptanceAvgTarget,
    setTarget: MntStatisticsService.setAcceptanceAvgTarget,
  },
  'EXEC-AVG': {
    title: 'kpi_execution_average_time',
    about: 'requests',
    ask: MntStatisticsService.getExecAvg,
    graphs: avgTimeGraphs,
    getTarget: MntStatisticsService.getExecAvgTarget,
    setTarget: MntStatisticsService.setExecAvgTarget,
  },
  'TOP-CATEGORIES': { title: 'kpi_top_categories', rank: MntStatisticsService.getTopCategories },
  'TOP-COMPONENTS': { title: 'kpi_top_components', rank: MntStatisticsService.getTopComponents },
  'PLAN-COUNTS': {
    title: 'kpi_activity_status',
    about: 'planning',
    ask: MntStatisticsService.getPlanCount,
    look: quantity,
    graphs: [column('done', 'done_activities', success), column('elapsed', 'elapsed_activities', danger)],
  },
  'PLAN-REPORT-STATUS': {
    title: 'kpi_activity_checklist_status',
    about: 'planning',
    ask: MntStatisticsService.getPlanReportStatus,
    look: quantity,
    graphs: [
      column('successfullyDone', 'successfully_done_activities', success),
      column('unsuccessfullyDone', 'unsuccessfully_done_activities', danger),
      column('undone', 'undone_activities', warning),
    ],
  },
  'PLAN-WORKING-TIME': {
    title: 'kpi_activity_working_time',
    about: 'planning',
    ask: MntStatisticsService.getPlanWorkingTime,
    look: { axesTitle: 'time', isTime: true, isStacked: true },
    graphs: [column('millis', 'working_time', info)],
  },
} satisfies Record<string, Kpi>
export type KpiId = keyof typeof kpis
