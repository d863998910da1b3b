// @vitest-environment node
import { expect, it } from 'vitest'
import type { SensorValue } from '../../app/modules/tel/records.ts'
import { readSpreadsheet } from '../printouts/spreadsheet.ts'
import type { Sent } from '../records.ts'
import { testPlatform } from '../testing.ts'
import { day, minute } from '../core/times.ts'

/**
 * The tests share this platform and run in order, so a later one sees what an earlier one stored,
 * such as the value fed a day ahead.
 */
const { platform, ask, signIn } = await testPlatform()
const { items, sensorProperties, fedValues } = platform.records
/**
 * The names are matched to the addresses by position only.
 */
const [admin, manager, reader, operator, stranger] = (await Promise.all(
  [
    'laura.benassi@valdorsa.example',
    'beatrice.calzavara@valdorsa.example',
    'hans.oberleitner@valdorsa.example',
    'elena.zanforlin@valdorsa.example',
    'helen.marwick@dalvorne.example',
  ].map(signIn),
)) as [string, string, string, string, string]

const api = (method: string, path: string, body?: object, token = admin) => ask(method, `vorkanta-telemetry/v1/${path}`, token, body)
const itemNamed = (name: string) => items.first(item => item.name === name)!
const propertyNamed = (name: string, of: string) =>
  sensorProperties.first(property => property.itemId === itemNamed(of).id && property.name === name)!
const press = itemNamed('Press PR-12')
/**
 * The lathe is not the one that simulateOverheating heats up, and the former sensor has a fixed
 * end, which the export test relies on.
 */
const [temperature, former] = [propertyNamed('Spindle temperature', 'Lathe TR-40'), propertyNamed('Oil temperature', 'Press PR-12')]

/**
 * At one value every 1.5 seconds, 15,000 values reach back a little over six hours.
 */
const valuesOf = async (query: string) =>
  (await api('GET', `sensorData/${press.id}?lim=15000&${query}`)).body.results as unknown as Sent<SensorValue>[]
/**
 * Without a query the chart has no period and shows the latest values.
 */
const chartOf = async ({ id, itemId }: { id: number; itemId: number }, query = '') =>
  (
    (await api('GET', `sensorData/chart/${itemId}?propertyId=${id}&${query}`)).body.data as {
      series: { timestamp: number; value: number }[]
    }[]
  )[0]!

// The statuses are those of admin, manager, reader, operator and stranger, in this order. The
// stranger gets 404, not 403, wherever the path names a record, so the answer does not reveal that
// it exists; requests that name none succeed.
it.each<[string, string, object | undefined, [number, number, number, number, number]]>([
  ['GET', `telemetrizedItems/${press.id}`, undefined, [200, 200, 200, 200, 404]],
  ['GET', `sensorData/${press.id}?lim=1`, undefined, [200, 200, 200, 200, 404]],
  ['PUT', `properties/${former.id}/thresholds`, { thresholds: [] }, [200, 200, 403, 403, 404]],
  ['POST', `telemetrizedItems/${press.id}/activation`, {}, [200, 200, 403, 403, 404]],
  ['POST', `telemetrizedItems/${press.id}/favoriteProperties`, { propertyId: former.id }, [200, 200, 200, 200, 404]],
  ['POST', 'telemetryMaps', { name: 'Hall', imageId: 40_001, json: { markers: {} } }, [200, 200, 403, 403, 200]],
  ['GET', 'telemetryMaps/230001', undefined, [200, 200, 200, 403, 404]],
  ['GET', 'telemetryMaps', undefined, [200, 200, 200, 403, 200]],
])('answers %s %s by who asks', async (method, path, body, expected) => {
  const answers = await Promise.all([admin, manager, reader, operator, stranger].map(token => api(method, path, body, token)))
  expect(answers.map(({ status }) => status)).toEqual(expected)
})

it('tells of no property whose machine one may not read', async () => {
  const repairer = await signIn('michela.toffanin@valdorsa.example')
  for (const [token, known] of [
    [reader, 1],
    [repairer, 0],
    [stranger, 0],
  ] as const) {
    // A property that may not be read is left out of the results, not refused.
    expect((await api('POST', 'properties/search', { ids: [temperature.id] }, token)).body.results).toHaveLength(known)
  }
  expect((await api('GET', 'properties', undefined, repairer)).body.results).toEqual([])
})

it('stores a value every 1 to 2 seconds, and lists the newest first', async () => {
  const values = await valuesOf(`propertyId=${propertyNamed('Force', 'Press PR-12').id}`)
  // The newest value comes first, so `values[index]` is the one that follows in time and the steps
  // are positive.
  const steps = values.slice(1).map(({ timestamp }, index) => values[index]!.timestamp - timestamp)
  // Each time is a multiple of 1500 plus 0 to 499 milliseconds, so neighbours are 1001 to 1999
  // apart.
  expect(Math.min(...steps)).toBeGreaterThanOrEqual(999)
  // Except for a few gaps without connection.
  expect(steps.toSorted((one, other) => one - other)[14_000]).toBeLessThanOrEqual(2001)
  const [newest] = values
  platform.pass(minute)
  // The newest value can be up to 2 seconds older than the clock, hence the margin.
  expect((await valuesOf(`propertyId=${propertyNamed('Force', 'Press PR-12').id}`))[0]!.timestamp - newest!.timestamp).toBeGreaterThan(
    minute - 4000,
  )
})

it('has a property with 15,000 values', async () => {
  // With 15 values on a page, page 1000 holds numbers 14,986 to 15,000, so a full page shows that
  // none is lacking.
  const { body } = await api('GET', `sensorData/${press.id}?propertyId=${former.id}&lim=15&pag=1000`)
  expect([body.paginationInfo?.numResults, body.results?.length]).toEqual([15_000, 15])
})

it('tells apart what can be trusted', async () => {
  const force = propertyNamed('Force', 'Press PR-12')
  for (const reliable of [true, false]) {
    const values = await valuesOf(`propertyId=${force.id}&reliable=${reliable}`)
    // A stretch of unreliable values can be as short as a minute, which is 40 values, so this may
    // take more than one stretch.
    expect(values.length).toBeGreaterThan(100)
    expect(values.every(value => value.reliable === reliable)).toBe(true)
  }
})

it('draws the last 100 values, or a period, of which it sends no more than can be drawn', async () => {
  const now = Date.now()
  const last = await chartOf(temperature)
  expect(last.series).toHaveLength(100)
  // Unlike the list of values, a chart runs from the oldest to the newest.
  expect(last.series.every(({ timestamp }, index, all) => !index || timestamp > all[index - 1]!.timestamp)).toBe(true)
  expect(last).toMatchObject({ approximation: false, statsValues: { μ: expect.any(Number) as number } })

  const spans = await Promise.all([1, 7, 30].map(days => chartOf(temperature, `since=${now - days * day}&until=${now}`)))
  // A day has 57,600 periods, of which the gap without connection takes at most 2,400. That leaves
  // at least 55,200 values, below the 200,000 from which a chart is thinned out; seven days exceed
  // it.
  expect(spans[0]!.series.length).toBeGreaterThan(50_000)
  expect(spans).toMatchObject([
    { approximation: false },
    { approximation: true, mostRecentOnly: false },
    { approximation: true, mostRecentOnly: true },
  ])
  // The step comes from the whole period, the values only from its last 14 days. Some 1.7 million
  // values in 30 days make a step of about 85, and 14 days at that step give roughly 9,500 values.
  expect(spans[2]!.series.length).toBeLessThan(25_000)
})

it('takes a value that is fed to it, whatever its time', async () => {
  // Only simulated values stop at the present; a fed one counts even when it lies ahead, and so
  // becomes the latest.
  fedValues.add({ propertyId: temperature.id, value: 99, timestamp: Date.now() + day })
  expect((await chartOf(temperature)).series.at(-1)).toMatchObject({ value: 99 })
  const { body } = await api('POST', 'properties/search', { ids: [temperature.id] })
  expect(body.results).toMatchObject([{ id: temperature.id, latest: { value: 99 } }])
})

// In turn: a repeated name, an empty name, and a minimum above the maximum.
it.each([
  [
    [
      { description: 'A', color: '#00afe3' },
      { description: 'A', color: '#00afe3' },
    ],
  ],
  [[{ description: '', color: '#00afe3' }]],
  [[{ description: 'A', color: '#00afe3', min: 5, max: 4 }]],
])('refuses thresholds that make no sense: %j', async thresholds => {
  expect((await api('PUT', `properties/${temperature.id}/thresholds`, { thresholds })).body.violationReport).toHaveProperty('thresholds')
})

/**
 * Uses fetch directly to keep the raw response, which the tests read as bytes, text or JSON. The
 * token travels in the query here.
 */
const exported = (query: string) =>
  fetch(`${platform.address}/vorkanta-telemetry/v1/sensorData/${press.id}/export?${query}&Authorization=${encodeURIComponent(admin)}`)

it.each(['XLSX', 'XLS', 'CSV'])('exports values as %s', async format => {
  // The period must end where the former sensor does, as it has no values after that. Five minutes
  // at 1.5 seconds make 200 rows, and the header is one more.
  const end = former.simulation!.until!
  const response = await exported(`format=${format}&propertyId=${former.id}&since=${end - 5 * minute}&until=${end}`)
  const rows = readSpreadsheet(Buffer.from(await response.arrayBuffer()), 1000)!
  expect(rows).toHaveLength(201)
  expect(rows[1]!.slice(1, 3)).toEqual(['Oil temperature', 'NUMERIC'])
})

it('exports the whole period asked for, or tells that it is too long', async () => {
  const [end, { id }] = [Date.now(), propertyNamed('Force', 'Press PR-12')]
  const lines = (await (await exported(`format=CSV&propertyId=${id}&since=${end - day}&until=${end}`)).text()).trim().split('\n')
  // Cuts out the first field and drops the quote before it, which Date.parse would not accept.
  const timeIn = (line: string) => Date.parse(line.split('";"')[0]!.replace(/^\W/, ''))
  // A gap of up to an hour may touch an end of the period, so the rows can span less than a full
  // day.
  expect(timeIn(lines[1]!) - timeIn(lines.at(-1)!)).toBeGreaterThan(day - 70 * minute)
  // Two days hold up to 115,200 values; the answer is then a refusal in JSON, not a shortened
  // file.
  expect(await (await exported(`format=XLS&propertyId=${id}&since=${end - 2 * day}&until=${end}`)).json()).toMatchObject({ code: 83 })
})

it('keeps the markers of a map as they were sent', async () => {
  // Unknown fields, nulls and nesting must survive storage, and the tags in the name must come
  // back unescaped.
  const json = { markers: { 715: { id: '715', odd: [null, { deep: 1.5 }] } }, markerMapDefault: null }
  const { body } = await api('POST', 'telemetryMaps', { name: 'Hall <b>', imageId: 40_001, json })
  expect((await api('GET', `telemetryMaps/${String(body.id)}`)).body).toMatchObject({ name: 'Hall <b>', json })
})
