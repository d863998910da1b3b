/*
 * Builds a chart that compares several graphs over the same periods, as columns, lines or steps.
 * Hidden graphs are removed first; the rest determine the value axis, series, tooltip and legend,
 * while the table for export uses all given graphs. The index of a period is shared by axis
 * labels, series and tooltip, so they have to keep the order of the values.
 */
import {
  fromDateToIso,
  getChartFileName,
  getchartPeriodLabel,
  getPeriodLabel,
  type PeriodType,
  periodToString,
} from '@/core/dates/statsUtils'
import { type TextKey, tIfKnown } from '@/core/texts/translationsService'
import { fromMsToString } from '@/core/utils'
import { categoryAxis, type Chart, sideTitle, valueAxis, writeNumber } from './chart'
import { durationAxis } from './durationAxis'
import { type Graph, heights, type PeriodRow, seriesOf, stacksOf, valueOf } from './graphs'

export interface CountComparison {
  title: string
  /** Text key for the title of the value axis. */
  axesTitle: TextKey
  /**
   * The order matters for stacks: newStack applies to its own graph and the column graphs after
   * it.
   */
  graphs: readonly Graph[]
  /**
   * The first and last row name the exported file, so the periods should be sorted.
   */
  values: readonly PeriodRow[]
  viewType: PeriodType
  /**
   * The axis ends at 100 unless something drawn is higher; a stack counts with its sum.
   */
  isPercentage?: boolean
  /** The values are durations in milliseconds. */
  isTime?: boolean
  isStacked?: boolean
  /** Shows the values in the tooltip, not only the period. */
  showBalloon?: boolean
  /** Fields of the hidden graphs. */
  hidden?: readonly string[]
}

export function countComparison(given: CountComparison): Chart {
  const { title, axesTitle, values, viewType, isPercentage, isTime, isStacked, showBalloon, hidden = [] } = given
  // Filtered before the heights are calculated, so that the axis fits the visible graphs only.
  const graphs = given.graphs.filter(graph => !hidden.includes(graph.field))
  // The axis asks for two parts of a duration to keep its labels short; the tooltip sets no limit.
  const write = (value: number, parts?: number) =>
    isTime ? fromMsToString(value, parts).trim() : `${writeNumber(value)}${isPercentage ? '%' : ''}`
  // For 40 and 70 in one period this is [40, 70], or [110] if they are stacked.
  const drawn = heights(graphs, values, isStacked)
  // Contains only column graphs, so lines and steps get no stack number and keep their own height.
  const stacks = stacksOf(graphs)
  const unit = isTime ? ' (ms)' : isPercentage ? ' (%)' : ''

  return {
    isEmpty: !values.length,
    option: {
      xAxis: [
        categoryAxis(
          getPeriodLabel(viewType),
          values.map(row => periodToString(viewType, row.period)),
        ),
        { type: 'value', show: false, min: 0, max: values.length, axisPointer: { show: false, triggerTooltip: false } },
      ],
      yAxis: {
        ...valueAxis(sideTitle(tIfKnown(axesTitle)), value => write(value, 2)),
        ...(isTime && durationAxis(drawn)),
        ...(isPercentage ? { min: 0, max: drawn.some(value => value > 100) ? undefined : 100 } : { minInterval: 1 }),
      },
      series: [
        // Invisible line, to have a tooltip for periods without values, too.
        { type: 'line', silent: true, symbol: 'none', lineStyle: { opacity: 0 }, data: values.map(() => 0) },
        ...graphs.flatMap(graph => seriesOf(graph, values, isStacked ? stacks.get(graph) : undefined, isPercentage)),
      ],
    },

    balloon(index) {
      const row = values[index]
      if (!row) return
      const shown = showBalloon ? graphs : []
      return {
        ...getchartPeriodLabel(viewType, row.period),
        values: shown.flatMap(graph => {
          // A missing value is skipped, but 0 is shown.
          const value = valueOf(row, graph.field)
          return value === null ? [] : { name: tIfKnown(graph.label), color: graph.color, text: write(value) }
        }),
      }
    },

    table: () => ({
      fileName: getChartFileName(title, viewType, values[0]?.period ?? '', values.at(-1)?.period),
      head: [getPeriodLabel(viewType), ...given.graphs.map(graph => tIfKnown(graph.label) + unit)],
      rows: values.map(row => [fromDateToIso(viewType, row.period), ...given.graphs.map(graph => valueOf(row, graph.field))]),
    }),

    legend: graphs,
  }
}
