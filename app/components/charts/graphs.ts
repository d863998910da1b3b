import type { RowStyle } from '@/core/dates/statsUtils'
import type { LegendEntry } from '@/core/dialogs/graphLegendModal'
import { type ChartSeries, columns, columnStyle, ink, textStyle, writeNumber } from './chart'

export interface Graph extends LegendEntry {
  /** The field of the rows that holds its values. */
  field: string
  bullet?: 'round'
  /** Stands beside what came before, not on top. */
  newStack?: boolean
  /** Writes the value into the column, of percentages only. */
  showLabel?: boolean
}

/** A period with a value in the field of each graph. */
export interface PeriodRow extends RowStyle {
  period: Date
}

/** The chart has no other way to leave out a single label. */
const offScreen = -1000

export function valueOf(row: PeriodRow, field: string): number | null {
  const value = (row as PeriodRow & Record<string, unknown>)[field]
  return typeof value === 'number' ? value : null
}

/** Each column stands on the one before it, unless that ends a stack. */
export const stacksOf = (graphs: readonly Graph[]) => {
  let stack = 0
  return new Map(graphs.filter(graph => graph.type === 'column').map(graph => [graph, graph.newStack ? ++stack : stack]))
}

/** The values as high as they are drawn. */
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

/** The value within a column: upright and smaller when the column is too slim, and none when even that doesn't fit. */
function columnLabel(label: Size, column: Size) {
  const [height, width] = [label.width, label.height].sort((one, other) => one - other) as [number, number]
  const isUpright = width > column.width - 4
  const isCut = isUpright ? column.width < 9 || width > column.height : height > column.height
  return { rotate: isUpright ? 90 : 0, fontSize: Math.min(textStyle.fontSize, column.width - 1), ...(isCut && { x: offScreen }) }
}

/** A graph as the drawing program takes it; that of a percentage may write its values. */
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
    // On an axis of its own, so that it spans the whole of the first and the last period.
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
    // A line of one point would not be seen.
    symbol: graph.bullet || values.length === 1 ? 'circle' : 'none',
  } as const
  const inProgress = values.map(row => row.dashLength > 0)
  const past: ChartSeries = { ...line, id: field, data: numbers.map((value, index) => (inProgress[index] ? null : value)) }
  if (!inProgress.includes(true)) return [past]
  return [
    past,
    // Only the way to the period in progress is dashed, which takes a line of its own.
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
