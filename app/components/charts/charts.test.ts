/*
 * Tests the charts by what a user gets from them: texts and shapes in the rendered SVG, contents
 * of the tooltip, and tables for export. Most cases build a chart from a few periods with the
 * helpers below, then either render it with draw or call balloon and table directly. The clock is
 * fixed and the English texts are loaded before the first case, since labels and the current
 * period depend on both.
 */
import type { Graph } from './graphs'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { vrkColors } from '@/core/constants'
import { type PeriodType, periodTypeConverter } from '@/core/dates/statsUtils'
import { loadTexts, startTexts } from '@/core/texts/translationsService'
import { avgTime } from './avgTime'
import { type Chart, drawnOption } from './chart'
import { toCsv } from './chartFiles'
import { type CountComparison, countComparison } from './countComparison'
import { deltaTime } from './deltaTime'
import { init } from './echarts'
import { topValues } from './topValues'

const hour = 3_600_000

beforeAll(async () => {
  // Months count from 0, so this is 20 March 2024, which makes 202403 the current month and 202412
  // the current week. Only Date is faked; timers and promises run as usual while the texts load.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 2, 20, 15, 30) })
  startTexts({ en: () => import('@/texts.en') }, 'en')
  await loadTexts()
})
afterAll(() => void vi.useRealTimers())

function draw(chart: Chart) {
  // Rendering to a string needs no DOM element, but then the size has to be given, as there is
  // nothing to measure.
  const drawing = init(null, null, { renderer: 'svg', ssr: true, width: 800, height: 400 })
  drawing.setOption(drawnOption(chart))
  const svg = drawing.renderToSVGString()
  drawing.dispose()
  return svg
}
/** Visible texts of a chart. */
const textsOf = (chart: Chart) => [...draw(chart).matchAll(/<text[^>]*>([^<]*)</g)].map(([, text]) => text)

/**
 * The label equals the field, so expected names in tooltips and heads can be read directly from
 * the fields of a case.
 */
const graph = (field: string, more: Partial<Graph> = {}): Graph => ({
  field,
  label: field,
  color: vrkColors.primary,
  type: 'column',
  ...more,
})

/**
 * Keys such as 202401 are integer-like, so Object.entries returns them in ascending order, however
 * a case writes them. The charts thus get their periods sorted.
 */
const rows = (type: PeriodType, fields: Record<string, object>) =>
  Object.entries(fields).map(([period, values]) => periodTypeConverter(type, { period, ...values }))

/**
 * A case states only what differs from a monthly chart with two column graphs; a given property
 * replaces the default as a whole, including the list of graphs.
 */
const compare = (given: Partial<CountComparison>) =>
  countComparison({
    title: 'OEE',
    axesTitle: 'quantity',
    viewType: 'MONTH',
    graphs: [graph('one'), graph('other')],
    values: [],
    showBalloon: true,
    ...given,
  })

// Each case has one month and states the lowest and highest label of the value axis. Stacked, 40
// and 70 reach 110, so the axis ends at 120; with a new stack the columns stand side by side and
// it ends at 70. For 1.4 hours the interval is 30 minutes, as 10 minutes would need more than 6
// steps, and the end is rounded up to 1h 30m. 30 and 15 hours add up to 45, which gives steps of
// 10 hours up to 50h.
it.each<[string, Partial<CountComparison>, object, string, string]>([
  ['percentages end at 100', { isPercentage: true }, { one: 40, other: 70 }, '0%', '100%'],
  ['one above frees the end', { isPercentage: true }, { one: 40, other: 120 }, '0%', '120%'],
  ['counts are whole', {}, { one: 1, other: 0 }, '0', '1'],
  ['stacked values add up', { isStacked: true }, { one: 40, other: 70 }, '0', '120'],
  [
    'unless a new stack starts',
    { isStacked: true, graphs: [graph('one'), graph('other', { newStack: true })] },
    { one: 40, other: 70 },
    '0',
    '70',
  ],
  ['durations have their own steps', { isTime: true }, { one: 1.4 * hour, other: 0 }, '0s', '1h 30m'],
  ['stacked durations add up', { isTime: true, isStacked: true }, { one: 30 * hour, other: 15 * hour }, '0s', '50h'],
])('value axis: %s', (_, given, fields, lowest, highest) => {
  const texts = textsOf(compare({ ...given, values: rows('MONTH', { 202401: fields }) }))
  // The labels of the value axis stand between the title of the category axis and its only period
  // in the SVG.
  const numbers = texts.slice(texts.indexOf('Month') + 1, texts.indexOf('Jan 2024'))
  expect([numbers.at(0), numbers.at(-1)]).toEqual([lowest, highest])
})

it('draws the current period paler and dashed, in columns and lines', () => {
  const graphs = [graph('one'), graph('other', { type: 'line', color: vrkColors.danger })]
  const past = { 202401: { one: 3, other: 5 }, 202402: { one: 4, other: 2 } }
  expect(draw(compare({ graphs, values: rows('MONTH', past) }))).not.toContain('stroke-dasharray')
  const svg = draw(compare({ graphs, values: rows('MONTH', { ...past, 202403: { one: 1, other: 1 } }) }))
  // One dashed outline for the column and one dashed line for the other graph; finished months
  // have none.
  expect(svg.match(/stroke-dasharray/g)).toHaveLength(2)
  // The last two hex digits are the opacity: 0x66 is 102 of 255, so 0.4.
  expect(svg).toContain('fill="#00546a66"')
})

it('shows the values of all graphs in the tooltip', () => {
  const given = {
    isPercentage: true,
    viewType: 'WEEK',
    graphs: [graph('one'), graph('other', { label: 'Line <b>2</b>' })],
    values: rows('WEEK', { 202411: { one: 86.5, other: null }, 202412: { one: 64, other: 71 } }),
  } as const
  // The other graph is null in this week, so it is left out instead of being shown as 0%.
  expect(compare(given).balloon(0)).toEqual({
    title: 'W11 2024',
    lines: ['11/03/2024 - 17/03/2024'],
    values: [{ name: 'one', color: vrkColors.primary, text: '86.5%' }],
  })
  // Week 12 contains the faked date and so gets the extra line. The markup in the label is passed
  // on unchanged, as plain text.
  expect(compare(given).balloon(1)).toMatchObject({
    lines: ['18/03/2024 - 24/03/2024', 'In progress...'],
    values: [{ text: '64%' }, { name: 'Line <b>2</b>', text: '71%' }],
  })
  expect(compare({ ...given, hidden: ['one'] }).balloon(1)?.values).toMatchObject([{ text: '71%' }])
  // Without showBalloon the tooltip still exists, but only with its period.
  expect(compare({ ...given, showBalloon: false }).balloon(1)?.values).toEqual([])
  // There are two periods, so index 2 has no row.
  expect(compare(given).balloon(2)).toBeUndefined()
})

// Hiding a graph affects the drawing, not the export. The field missing in 202412 becomes null, so
// that each row has as many cells as the head.
it('exports all fields with the keys of the periods, including hidden ones', () => {
  const values = rows('WEEK', { 202401: { one: 3, other: 4 }, 202412: { one: 5 } })
  expect(compare({ values, viewType: 'WEEK', hidden: ['one'] }).table()).toEqual({
    fileName: 'OEE 202401-202412 Week',
    head: ['Week', 'one', 'other'],
    rows: [
      ['202401', 3, 4],
      ['202412', 5, null],
    ],
  })
  // goodAvg and badAvg add no columns of their own; the table has a single time next to the
  // target.
  const averages = rows('MONTH', { 202401: { avg: 5, goodAvg: 5, target: 6 }, 202402: { avg: 7, badAvg: 7, target: null } })
  expect(avgTime({ title: 'Times', viewType: 'MONTH', values: averages }).table()).toEqual({
    fileName: 'Times 202401-202402 Month',
    head: ['Month', 'Time (ms)', 'Target (ms)'],
    rows: [
      ['202401', 5, 6],
      ['202402', 7, null],
    ],
  })
})

it('draws a target over the full width of a single period', () => {
  const svg = draw(
    avgTime({ title: 'Times', viewType: 'MONTH', values: rows('MONTH', { 202401: { goodAvg: 2 * hour, target: 3 * hour } }) }),
  )
  // Takes the x coordinates of both ends of the line in the target's colour. If no such path is
  // found, the difference is NaN and the expectation fails.
  const [, from, to] = /<path d="M([\d.]+) [\d.]+L([\d.]+) [\d.]+"[^>]*stroke="#00afe3"/.exec(svg) ?? []
  expect(Number(to) - Number(from)).toBeGreaterThan(600)
})

// The axis shortens the name to save space, while tooltip and table keep the full text.
it('truncates long names of a ranking, but only on the axis', () => {
  const description = 'Blister sealing temp. 2 B'
  const chart = topValues({
    title: 'Top',
    viewType: 'MONTH',
    period: new Date(2024, 1, 1),
    values: [{ description, value: 7, alpha: 1, dashLength: 0 }],
  })
  expect(textsOf(chart)).toContain('Blister sealing temp...')
  expect(chart.balloon(0)).toMatchObject({ lines: [description], values: [{ text: '7' }] })
  expect(chart.table()).toMatchObject({ fileName: 'Top 202402 Month', rows: [[description, 7]] })
})

// Exactly on time counts as not early, so 0 has a plus and the colour of late orders. An hour and
// 61 seconds is 1h 1m 1s, of which only the two largest parts are written.
it.each([
  [-2.5 * hour, vrkColors.success, '- 2h 30m'],
  [0, vrkColors.danger, '+ 0s'],
  [hour + 61_000, vrkColors.danger, '+ 1h 1m'],
])('%d ms from the plan', (delta, color, text) => {
  const chart = deltaTime({ title: 'PO time', since: '20240101', until: '20240131', values: [{ po: 'PO-7', delta }] })
  expect(chart.balloon(0)).toEqual({ title: 'PO-7', values: [{ text }] })
  expect(chart.option.series).toMatchObject({ data: [{ itemStyle: { color } }] })
  expect(chart.table()).toMatchObject({ fileName: 'PO time 20240101-20240131', rows: [['PO-7', delta]] })
})

// The formula gets an apostrophe in front and its quotes doubled. The number -3 also begins with a
// minus but is not a text, so it stays as it is. The comma in the second row is protected by the
// quotes, and null leaves the field after the last comma empty.
it('escapes formulas in CSV files', () =>
  expect(
    toCsv({
      fileName: 'a',
      head: ['PO', 'Time'],
      rows: [
        ['=HYPERLINK("x")', -3],
        ['Line, 2', null],
      ],
    }),
  ).toBe('"PO","Time"\r\n"\'=HYPERLINK(""x"")",-3\r\n"Line, 2",'))
