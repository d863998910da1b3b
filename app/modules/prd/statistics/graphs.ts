/*
 * Defines the charts that show values per period: how each is requested, which series it has and
 * how its axis looks. `periodGraphs` maps a graph type to these three functions, which all take
 * the filter because owners and targets can change the result. `rowOf` turns a returned point into
 * chart data, whose field names have to match the `field` of the series.
 */
import type { Graph } from '@/components/charts/graphs'
import type { CountComparison } from '@/components/charts/countComparison'
import type { GraphType, PrdStatsFilter, PrdStatsPoint } from './records'
import { vrkColors } from '@/core/constants'
import { periodTypeConverter } from '@/core/dates/statsUtils'
import { prdColors } from '../constants'
import * as PrdStatisticsService from './PrdStatisticsService'

type Look = Pick<CountComparison, 'axesTitle' | 'isPercentage' | 'isTime' | 'isStacked'>

/** A chart with one value per period: its request and its appearance. */
interface PeriodGraph {
  /**
   * The request gives points, which still have to go through `rowOf` before the series find their
   * fields.
   */
  ask: (filter: PrdStatsFilter) => Promise<PrdStatsPoint[]>
  graphs: (filter: PrdStatsFilter) => Graph[]
  look: (filter: PrdStatsFilter) => Look
}

const longest = 20
/**
 * A name of 20 characters stays whole; one of 21 becomes its first 20 and three dots.
 */
const shorten = (name: string) => (name.length > longest ? `${name.slice(0, longest)}...` : name)
/**
 * Used for both the series and the rows. If the two differed, the chart would find no values for
 * the items.
 */
const itemField = (id: string | number) => `itemId-${id}`

/** Series for the group and for each item, in different colours. */
const ownersOf = ({ group: [group], items }: PrdStatsFilter, showsLabels = false): Graph[] => [
  ...(group ? [{ field: 'groupVal', label: shorten(group.name), color: vrkColors.primary, type: 'column' as const, showLabel: true }] : []),
  ...items.map(({ id, name }, index) => ({
    field: itemField(id),
    label: shorten(name),
    color: prdColors[index % prdColors.length]!,
    type: 'column' as const,
    showLabel: showsLabels,
  })),
]

const column = (field: string, label: string, color: string): Graph => ({ field, label, color, type: 'column' })

/** Targets are shown for a single item or group only. */
export const hasTarget = ({ group, items }: PrdStatsFilter) => group.length + items.length === 1

/**
 * `rowOf` puts a value into one of the first two fields, so a period's column has the colour of
 * success or danger.
 */
const againstTarget: Graph[] = [
  { ...column('positiveOee', 'positive_oee', vrkColors.success), showLabel: true },
  { ...column('negativeOee', 'negative_oee', vrkColors.danger), showLabel: true },
  { field: 'target', label: 'target', color: vrkColors.info, type: 'step' },
]

const percent: Look = { axesTitle: 'percentage', isPercentage: true }
const pieces: Look = { axesTitle: 'pieces' }

/**
 * The record type makes the compiler demand an entry for each graph type except
 * 'PROCESS-ORDER-TIME', which has no value per period.
 */
export const periodGraphs: Record<Exclude<GraphType, 'PROCESS-ORDER-TIME'>, PeriodGraph> = {
  'OEE': {
    ask: PrdStatisticsService.getOee,
    // With a single owner the colours show whether the target was reached. With several they tell
    // the owners apart, so no target is drawn.
    graphs: filter => (hasTarget(filter) ? againstTarget : ownersOf(filter, true)),
    // Each period has either a positive or a negative column.
    look: filter => ({ ...percent, isStacked: hasTarget(filter) }),
  },
  'WORKING-TIME': {
    ask: PrdStatisticsService.getProcessingTimes,
    // The series are the same for any filter: they split a period's time into three parts, which
    // are stacked.
    graphs: () => [
      column('active', 'active_time', vrkColors.primary),
      column('pause', 'pause_time', vrkColors.info),
      column('noWork', 'no_work_time', vrkColors.default),
    ],
    look: () => ({ axesTitle: 'time', isTime: true, isStacked: true }),
  },
  'GOOD-PROD-PIECES': { ask: PrdStatisticsService.getGoodPiecesProduction, graphs: filter => ownersOf(filter), look: () => pieces },
  'SCRAP-PROD-PIECES': { ask: PrdStatisticsService.getScrapsProduction, graphs: filter => ownersOf(filter), look: () => pieces },
  'SCRAP-PROD-PERC': { ask: PrdStatisticsService.getScrapsPercentage, graphs: filter => ownersOf(filter), look: () => percent },
  'PRD-REQUESTS': {
    ask: PrdStatisticsService.getProductionRequests,
    // Fixed series again, stacked to show the two kinds of requests as one column.
    graphs: () => [
      column('managerInvolvement', 'manager_involvement', vrkColors.primary),
      column('managerAbsence', 'manager_absence', vrkColors.info),
    ],
    look: () => ({ axesTitle: 'quantity', isStacked: true }),
  },
}

/** Chart data of a period: a field for each item, and the value as `positiveOee` or `negativeOee`, depending on the target. */
export function rowOf({ periodType }: Pick<PrdStatsFilter, 'periodType'>, { values = [], ...point }: PrdStatsPoint) {
  // The group's value comes first, then that of the first item; `??` keeps a value of 0. With
  // several owners this is just one of them, but their series read `groupVal` and the item fields
  // instead. For example, 79 with target 80 goes to `negativeOee`, while 80, or 5 without a
  // target, goes to `positiveOee`.
  const value = point.groupVal ?? values[0]?.val ?? null
  return {
    ...periodTypeConverter(periodType, point),
    ...Object.fromEntries(values.map(({ itemId, val }) => [itemField(itemId), val])),
    [value === null || value >= (point.target ?? 0) ? 'positiveOee' : 'negativeOee']: value,
  }
}
