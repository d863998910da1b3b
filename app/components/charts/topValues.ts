import { vrkColors } from '@/core/constants'
import { getChartFileName, type PeriodType, type RowStyle } from '@/core/dates/statsUtils'
import { t } from '@/core/texts/translationsService'
import { categoryAxis, type Chart, columns, columnStyle, textStyle, valueAxis, writeNumber } from './chart'

export interface TopValue extends RowStyle {
  description: string
  value: number
  color?: string
}

export interface TopValues {
  title: string
  values: readonly TopValue[]
  viewType: PeriodType
  period: Date
}

const longest = 20
const shorten = (text: string) => (text.length > longest ? `${text.slice(0, longest)}...` : text)

/** Ranking as horizontal bars. */
export const topValues = ({ title, values, viewType, period }: TopValues): Chart => ({
  isEmpty: !values.length,
  isRotated: true,
  option: {
    xAxis: { ...valueAxis(t('quantity'), writeNumber), minInterval: 1, nameLocation: 'middle', nameGap: 30 },
    yAxis: {
      ...categoryAxis(
        '',
        values.map(row => shorten(row.description)),
      ),
      axisLabel: textStyle,
      inverse: true,
    },
    series: {
      ...columns,
      data: values.map(row => ({ value: row.value, itemStyle: columnStyle(row.color ?? vrkColors.primary, row) })),
    },
  },
  balloon(index) {
    const row = values[index]
    return row && { title: '', lines: [row.description], values: [{ text: writeNumber(row.value) }] }
  },
  table: () => ({
    fileName: getChartFileName(title, viewType, period),
    head: [t('description'), t('value')],
    rows: values.map(row => [row.description, row.value]),
  }),
})
