import { vrkColors } from '@/core/constants'
import { writeDate } from '@/core/dates/dates'
import { t, type TextKey, tIfKnown } from '@/core/texts/translationsService'
import { limitDecimal } from '@/core/utils'
import { type Chart, sideTitle, timeAxis, valueAxis } from './chart'
import { type LinePoint, thinLine } from './thinLine'

export interface TimeLine {
  title: string
  /** What the values are. */
  axesTitle: TextKey
  /** In the order of time; there may be a hundred thousand. */
  points: readonly LinePoint[]
}

const write = (value: number) => limitDecimal(value, 4)

/** A value over time, drawn from no more points than the screen can show. */
export function timeLine({ title, axesTitle, points }: TimeLine): Chart {
  // No chart is wider than the window.
  const drawn = thinLine(points, innerWidth, ({ value }) => value)
  return {
    isEmpty: !points.length,
    isLong: true,
    option: {
      xAxis: timeAxis,
      yAxis: { ...valueAxis(sideTitle(tIfKnown(axesTitle)), write), scale: true },
      series: {
        type: 'line',
        silent: true,
        color: vrkColors.primary,
        showSymbol: false,
        lineStyle: { width: 1.5 },
        data: drawn.map(({ timestamp, value }) => [timestamp, value]),
      },
    },
    balloon(index) {
      const point = drawn[index]
      return (
        point && { at: point.timestamp, title: writeDate(point.timestamp, 'dd MMM yyyy HH:mm:ss'), values: [{ text: write(point.value) }] }
      )
    },
    table: () => ({
      fileName: title,
      head: [t('time'), tIfKnown(axesTitle)],
      rows: points.map(({ timestamp, value }) => [writeDate(timestamp, 'yyyy-MM-dd HH:mm:ss'), value]),
    }),
  }
}
