import type { PropertyChartData } from '../../records'
import { type Chart, isNarrow, textStyle } from '@/components/charts/chart'
import { writeNumber } from '@/core/texts/numbers'
import { t } from '@/core/texts/translationsService'
import { telColors } from '../../constants'
import { getChartTitle, writeValue } from '../values'

/** Pie or funnel chart of how often each value was measured. */
export function occurrencesChart(data: PropertyChartData, isFunnel = false): Chart {
  const occurrences = data.occurrences ?? []
  const slices = {
    color: [...telColors],
    silent: true,
    label: { ...textStyle, formatter: ({ name, value }: { name: string; value?: unknown }) => `${name}: ${writeNumber(Number(value))}` },
    labelLayout: { hideOverlap: true },
    data: occurrences.map(({ value, occurrences }) => ({ name: writeValue(value), value: occurrences })),
  }
  return {
    isEmpty: false,
    isRound: true,
    option: {
      series: isFunnel
        ? {
            ...slices,
            type: 'funnel',
            top: 24,
            bottom: 24,
            left: 24,
            right: '35%',
            minSize: '4%',
            label: { ...slices.label, position: 'right' },
          }
        : // Smaller on a phone, to leave room for the labels.
          {
            ...slices,
            type: 'pie',
            radius: isNarrow() ? '48%' : '70%',
            labelLine: { length: 8, length2: 8 },
            label: { ...slices.label, overflow: 'break', lineHeight: 15, edgeDistance: 0, bleedMargin: 0 },
          },
    },
    balloon(index) {
      const slice = occurrences[index]
      return slice && { title: writeValue(slice.value), values: [{ text: writeNumber(slice.occurrences) }] }
    },
    table: () => ({
      fileName: getChartTitle(data).toLowerCase(),
      head: [t('value'), t('quantity')],
      rows: occurrences.map(({ value, occurrences }) => [writeValue(value), occurrences]),
    }),
  }
}
