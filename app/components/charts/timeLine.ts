import { vrkColors } from '@/core/constants'
import { writeDate } from '@/core/dates/dates'
import { t, type TextKey, tIfKnown } from '@/core/texts/translationsService'
import { limitDecimal } from '@/core/utils'
import { type Chart, sideTitle, timeAxis, valueAxis } from './chart'
import { type LinePoint, reducePoints } from './reducePoints'

export interface TimeLine {
  title: string
  /** Text key for the title of the value axis. */
  axesTitle: TextKey
  /** Sorted by time; may be 100,000 points. */
  points: readonly LinePoint[]
}

const write = (value: number) => limitDecimal(value, 4)

/** Line chart of a value over time. */
export function timeLine({ title, axesTitle, points }: TimeLine): Chart {
  // At most one column per pixel of the window.
  const drawn = reducePoints(points, innerWidth, ({ value }) => value)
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
