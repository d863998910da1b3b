// @vitest-environment node
import { expect, it } from 'vitest'
import { userTypes } from '../../app/core/constants.ts'
import type { ItemMaintenanceRecap } from '../../app/modules/maintenance/MntRequestsService.ts'
import type { CalendarEntry, PlannedActivity } from '../../app/modules/maintenance/records.ts'
import { daysOf, planIn } from './activityTimes.ts'
import { fieldsOf } from '../core/fields.ts'
import type { Sent } from '../records.ts'
import { testPlatform } from '../testing.ts'

/**
 * Follows planned activities through the platform: how their periods are read, who may plan and
 * see them, whom they notify, and how they appear in calendars and statistics. `make` posts a
 * valid `plan` as the planner, and `send` does the other requests under a user's first name. An
 * activity carries a request, which holds its status, its people and its replacements. The tests
 * share one set of records, so those about calendars use periods of their own.
 */
const {
  platform: { address, records },
  ask,
  signInAll,
  followNotices,
} = await testPlatform()
const { activities, items, notices, requests, users } = records

const names = ['Valentina', 'Katarzyna', 'Simone', 'Enrico', 'Michela', 'Laura', 'Marco'] as const
type Name = (typeof names)[number]
const userOf = (name: Name) => users.first(({ firstName }) => firstName === name)!
const tokens = await signInAll(names)

/**
 * The same type covers refusals, which bring a code or a report instead of an activity.
 */
type Activity = Sent<PlannedActivity> & { code?: number; violationReport?: object }
/**
 * `Answer` is a mere cast: the body isn't checked against it.
 */
async function send<Answer = Activity>(name: Name, method: string, path: string, body?: object, service = 'planned-maintenance') {
  const answer = await ask(method, `vorkanta-${service}/v1/${path}`, tokens.get(name), body)
  return { status: answer.status, body: answer.body as Answer }
}

const item = items.first(({ name }) => name === 'Chiller')!
const named = (...people: Name[]) => ({ maintenanceAssistances: people.map(name => ({ user: { vrkId: userOf(name).vrkId } })) })
/**
 * `request` changes single fields of the request, whereas a `request` inside `more` replaces the
 * whole of it, since `more` is spread last.
 */
const plan = (more: object = {}, request: object = {}) => ({
  type: 'EVENT',
  wholeDay: false,
  plannedStartTimeString: '2027-03-10 09:00',
  plannedEndTimeString: '2027-03-10 11:00',
  checkList: [{ entry: 'Oil' }, { entry: 'Belt' }],
  questions: [{ entry: 'Pressure' }],
  request: {
    title: 'Look after it',
    priority: 'LOW',
    malfunctionCategory: { id: null, description: 'Wear' },
    item: { id: item.id },
    ...request,
  },
  ...more,
})
async function make(more?: object, request?: object) {
  const { status, body } = await send('Valentina', 'POST', 'activities', plan(more, request))
  expect(status).toBe(200)
  return body
}
/**
 * Each call of the returned function gives the notices since the call before, as "first name, last
 * part of the code". They are sorted, so the order of arrival doesn't matter.
 */
function hearing() {
  const heard = followNotices(({ userId, code, info }) => {
    expect(info).toHaveProperty('activityId')
    return `${users.get(userId).firstName} ${code.split('.').at(-1)}`
  })
  return () => heard().sort()
}

// Rome is one hour ahead of UTC in winter and two in summer. The whole days span the change in
// March, so they last from 23:00Z to 22:00Z two days later, 47 hours. The late shift spans the one
// in October and takes nine hours, not eight. An end at midnight doesn't touch the new day. A
// deadline has no start, and keeps its 17:00 even with `wholeDay`.
it.each<[string, object, start: string | null, end: string, days: string[]]>([
  [
    'an event',
    { plannedStartTimeString: '2025-05-05 10:00', plannedEndTimeString: '2025-05-07 12:00' },
    '2025-05-05T08:00Z',
    '2025-05-07T10:00Z',
    ['20250505', '20250506', '20250507'],
  ],
  [
    'whole days',
    { wholeDay: true, plannedStartTimeString: '2025-03-29', plannedEndTimeString: '2025-03-30' },
    '2025-03-28T23:00Z',
    '2025-03-30T22:00Z',
    ['20250329', '20250330'],
  ],
  [
    'a late shift',
    { plannedStartTimeString: '2025-10-25 22:00', plannedEndTimeString: '2025-10-26 06:00' },
    '2025-10-25T20:00Z',
    '2025-10-26T05:00Z',
    ['20251025', '20251026'],
  ],
  [
    'an evening until midnight',
    { plannedStartTimeString: '2025-12-31 22:00', plannedEndTimeString: '2026-01-01 00:00' },
    '2025-12-31T21:00Z',
    '2025-12-31T23:00Z',
    ['20251231'],
  ],
  ['a deadline', { type: 'DEADLINE', wholeDay: true, plannedEndTimeString: '2025-05-20 17:00' }, null, '2025-05-20T15:00Z', ['20250520']],
])('reads %s by the clocks of the plant', (_, body, start, end, days) => {
  const read = planIn(fieldsOf({ type: 'EVENT', ...body }), 'Europe/Rome')
  expect([read.plannedStartTime, read.plannedEndTime]).toEqual([start && Date.parse(start), Date.parse(end)])
  expect(daysOf(read, 'Europe/Rome').map(({ key }) => key)).toEqual(days)
})

// In turn: an end before the start, a day that February doesn't have, no start, an end that can't
// be read, and a year too far back.
it.each([
  { plannedStartTimeString: '2025-05-07 12:00', plannedEndTimeString: '2025-05-05 10:00' },
  { plannedStartTimeString: '2025-02-30 10:00', plannedEndTimeString: '2025-03-05 10:00' },
  { plannedStartTimeString: undefined },
  { plannedEndTimeString: 'soon' },
  { plannedStartTimeString: '1925-01-01 00:00' },
])('refuses the period %o', async period => {
  const { status, body } = await send('Valentina', 'POST', 'activities', plan(period))
  expect([status, body.violationReport]).toEqual([400, { period: [expect.any(String)] }])
})

it('takes an activity from its plan to its report, and tells whom it concerns', async () => {
  const heard = hearing()
  const { id, request } = await make({}, named('Katarzyna'))
  // The planner is listed as operator without being named in the plan, and gets no notice of the
  // own planning.
  expect([request.currentStatus, request.operators?.[0]?.user.firstName, heard()]).toEqual([
    'PENDING',
    'Valentina',
    ['Katarzyna ACTIVITY_PLANNING'],
  ])

  const moved = await send('Valentina', 'PUT', `activities/${id}/rescheduling`, {
    type: 'DEADLINE',
    plannedEndTimeString: '2027-03-12 17:00',
  })
  // The former period stays as the first planning and the deadline follows it. 17:00 is 16:00Z, as
  // it is still winter time.
  expect(moved.body).toMatchObject({
    type: 'DEADLINE',
    plannings: [{ startTime: expect.any(Number) as number }, { endTime: Date.parse('2027-03-12T16:00Z') }],
  })
  // `expect.anything()` matches neither null nor undefined, so the start may be either of them.
  expect([moved.body, heard()]).toEqual([
    expect.not.objectContaining({ plannedStartTime: expect.anything() as number }),
    ['Katarzyna ACTIVITY_RESCHEDULING'],
  ])

  const accept = (name: Name) => send<{ code?: number }>(name, 'POST', `requests/${request.id}/acceptance`, undefined, 'maintenance')
  // The elements are evaluated from left to right: the first acceptance, its notice, then the
  // second user, who comes too late and gets code 91.
  expect([(await accept('Katarzyna')).status, heard(), (await accept('Simone')).body.code]).toEqual([
    200,
    ['Valentina REQUEST_ACCEPTANCE'],
    91,
  ])
  // The notice to the planner lists first the role in which he can open the activity, and then his others.
  const roles = [userTypes.MNT_MANAGER, userTypes.DCTX_MANAGER]
  expect(notices.where(({ info }) => info.activityId === id).at(-1)?.roles).toEqual(roles)
  // The same holds for the notice about a missed call.
  const call = await send<{ id: number }>(
    'Katarzyna',
    'POST',
    'videoChats',
    { chatId: request.chat?.id, userId: userOf('Valentina').vrkId },
    'maintenance',
  )
  await send('Katarzyna', 'PUT', `videoChats/${call.body.id}/drop`, undefined, 'maintenance')
  expect([notices.where(({ info }) => info.activityId === id).at(-1)?.roles, heard()]).toEqual([roles, ['Valentina MISSED_VIDEO_CALL']])

  // Two users fill in the checklist, one point each.
  await send('Katarzyna', 'PUT', `activities/${id}`, { checkList: [{ id: 1, value: 'SUCCESSFULLY_DONE' }] })
  // Each request sends one point by its id. The first point keeps its value though this one
  // doesn't mention it.
  const filled = await send('Laura', 'PUT', `activities/${id}`, { checkList: [{ id: 2, value: 'UNDONE', notes: 'No belt' }] })
  expect(filled.body.checkList).toMatchObject([{ value: 'SUCCESSFULLY_DONE' }, { value: 'UNDONE', notes: 'No belt' }])

  const report = () => fetch(`${address}/vorkanta-planned-maintenance/v1/activities/${id}/report?Authorization=${tokens.get('Katarzyna')}`)
  const close = (body: object) => send('Katarzyna', 'POST', `activities/${id}/closure`, { startTime: 1000, endTime: 5000, ...body })
  // There is no report before the closure, and no closure while a question has no answer. The
  // undone point of the checklist doesn't prevent it.
  expect([(await report()).status, (await close({})).body.violationReport]).toEqual([400, { questions: [expect.any(String)] }])
  const closed = await close({
    questions: [{ id: 1, value: '6 bar' }],
    request: {
      replacements: [{ component: { id: null, description: 'Belt' }, quantity: 2 }],
      maintenanceAssistances: [{ user: { id: userOf('Katarzyna').id }, involvementDuration: 3000 }],
    },
  })
  expect(closed.body).toMatchObject({
    startTime: 1000,
    endTime: 5000,
    questions: [{ value: '6 bar' }],
    request: {
      currentStatus: 'CLOSED',
      closureUser: { firstName: 'Katarzyna' },
      replacements: [{ quantity: 2 }],
      maintenanceAssistances: [{ involvementDuration: 3000 }],
    },
  })
  // The list of notices is read before the second attempt, which is refused with code 92.
  expect([heard(), (await close({})).body.code]).toEqual([['Valentina REQUEST_CLOSURE'], 92])
  // The checklist can still be corrected after the closure, and this doesn't open the request
  // again.
  expect((await send('Enrico', 'PUT', `activities/${id}`, { checkList: [{ id: 2, value: 'SUCCESSFULLY_DONE' }] })).body).toMatchObject({
    request: { currentStatus: 'CLOSED' },
    checkList: [{}, { value: 'SUCCESSFULLY_DONE' }],
  })
  const pdf = await report()
  expect([pdf.headers.get('content-type'), (await pdf.text()).slice(0, 5)]).toEqual(['application/pdf', '%PDF-'])
  // The report remains when the item is deleted.
  requests.get(closed.body.request.id).itemId = 0
  expect((await report()).status).toBe(200)
})

it('starts afresh whatever a repeated activity brings along', async () => {
  const done = [...activities].find(({ requestId }) => requests.get(requestId).currentStatus === 'CLOSED')!
  const { body } = await send('Valentina', 'GET', `activities/${done.id}`)
  // The whole closed activity is sent back, with its answers, times and closure. Just the id and
  // the period are replaced, so the checks below show that the platform drops the rest.
  const again = await make(
    {
      ...body,
      id: undefined,
      plannedStartTimeString: '2027-04-01 09:00',
      plannedEndTimeString: '2027-04-01 10:00',
      type: 'EVENT',
      wholeDay: false,
    },
    body.request,
  )
  expect(again.request.id).not.toBe(body.request.id)
  expect(again).toMatchObject({ startTime: null, request: { currentStatus: 'PENDING', closureTime: null, replacements: [] } })
  expect([...again.checkList, ...again.questions].filter(({ value }) => value)).toEqual([])
})

// The number is the status for planning. Whoever may not see an activity gets 404, not 403, when
// asking for it.
it.each<[Name, number, boolean]>([
  ['Laura', 200, true],
  ['Valentina', 200, true],
  ['Enrico', 403, true],
  ['Katarzyna', 200, true],
  ['Michela', 403, true],
  ['Marco', 403, false],
])('lets %s plan: %i, and see what is planned: %s', async (name, planned, isSeen) => {
  const { id } = await make()
  expect([(await send(name, 'POST', 'activities', plan())).status, (await send(name, 'GET', `activities/${id}`)).status]).toEqual([
    planned,
    isSeen ? 200 : 404,
  ])
})

it('keeps an item free for requests for help, and out of their list', async () => {
  const { request } = await make()
  // The activity has a request of its own, which must not appear among the requests for help.
  const asked = await send<{ results: { id: unknown }[] }>('Laura', 'GET', 'requests', undefined, 'maintenance')
  expect(asked.body.results.map(({ id }) => id)).not.toContain(request.id)
  const free = items.first(({ name }) => name === 'Washing tunnel')!
  await make({}, { item: { id: free.id } })
  expect((await ask('GET', `items/${free.id}`, tokens.get('Michela'))).body.currentRequest).toBeNull()
  const { body } = await send<Sent<ItemMaintenanceRecap>>('Laura', 'GET', `requests/recap/${free.id}?max=5`, undefined, 'maintenance')
  // The recap stops at the five that `max` allows, and `more` tells that there are others.
  expect([body.unplanned.requests, body.planned.activities.length, body.planned.more]).toEqual([undefined, 5, true])
})

it('gives a calendar three activities of each day, and the others when asked', async () => {
  // The four start on 1 to 4 June and all end on the 5th, so they last five, four, three and two
  // days.
  for (let count = 0; count < 4; count++)
    await make({ plannedStartTimeString: `2028-06-0${count + 1} 09:00`, plannedEndTimeString: '2028-06-05 11:00' })
  // By the clocks of Rome this is from 4 June 00:00 to 5 June 23:59.
  const period = `since=${Date.parse('2028-06-03T22:00Z')}&until=${Date.parse('2028-06-05T21:59Z')}`
  const {
    body: { results },
  } = await send<{ results: Sent<CalendarEntry>[] }>('Valentina', 'GET', `planning?${period}`)
  // On both days the three that started first are given, with the number of the day within each.
  // The shortest, 1/2 and then 2/2, is left out.
  expect(results.map(({ dayNum, totDays }) => `${dayNum}/${totDays}`)).toEqual(['4/5', '3/4', '2/3', '5/5', '4/4', '3/3'])
  const {
    body: { days },
  } = await send<{ days: object }>('Valentina', 'GET', `planning/calendar?${period}`)
  // The calendar counts all four on both days.
  expect(days).toEqual({ 20280604: { status: 'TO_DO', count: 4 }, 20280605: { status: 'TO_DO', count: 4 } })
  // With three to a page, the second page holds just the one left out above.
  const rest = await send<{ results: Sent<CalendarEntry>[] }>('Valentina', 'GET', 'planning/byDay?day=20280605&pag=2&lim=3')
  expect(rest.body.results).toMatchObject([{ dayNum: 2, totDays: 2 }])
})

it('counts what is planned for a whole Sunday in the week that ends with it', async () => {
  // 8 March 2020 is the Sunday of week 10. A whole day ends at midnight, which is already Monday
  // of week 11, so counting by that moment would give 0 and 1.
  await make({ wholeDay: true, plannedStartTimeString: '2020-03-08', plannedEndTimeString: '2020-03-08' })
  const query = 'periodType=WEEK&since=202010&until=202011'
  const { body } = await send<{ elapsed: number }[]>('Valentina', 'GET', `plannedActivities/count?${query}`, undefined, 'maintenance-stats')
  expect(body.map(({ elapsed }) => elapsed)).toEqual([1, 0])
})
