/*
 * Draws average times per period as columns with a target line. The drawing comes from
 * countComparison, and only the exported table is replaced.
 */
import type { Chart } from './chart'
import type { Graph, PeriodRow } from './graphs'
import { vrkColors } from '@/core/constants'
import { fromDateToIso, getPeriodLabel, type PeriodType } from '@/core/dates/statsUtils'
import { t } from '@/core/texts/translationsService'
import { countComparison } from './countComparison'

/** Average times of a period, in milliseconds. */
export interface AvgTimeRow extends PeriodRow {
  /**
   * Used for the exported table; the columns are drawn from the two fields below.
   */
  avg?: number | null
  /** The average is repeated in one of these fields, depending on the target. */
  goodAvg?: number | null
  badAvg?: number | null
  target?: number | null
}

export interface AvgTime {
  title: string
  values: readonly AvgTimeRow[]
  viewType: PeriodType
  hidden?: readonly string[]
}

/**
 * Only one of the two averages is expected per period, so stacking them gives a single column as
 * high as the average, in the colour of its field.
 */
export const avgTimeGraphs: readonly Graph[] = [
  { field: 'goodAvg', label: 'good_average', color: vrkColors.success, type: 'column' },
  { field: 'badAvg', label: 'bad_average', color: vrkColors.danger, type: 'column' },
  { field: 'target', label: 'target', color: vrkColors.info, type: 'step', newStack: true },
]

export function avgTime(given: AvgTime): Chart {
  const chart = countComparison({ ...given, graphs: avgTimeGraphs, axesTitle: 'time', isTime: true, isStacked: true, showBalloon: true })
  return {
    ...chart,
    // Exports one average per row in plain milliseconds, instead of the two coloured fields. A
    // missing value becomes null, but an average of 0 stays 0.
    table: () => ({
      fileName: chart.table().fileName,
      head: [getPeriodLabel(given.viewType), `${t('time')} (ms)`, `${t('target')} (ms)`],
      rows: given.values.map(({ period, avg, target }) => [fromDateToIso(given.viewType, period), avg ?? null, target ?? null]),
    }),
  }
}
