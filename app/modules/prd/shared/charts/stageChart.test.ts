/*
 * Follows samplings and requests from `timelineOf` through `linesOf` to the two drawings made of
 * them: the full chart of `stageChart` and the small paths of `sparklinePaths`. Most tests compare
 * plain data; one group renders the chart to an SVG string and looks for its texts. Times are
 * small made-up numbers, which keeps the expected positions easy to work out. The texts have to be
 * loaded first, since tooltips and axes are compared in English.
 */
import type { Request } from '@/requests/records'
import type { Sampling } from '../../records'
import { beforeAll, expect, it } from 'vitest'
import { balloonBox } from '@/components/charts/balloonBox'
import { drawnOption } from '@/components/charts/chart'
import { init } from '@/components/charts/echarts'
import { loadTexts, startTexts } from '@/core/texts/translationsService'
import { sparklinePaths } from './sparklinePaths'
import { goodPieces, scrapPieces, scrapShare } from './measures'
import { timelineOf } from './stageTimeline'
import { controlsAt, type StageChart, stageChart } from './stageChart'
import { linesOf, visibleMaximum } from './stageLines'

beforeAll(async () => {
  startTexts({ en: () => import('@/texts.en') }, 'en')
  await loadTexts()
})

/**
 * A valid sensor count by default; `more` comes last and can override that.
 */
const at = (timestamp: number, lastModifiedValue: number | null, more: Partial<Sampling> = {}) =>
  ({ timestamp, lastModifiedValue, valid: true, source: 'SENSOR', ...more }) as Sampling
const request = (openingTime: number, closureTime: number | null, more: Partial<Request> = {}) =>
  ({ code: 'R', title: 'T', openingTime, closureTime, ...more }) as Request

/**
 * Spans the times 10 to 40, against which the requests below are placed.
 */
const shift = [at(10, 0), at(20, 5), at(40, 9)]
const chartOf = (samplings: Sampling[], more: Partial<StageChart> = {}, requests: Request[] = []) =>
  stageChart({ timeline: timelineOf(samplings, requests), measure: goodPieces, now: 30, color: '#123456', ...more })

// The columns are the requests, the times of their marks and the bands between them. Openings and
// closures outside 10 to 40, or exactly on these edges, get no mark. A band is cut off at the
// edges: a request from 15 to 50 is drawn from 15 to 40. With requests from 12 to 30 and 15 to 20,
// the bands end at 20, though the mark at 30 remains.
it.each<[string, Request[], number[], number[][]]>([
  ['opened and closed within', [request(15, 25)], [15, 25], [[15, 25]]],
  ['opened before', [request(5, 25)], [25], [[10, 25]]],
  ['opened before, after a mark of another one', [request(12, 14), request(5, 25)], [12, 14, 25], [[12, 14]]],
  ['closed after', [request(15, 50)], [15], [[15, 40]]],
  ['still open', [request(15, null)], [15], [[15, 40]]],
  ['around the whole', [request(5, 50), request(5, null)], [], []],
  ['at the very edges', [request(10, 40)], [], []],
  [
    'one within the other, whose closure cuts the band',
    [request(12, 30), request(15, 20)],
    [12, 15, 20, 30],
    [
      [12, 15],
      [15, 20],
    ],
  ],
])('shows when requests were open: %s', (_, requests, marks, requestSpans) => {
  const timeline = timelineOf(shift, requests)
  expect(timeline.marks.map(({ time }) => time)).toEqual(marks)
  expect(timeline.requestSpans).toEqual(requestSpans)
})

it('ignores invalid samplings and the requests between them', () => {
  const timeline = timelineOf([at(10, 1, { valid: false }), at(40, 2, { valid: false })], [request(15, 25)])
  expect(timeline).toEqual({ points: [], last: undefined, hasForecast: false, pauses: [], marks: [], requestSpans: [] })
})

// The invalid sampling at 15 is skipped, so the first pause lasts from 10 to 20. The one that
// starts at 30 has no later sampling to end it and is left out.
it('ends a pause at the next valid sampling', () =>
  expect(
    timelineOf([at(10, 0, { pauseStart: true }), at(15, 0, { valid: false }), at(20, 0), at(30, 0, { pauseStart: true })]).pauses,
  ).toEqual([[10, 20]]))

// Both lines contain the last actual count, 9 at time 40, so the forecast continues the measured
// line without a gap. The target has a single point, because one sampling alone has an expected
// value.
it('draws actual counts up to the last one, and the forecast from there on', () => {
  const samplings = [...shift, at(60, 15, { projection: true, expectedValue: 14 })]
  expect(linesOf(timelineOf(samplings), goodPieces, 100)).toEqual({
    measured: [
      [10, 0],
      [20, 5],
      [40, 9],
    ],
    forecast: [
      [40, 9],
      [60, 15],
    ],
    target: [[60, 14]],
  })
  // Without projected samplings the forecast is empty, rather than a lone point at the last count.
  expect(linesOf(timelineOf(shift), goodPieces, 100).forecast).toEqual([])
  // Without an actual count, everything is a forecast.
  expect(linesOf(timelineOf(samplings.map(sampling => ({ ...sampling, projection: true }))), goodPieces, 100)).toMatchObject({
    measured: [[10, 0]],
    forecast: { length: 4 },
  })
})

// The controls split the pieces into one part more than there are controls: 3 controls of 1000
// pieces are 1000 / 4 = 250 apart. No pieces or no count gives none.
it.each([
  [1000, 3, [250, 500, 750]],
  [500, 1, [250]],
  [1000, 2, [1000 / 3, 2000 / 3]],
  [0, 3, []],
  [500, 0, []],
  [500, null, []],
])('spaces the controls of %s pieces: %s', (pieces, count, values) =>
  expect(controlsAt({ pieces, count })).toEqual(values.map(value => expect.closeTo(value, 6))),
)

// The axis ends one percent above the greatest visible value, rounded down to whole pieces: 1234 +
// 12 = 1246, while 99 gains nothing.
it.each([
  [250, 252],
  [99, 99],
  [1234, 1246],
])('with a maximum of %d the axis ends at %d', (greatest, end) => {
  // The counts at 10 and 40 are twice as high but outside the zoom; if they were included, the
  // axis for 250 would end at 505.
  const samplings = [at(10, greatest * 2), at(20, greatest), at(30, 1), at(40, greatest * 2)]
  expect(chartOf(samplings, { zoom: [15, 35] }).option).toMatchObject({ xAxis: { min: 15, max: 35 }, yAxis: { min: 0, max: end } })
  // Without a zoom the end of the axis is left to the chart library.
  expect(chartOf(samplings).option.yAxis).not.toHaveProperty('max')
})

it('finds the maximum of all lines in a time range', () => {
  const timeline = timelineOf([at(10, 4, { expectedValue: 7, scrapsPercentage: 1.5 }), at(20, 90)])
  // The range holds the sampling at 10 but not the 90 at 20. Good pieces give 7, as the target is
  // above the count of 4; scraps have no target and give 4. The share gives its limit of 3, or the
  // measured 1.5 without a limit.
  expect([goodPieces, scrapPieces, scrapShare(3), scrapShare()].map(measure => visibleMaximum(timeline, measure, [5, 15]))).toEqual([
    7, 4, 3, 1.5,
  ])
  // A range without samplings gives 0, for which `stageChart` sets no maximum.
  expect(visibleMaximum(timeline, goodPieces, [11, 12])).toBe(0)
})

it('shows counts and requests in the tooltip, without interpreting titles as HTML', () => {
  const title = `<img src=x onerror=alert(1)>${'x'.repeat(40)}`
  // The tooltip has one index per distinct time, in order: 1000, 5000 for the opening, and 9000.
  // Index 3 is therefore past the end. Marks count as near within a hundredth of the range, here
  // 80, so the request isn't listed at 1000.
  const chart = chartOf([at(1000, 3, { expectedValue: 4 }), at(9000, 12, { projection: true })], {}, [
    request(5000, null, { code: '<b>R-1</b>', title }),
  ])
  expect(chart.balloon(0)).toMatchObject({
    at: 1000,
    lines: [],
    values: [
      { name: 'Produced pieces', text: '3' },
      { name: 'Planned pieces', text: '4' },
    ],
  })
  expect(chart.balloon(2)).toMatchObject({ values: [{ name: 'Prediction', text: '12' }] })
  expect(chart.balloon(3)).toBeUndefined()

  const box = balloonBox(chart.balloon(1)!)
  // The code contains a `b` tag and the title an `img` tag; neither may become an element. Both
  // must appear as text instead, the title cut to 60 characters.
  expect(box.querySelectorAll('img, b b')).toHaveLength(0)
  expect(box.textContent).toContain(`${title.slice(0, 60)}...`)
  expect(box.textContent).toContain('OPENING<b>R-1</b>')
})

it('shows scraps in percent with the acceptable percentage', () => {
  const chart = chartOf([at(10, 3, { scrapsPercentage: 2.5 })], { measure: scrapShare(2) })
  expect(chart.balloon(0)?.values).toMatchObject([
    { name: '% Scraps', text: '2.5%' },
    { name: '% Expected scraps', text: '2%' },
  ])
})

/**
 * Renders on the server-side path of the library, which needs no element, and collects the
 * contents of the `text` tags. The string has to be taken before the drawing is disposed of.
 */
function textsOn(more: Partial<StageChart>, samplings = shift) {
  const drawing = init(null, null, { renderer: 'svg', ssr: true, width: 800, height: 400 })
  drawing.setOption(drawnOption(chartOf(samplings, { controls: { pieces: 8, count: 1 }, ...more })))
  const texts = [...drawing.renderToSVGString().matchAll(/<text[^>]*>([^<]*)</g)].map(([, text]) => text)
  drawing.dispose()
  return texts
}

it('marks controls and the current time, and labels the axes on wide screens', () => {
  // The default time of 30 lies within the samplings, and one control for 8 pieces is due at 4, so
  // both guides are on the axes.
  expect(textsOn({})).toEqual(expect.arrayContaining(['NOW', 'IPC 1', 'Pieces', 'Time']))
  expect(textsOn({ isMobile: true })).not.toEqual(expect.arrayContaining(['Pieces']))
  // Hidden long after the last count.
  expect(textsOn({ now: 999 })).not.toContain('NOW')
  // Also without an acceptable percentage.
  expect(textsOn({ measure: scrapPieces })).toContain('NOW')
  // Without samplings both ends of the time axis fall back to the current time, and the titles are
  // still drawn.
  expect(textsOn({}, [])).toContain('Pieces')
})

it('scales the sparkline to its box', () => {
  const lines = sparklinePaths(
    timelineOf([at(0, 0, { expectedValue: 0 }), at(50, 50, { expectedValue: 100 }), at(100, 100, { projection: true })], [request(25, 75)]),
    goodPieces,
  )
  // The box is 1000 by 500, so time 50 of 100 is at x 500. The greatest value, 100, is raised to
  // 105 to leave room for the stroke: 50 is at 500 - 50 * 500 / 105, rounded to 262, and 100 is at
  // 24. `h0` is a line without length, which marks the last count as a dot if line caps are round.
  expect(lines).toMatchObject({
    measured: 'M0 500L500 262',
    forecast: 'M500 262L1000 24',
    target: 'M0 500L500 24',
    requestSpans: 'M250 500L750 500',
    last: 'M500 262h0',
    marks: ['25%', '75%'],
  })
  // Without points the paths are empty strings, and the area doesn't look for a first target
  // point.
  expect(sparklinePaths(timelineOf([]), goodPieces)).toMatchObject({ measured: '', target: '', targetArea: '', last: '' })
})
