/*
 * Builds a column chart with one column per production order, above zero if late and below if
 * early. The same isLate check decides the sign in the text and the colour of the column, so both
 * agree. Axis, tooltip and table all read the rows in the given order.
 */
import { vrkColors } from '@/core/constants'
import { isLate } from '@/core/dates/isLate'
import { getChartFileName, type RowStyle } from '@/core/dates/statsUtils'
import { t } from '@/core/texts/translationsService'
import { fromMsToString } from '@/core/utils'
import { categoryAxis, type Chart, columns, columnStyle, sideTitle, valueAxis } from './chart'
import { durationAxis } from './durationAxis'

export interface DeltaRow extends Partial<RowStyle> {
  /** Reference of the production order. */
  po: string
  /** In milliseconds; negative if early. */
  delta: number
}

export interface DeltaTime {
  title: string
  values: readonly DeltaRow[]
  /**
   * Used with until only for the file name; the rows are not filtered by them.
   */
  since: string
  until: string
}

/**
 * The sign is written separately, so the duration itself has to be positive: -9,000,000 ms becomes
 * "- 2h 30m", and 0 becomes "+ 0s".
 */
const write = (delta: number) => `${isLate(delta, 0) ? '+' : '-'} ${fromMsToString(Math.abs(delta), 2).trim()}`

/** Chart of how early or late each order was. */
export const deltaTime = ({ title, values, since, until }: DeltaTime): Chart => ({
  isEmpty: !values.length,
  option: {
    xAxis: categoryAxis(
      t('po'),
      values.map(row => row.po),
    ),
    yAxis: { ...valueAxis(sideTitle(t('time')), write), ...durationAxis(values.map(row => row.delta)) },
    series: {
      ...columns,
      data: values.map(({ delta, alpha = 1, dashLength = 0 }) => ({
        value: delta,
        itemStyle: columnStyle(isLate(delta, 0) ? vrkColors.danger : vrkColors.success, { alpha, dashLength }),
      })),
    },
  },
  balloon(index) {
    const row = values[index]
    // An index without a row gives undefined, so no tooltip.
    return row && { title: row.po, values: [{ text: write(row.delta) }] }
  },
  table: () => ({
    fileName: getChartFileName(title, null, since, until),
    head: [t('po'), `${t('time')} (ms)`],
    rows: values.map(row => [row.po, row.delta]),
  }),
})
