// @vitest-environment node
import { endOfMonth, format, startOfDay, startOfMonth, subDays, subMonths } from 'date-fns'
import { describe, expect, it } from 'vitest'
import { day, hour } from '../core/times.ts'
import { testPlatform } from '../testing.ts'

// The period keys are formatted in local time, and the case of the clock change below needs a zone
// where it happens on that day.
process.env.TZ = 'Europe/Rome'
/**
 * All tests share this one platform, so targets set in one of them are still there in those that
 * follow.
 */
const { platform, ask, signIn } = await testPlatform()
const { items, productions } = platform.records
const manager = await signIn('chiara.montesi@valdorsa.example')
const admin = await signIn('laura.benassi@valdorsa.example')
const line = items.first(({ name }) => name === 'Turning line 1')!

interface Row {
  period: string
  values: { itemId: number; val: number | null }[]
  groupVal: number | null
  target: number | null
}
/**
 * The cast to `Row` isn't checked. Paths that answer with other fields are cast again where they
 * are used.
 */
async function stats(path: string, query: string) {
  const { status, body } = await ask('GET', `vorkanta-production-stats/v1/${path}?${query}`, manager)
  return { status, rows: body as unknown as Row[] }
}

it('counts what the productions themselves show', async () => {
  // Takes the last production listed for the line that has ended, so its figures no longer change
  // during the test.
  const run = productions.where(({ lineId, endTime }) => lineId === line.id && endTime !== null).at(-1)!
  // The day of the start is the whole range asked for. The comparisons hold if the production also
  // ended on that day and no other ran on the line then.
  const key = format(run.startTime!, 'yyyyMMdd')
  const shown = await ask('GET', `vorkanta-production/v1/productionInstances/${run.id}`, manager)
  const rowOf = async (path: string) =>
    (await stats(`productionActivities/${path}`, `periodType=DAY&since=${key}&until=${key}&itemId=${line.id}&group=false`)).rows[0]!
  const stages = shown.body.stages as { currentPiecesNumber: number | null; currentScrapsNumber: number | null }[]
  const sum = (field: keyof (typeof stages)[0]) => stages.reduce((all, stage) => all + (stage[field] ?? 0), 0)
  // The order of these paths must match that of the expected values below.
  const rows = await Promise.all(['goodPiecesProduction', 'scrapsProduction', 'oee'].map(rowOf))
  expect(rows.map(({ values }) => values[0]!.val)).toEqual([sum('currentPiecesNumber'), sum('currentScrapsNumber'), shown.body.oee])
  const { active, pause, noWork } = (await rowOf('processingTimes')) as unknown as Record<string, number>
  // A production of 8 hours with 1 hour of breaks gives 7 active, 1 paused and 16 without work: 24
  // in all, and 8 for the production itself.
  expect([active! + pause! + noWork!, active! + pause!]).toEqual([day, run.endTime! - run.startTime!])
})

// Each range crosses a point where simple counting goes wrong. 2020 has 53 ISO weeks, so week 53
// must appear between 52 and 1. The months pass the turn of the year. 28 March 2021 has 23 hours,
// so 24 hours after its midnight it is already 01:00 on the 29th.
it.each([
  ['WEEK', '202052', '202101', ['202052', '202053', '202101']],
  ['MONTH', '202011', '202101', ['202011', '202012', '202101']],
  // The clocks go forward on the 28th.
  ['DAY', '20210327', '20210329', ['20210327', '20210328', '20210329']],
])('answers one row for each %s from %s to %s', async (type, since, until, periods) => {
  const { rows } = await stats('productionActivities/oee', `periodType=${type}&since=${since}&until=${until}&group=true`)
  expect(rows.map(({ period }) => period)).toEqual(periods)
})

it('counts the closed requests of orders among those of production', async () => {
  const [since, until] = [subMonths(new Date(), 2), new Date()].map(date => format(date, 'yyyyMM')) as [string, string]
  // Must be the start of the month in `since`, or the closures counted here and by the service
  // would cover different ranges.
  const from = startOfMonth(subMonths(new Date(), 2)).getTime()
  const plant = items.first(({ name }) => name === 'Montelago plant')!
  const closed = platform.records.requests.where(
    ({ kind, groupId, closureTime }) => kind !== 'maintenance' && groupId === plant.groupId && closureTime !== null && closureTime >= from,
  )
  // Makes sure that both kinds of request occur, since otherwise the total could match with one of
  // them left out.
  expect(new Set(closed.map(({ kind }) => kind)).size).toBe(2)
  const { rows } = await stats('productionRequests', `periodType=MONTH&since=${since}&until=${until}&itemId=${plant.id}`)
  const counted = rows as unknown as Record<string, number>[]
  // Each closed request counts either as involvement or as absence of a manager, so the two add up
  // to all of them.
  expect(counted.reduce((sum, { managerInvolvement, managerAbsence }) => sum + managerInvolvement! + managerAbsence!, 0)).toBe(
    closed.length,
  )
})

it('refuses what is gone by its code, and ranges of more than three years', async () => {
  const refused = async (query: string) => {
    const { status, body } = await ask('GET', `vorkanta-production-stats/v1/productionActivities/oee?${query}`, manager)
    return [status, body.code]
  }
  // Two months are well within the limit, so this refusal is due to the item.
  expect(await refused('periodType=MONTH&since=202401&until=202402&itemId=999')).toEqual([400, 1])
  // From January 2020 to February 2024 is 50 months, against the 36 of three years.
  expect(await refused('periodType=MONTH&since=202001&until=202402&group=true')).toEqual([400, 51])
})

it('measures a period by the newest target for it, else by the standing one', async () => {
  const set = (path: string, body: object) => ask('POST', `vorkanta-production-stats/v1/productionActivities/oee/${path}`, manager, body)
  const [today, before] = [0, 1].map(ago => format(subDays(startOfDay(new Date()), ago), 'yyyyMMdd'))
  // Without `since` and `until` this is the standing target. The next one covers yesterday alone,
  // so yesterday is measured by 90 and today by 60.
  await set('target', { target: 60, periodType: 'DAY', itemId: line.id, group: false })
  await set('target', { target: 90, periodType: 'DAY', since: before, until: before, itemId: line.id, group: false })
  const { rows } = await stats('productionActivities/oee', `periodType=DAY&since=${before}&until=${today}&itemId=${line.id}`)
  expect(rows.map(({ target }) => target)).toEqual([90, 60])

  const known = await ask('GET', `vorkanta-production-stats/v1/productionActivities/oee/currentTarget?itemId=${line.id}`, manager)
  expect(known.body).toEqual({ daily: 60, weekly: 70, monthly: 70, itemId: line.id })
  // A null clears the weekly target, while the daily one is sent back unchanged and has to stay
  // 60.
  await set('currentTarget', { ...known.body, weekly: null, monthly: 65, group: false })
  expect(
    (await ask('GET', `vorkanta-production-stats/v1/productionActivities/oee/currentTarget?itemId=${line.id}`, manager)).body,
  ).toMatchObject({ daily: 60, weekly: null, monthly: 65 })
  expect((await set('target', { target: 101, periodType: 'DAY', group: true })).status).toBe(400)
})

describe('maintenance', () => {
  const service = 'vorkanta-maintenance-stats/v1'
  const { requests, activities } = platform.records
  // Eleven months back plus the current month makes twelve: in March the range starts with April
  // of the year before.
  const first = startOfMonth(subMonths(new Date(), 11))
  const ofYear = async (path: string, query = '') => {
    const { body } = await ask(
      'GET',
      `${service}/${path}?periodType=MONTH&since=${format(first, 'yyyyMM')}&until=${format(new Date(), 'yyyyMM')}${query}`,
      admin,
    )
    return body as unknown as Record<string, number>[]
  }
  // Has to cover the same months as the query in `ofYear`, as the expected numbers are filtered
  // with it.
  const isOfYear = (time: number | null) => time !== null && time >= first.getTime() && time < endOfMonth(new Date()).getTime()
  // A field missing from a row makes the sum NaN, so the comparison fails instead of passing
  // unnoticed.
  const sum = (rows: Record<string, number>[], field: string) => rows.reduce((all, row) => all + row[field]!, 0)

  it('counts each request and each planned activity once', async () => {
    // Requests tied to a planned activity are left out here, because activities are counted
    // separately.
    const help = requests.where(({ kind, activityId }) => kind === 'maintenance' && activityId === null)
    const closed = help.filter(({ closureTime }) => isOfYear(closureTime)).length
    const [counts, solved, done] = await Promise.all([
      ofYear('requests/openingsClosuresActive'),
      ofYear('requests/solutionStatus'),
      ofYear('plannedActivities/count'),
    ])
    // Guards against a comparison of empty results, which would match without proving anything.
    expect(closed).toBeGreaterThan(50)
    // Closures are split in two ways, by validity and by solution, and both must add up to the
    // same number.
    expect([
      sum(counts, 'openings'),
      sum(counts, 'validClosures') + sum(counts, 'invalidClosures'),
      sum(solved, 'solved') + sum(solved, 'unsolved'),
    ]).toEqual([help.filter(({ openingTime }) => isOfYear(openingTime)).length, closed, closed])
    // An activity that is still open counts once its planned end has passed. Those planned for
    // later this month are in neither number.
    expect(sum(done, 'done') + sum(done, 'elapsed')).toBe(
      activities.where(({ plannedEndTime, endTime }) => isOfYear(plannedEndTime) && (endTime !== null || plannedEndTime < Date.now()))
        .length,
    )
  })

  it('narrows them to items, people and categories that exist', async () => {
    const lathe = items.first(({ name }) => name === 'Lathe TR-40')!
    const ofLathe = requests.where(
      ({ itemId, kind, activityId, openingTime }) =>
        itemId === lathe.id && kind === 'maintenance' && activityId === null && isOfYear(openingTime),
    )
    expect(sum(await ofYear('requests/openingsClosuresActive', `&itemId=${lathe.id}`), 'openings')).toBe(ofLathe.length)
    // The body here is a refusal and not a list of rows, although `ofYear` casts it to one.
    expect(await ofYear('requests/openingsClosuresActive', '&categoryId=1')).toMatchObject({ code: 1 })
  })

  it('keeps a target for weeks apart from that for months', async () => {
    // Sets a minute for weeks. The 3 hours for months aren't set in this test and must remain as
    // they were.
    await ask('POST', `${service}/requests/executionAvg/target`, admin, { target: 60_000, since: null, until: null, periodType: 'WEEK' })
    const [week, month] = await Promise.all(
      ['WEEK', 'MONTH'].map(type => ask('GET', `${service}/requests/executionAvg/target?periodType=${type}`, admin)),
    )
    expect([week!.body, month!.body]).toEqual([[{ target: 60_000 }], [{ target: 3 * hour }]])
  })
})

it.each([
  ['chiara.montesi@valdorsa.example', 200],
  ['paolo.ferrabosco@valdorsa.example', 403],
])('lets %s set the targets of the whole group: %i', async (username, status) => {
  const token = await signIn(username)
  const set = (owner: object) =>
    ask('POST', 'vorkanta-production-stats/v1/productionActivities/oee/currentTarget', token, { ...owner, daily: 80 })
  // The two users differ only in the right to the group's targets; both may set those of the line.
  expect((await set({ group: true })).status).toBe(status)
  expect((await set({ itemId: [line.id] })).status).toBe(200)
})
