import type { RowStyle } from '@/core/dates/statsUtils'
import type { LegendEntry } from '@/core/dialogs/graphLegendModal'
import { type ChartSeries, columns, columnStyle, ink, textStyle, writeNumber } from './chart'

export interface Graph extends LegendEntry {
  /** Property of the rows that contains the values. */
  field: string
  bullet?: 'round'
  /** Starts a new stack beside the previous columns. */
  newStack?: boolean
  /** Shows the value in the column; only for percentages. */
  showLabel?: boolean
}

/** A period with the values of all graphs. */
export interface PeriodRow extends RowStyle {
  period: Date
}

/** ECharts can't hide single labels, so they are moved out of sight. */
const offScreen = -1000

export function valueOf(row: PeriodRow, field: string): number | null {
  const value = (row as PeriodRow & Record<string, unknown>)[field]
  return typeof value === 'number' ? value : null
}

/** Number of the stack for each column graph. */
export const stacksOf = (graphs: readonly Graph[]) => {
  let stack = 0
  return new Map(graphs.filter(graph => graph.type === 'column').map(graph => [graph, graph.newStack ? ++stack : stack]))
}

/** Heights of the columns, stacked if needed. */
export function heights(graphs: readonly Graph[], values: readonly PeriodRow[], isStacked = false): number[] {
  const stacks = stacksOf(graphs)
  return values.flatMap(row => {
    const sums = new Map<Graph | number, number>()
    for (const graph of graphs) {
      const place = isStacked ? (stacks.get(graph) ?? graph) : graph
      sums.set(place, (sums.get(place) ?? 0) + (valueOf(row, graph.field) ?? 0))
    }
    return [...sums.values()]
  })
}

interface Size {
  width: number
  height: number
}

/** Label in a column: rotated if the column is too narrow, hidden if it doesn't fit. */
function columnLabel(label: Size, column: Size) {
  const [height, width] = [label.width, label.height].sort((one, other) => one - other) as [number, number]
  const isUpright = width > column.width - 4
  const isCut = isUpright ? column.width < 9 || width > column.height : height > column.height
  return { rotate: isUpright ? 90 : 0, fontSize: Math.min(textStyle.fontSize, column.width - 1), ...(isCut && { x: offScreen }) }
}

/** Converts a graph to ECharts series. */
export function seriesOf(graph: Graph, values: readonly PeriodRow[], stack?: number, isPercentage = false): ChartSeries[] {
  const { field, color, type } = graph
  const numbers = values.map(row => valueOf(row, field))

  if (type === 'column') {
    return [
      {
        ...columns,
        id: field,
        color,
        stack: stack?.toString(),
        barGap: '8%',
        label: {
          show: isPercentage && graph.showLabel,
          color: '#fff',
          fontWeight: 600,
          formatter: ({ value }) => `${writeNumber(Number(value))}%`,
        },
        labelLayout: ({ labelRect, rect }) => columnLabel(labelRect, rect),
        data: values.map((row, index) => ({
          value: numbers[index] ?? null,
          itemStyle: columnStyle(color, row),
          ...(row.alpha < 1 && { label: { color: ink } }),
        })),
      },
    ]
  }
  if (type === 'step') {
    // Uses a separate axis, so that it covers the first and last period completely.
    return [
      {
        type: 'line',
        id: field,
        color,
        xAxisIndex: 1,
        symbol: 'none',
        silent: true,
        lineStyle: { width: 2 },
        data: numbers.flatMap((value, index) => [
          [index, value],
          [index + 1, value],
        ]),
      },
    ]
  }
  const line = {
    type: 'line',
    silent: true,
    color,
    lineStyle: { width: 2 },
    symbolSize: 8,
    // A single point has no line, so it needs a symbol.
    symbol: graph.bullet || values.length === 1 ? 'circle' : 'none',
  } as const
  const inProgress = values.map(row => row.dashLength > 0)
  const past: ChartSeries = { ...line, id: field, data: numbers.map((value, index) => (inProgress[index] ? null : value)) }
  if (!inProgress.includes(true)) return [past]
  return [
    past,
    // The dashed part to the current period has to be a separate series.
    {
      ...line,
      id: `${field}-in-progress`,
      lineStyle: { width: 2, type: 'dashed' },
      data: numbers.map((value, index) =>
        inProgress[index]
          ? { value, itemStyle: { opacity: values[index]?.alpha } }
          : { value: inProgress[index + 1] ? value : null, symbol: 'none' },
      ),
    },
  ]
}
