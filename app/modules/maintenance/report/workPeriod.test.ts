import type { PlannedActivity } from '../records'
import { expect, it } from 'vitest'
import { workPeriod } from './workPeriod'

const activity = (type: string, currentStatus: string, plannedStartTime: number, came: number[] = []) =>
  ({
    type,
    plannedStartTime,
    startTime: 3,
    endTime: 7,
    request: {
      currentStatus,
      openingTime: 10,
      maintenanceAssistances: came.map(involvementStartTimestamp => ({ involvementStartTimestamp })),
    },
  }) as unknown as PlannedActivity

it.each<[string, PlannedActivity, [number, number]]>([
  ['an event, from its planned start', activity('EVENT', 'ACCEPTED', 40, [45]), [40, 100]],
  ['an event that is done before its time, since the first one came', activity('EVENT', 'ACCEPTED', 400, [80, 60]), [60, 100]],
  ['and without anybody who came', activity('EVENT', 'ACCEPTED', 400), [100, 100]],
  ['a deadline, since it was asked for', activity('DEADLINE', 'ACCEPTED', 400), [10, 100]],
  ['what is closed, as it was', activity('EVENT', 'CLOSED', 40), [3, 7]],
])('reports %s', (_, given, [since, until]) => {
  expect(workPeriod(given, new Date(100))).toEqual({ since: new Date(since), until: new Date(until) })
})
