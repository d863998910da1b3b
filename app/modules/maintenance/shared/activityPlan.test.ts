import type { PlannedActivity } from '../records'
import { afterEach, expect, it, vi } from 'vitest'
import { type ActivityPlan, emptyPlan, planOf, repeatOf, sentPlan } from './activityPlan'

afterEach(() => vi.unstubAllEnvs())

const plan = (rest: Partial<ActivityPlan>): ActivityPlan => ({
  ...emptyPlan(),
  since: new Date(2025, 4, 5, 9),
  until: new Date(2025, 4, 6, 17, 30),
  ...rest,
})

it.each<[string, Partial<ActivityPlan>, object]>([
  ['a period', {}, { wholeDay: false, plannedStartTimeString: '2025-05-05 09:00', plannedEndTimeString: '2025-05-06 17:30' }],
  ['whole days', { wholeDay: true }, { wholeDay: true, plannedStartTimeString: '2025-05-05', plannedEndTimeString: '2025-05-06' }],
  [
    'a deadline that was an event before',
    { type: 'DEADLINE', wholeDay: true },
    { wholeDay: false, plannedEndTimeString: '2025-05-06 17:30' },
  ],
])('sends local times of %s', (_, rest, sent) => {
  const { type, checkList, questions, request, ...strings } = sentPlan(plan(rest))
  expect([type, checkList, questions, request]).toEqual([rest.type ?? 'EVENT', [], [], {}])
  expect(strings).toEqual(sent)
})

const stored = (rest: object) => ({ ...emptyPlan(), id: 7, ...rest }) as unknown as PlannedActivity

it.each(['Europe/Rome', 'Europe/London', 'America/New_York', 'Asia/Tokyo'])('keeps whole days of a plant in Rome when read in %s', zone => {
  vi.stubEnv('TZ', zone)
  // Includes a change to daylight saving time.
  const activity = stored({
    wholeDay: true,
    plannedStartTime: Date.parse('2025-03-29T00:00+01:00'),
    plannedEndTime: Date.parse('2025-04-01T00:00+02:00'),
  })
  expect(sentPlan(planOf(activity))).toMatchObject({ id: 7, plannedStartTimeString: '2025-03-29', plannedEndTimeString: '2025-03-31' })
})

it('copies the plan of an activity without its results', () => {
  const done = stored({
    plannedStartTime: 5,
    plannedEndTime: 6,
    startTime: 5,
    endTime: 6,
    plannings: [{}],
    checkList: [{ id: 1, entry: 'Oil', value: 'UNDONE', notes: 'None' }],
    questions: [{ id: 1, entry: 'Bar', value: '6' }],
    request: {
      id: 3,
      code: 'RQ-3',
      currentStatus: 'CLOSED',
      title: 'Service',
      priority: 'LOW',
      chat: { id: 9 },
      replacements: [{}],
      solutionStatus: 'SOLVED',
      openingTime: 1,
      closureTime: 2,
      item: { id: 4 },
      maintenanceAssistances: [
        { user: { id: 5 }, role: { code: 'USER.MNT.MNT_MANAGER' } },
        ...[8, 9].map(id => ({ user: { id }, role: { code: 'USER.MNT.MNT_MAINTENANCE_ASSISTANT' }, involvementDuration: 60 })),
      ],
    },
  })
  expect(repeatOf(done)).toEqual({
    type: 'EVENT',
    wholeDay: false,
    checkList: [{ entry: 'Oil' }],
    questions: [{ entry: 'Bar' }],
    request: { title: 'Service', priority: 'LOW', item: { id: 4 }, maintenanceAssistances: [{ user: { id: 8 } }, { user: { id: 9 } }] },
  })
})
