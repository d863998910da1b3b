import { beforeAll, expect, it } from 'vitest'
import { type Chart, drawnOption } from '@/components/charts/chart'
import { toCsv } from '@/components/charts/chartFiles'
import { init } from '@/components/charts/echarts'
import { vrkColors } from '@/core/constants'
import { loadTexts, startTexts } from '@/core/texts/translationsService'
import type { PropertyChartData } from '../../records'
import { occurrencesChart } from './occurrencesChart'
import { seriesChart } from './seriesChart'

beforeAll(async () => {
  startTexts({ en: () => import('@/texts.en') }, 'en')
  await loadTexts()
})

function draw(chart: Chart) {
  const drawing = init(null, null, { renderer: 'svg', ssr: true, width: 800, height: 400 })
  drawing.setOption(drawnOption(chart))
  const svg = drawing.renderToSVGString()
  drawing.dispose()
  return svg
}
const textsOf = (chart: Chart) => [...draw(chart).matchAll(/<text[^>]*>([^<]*)</g)].map(([, text]) => text)

const start = new Date(2024, 2, 20, 9).getTime()
const points = [4, 8, 15, 8, 4].map((value, index) => ({ timestamp: start + index * 1000, value }))
const property = { id: 1 as never, name: 'Force', type: 'NUMERIC' } as const
const data: PropertyChartData = {
  property,
  series: points,
  statsValues: { μ: 7.8 },
  thresholds: [
    { description: 'Far too high', min: 10, max: null, color: '#EC407A' },
    { description: 'As it is', min: 5, max: 10, color: '#0097A7' },
  ],
}
const series = (more: Partial<PropertyChartData> = {}, isColumn = false) =>
  seriesChart({ data: { ...data, ...more }, points, shown: points, isColumn })

it.each([false, true])(
  'draws values in the colour of their threshold, with lines for statistics and thresholds; as columns: %s',
  isColumn => {
    const chart = series({}, isColumn)
    expect([0, 1, 2].map(index => chart.balloon(index)?.values)).toEqual([
      [{ text: '4', color: vrkColors.primary }],
      [{ text: '8', color: '#0097A7' }],
      [{ text: '15', color: '#EC407A' }],
    ])
    for (const color of [vrkColors.primary, '#0097A7', '#EC407A']) expect(draw(chart).toLowerCase()).toContain(color.toLowerCase())
    expect(textsOf(chart)).toEqual(expect.arrayContaining(['μ', 'Far too...', 'As it is']))
    expect(series({ thresholds: undefined }, isColumn).balloon(0)?.values[0]?.color).toBe(vrkColors.info)
  },
)

it.each([false, true])("doesn't let the labels of lines overlap, and omits those outside of the chart; as columns: %s", isColumn => {
  const thresholds = Object.entries({ Warm: 7.79, Hot: 14.9, Boiling: 100 }).map(([description, min]) => ({
    description,
    min,
    color: '#EC407A',
  }))
  const svg = draw(series({ statsValues: { 'μ': 7.8, 'μ+σ': 7.81 }, thresholds }, isColumn))
  const heights = new Map([...svg.matchAll(/translate\(\S+ (\S+)\)"[^<]*>([^<]*)</g)].map(([, y, text]) => [text, Number(y)]))
  const [hot, above, mean, warm] = ['Hot', 'μ+σ', 'μ', 'Warm'].map(name => heights.get(name)!) as [number, number, number, number]
  expect([above - hot > 12, mean - above, warm - mean, heights.has('Boiling')]).toEqual([true, 12, 12, false])
})

it('escapes texts', () => {
  const chart = occurrencesChart({
    property: { ...property, type: 'STRING' },
    occurrences: [
      { value: '{b}<img src=x>', occurrences: 3 },
      { value: '=1+1', occurrences: 2 },
    ],
  })
  expect(textsOf(chart)).toContain('{b}&lt;img src=x&gt;: 3')
  expect(toCsv(chart.table())).toContain(`"'=1+1",2`)
  expect(draw(occurrencesChart({ property, occurrences: [{ value: true, occurrences: 3 }] }, true))).toContain('true: 3')
})

it.each([false, true])('draws the axes without values; as columns: %s', isColumn => {
  const chart = seriesChart({ data: { property, thresholds: [] }, points: [], shown: [], isColumn })
  expect(textsOf(chart)).toContain('Time')
  expect(chart.balloon(0)).toBeUndefined()
})
