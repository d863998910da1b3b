import { TZDate } from '@date-fns/tz'
import { addDays, addMinutes, isWeekend, nextMonday, setHours, startOfDay } from 'date-fns'
import { userTypes } from '../../app/core/constants.ts'
import { collection } from '../core/collection.ts'
import type { ActivityRecord, ItemRecord, PlanRecord, UserRecord } from '../records.ts'
import { staffOf } from '../organisation/staff.ts'
import { day, hour, minute } from '../core/times.ts'
import { mainGroupId } from './groups.ts'
import type { Organisation } from './organisation.ts'
import type { createPlant } from './plant.ts'
import type { createRequests } from './requests.ts'
import { type MaintenanceTask, maintenanceTasks } from './maintenanceTasks.ts'

const { MNT_MAINTENANCE_ASSISTANCE: MNT_ASSISTANT, MNT_MANAGER } = userTypes
const daysBack = 270
const daysAhead = 92

/** Creates a year of planned maintenance: nine past months, three future ones, and some overdue activities. */
export function createActivities({ users, groups }: Organisation, { items }: ReturnType<typeof createPlant>, known: ReturnType<typeof createRequests>) {
  const { requests, requestCategories, components, chats, messages } = known
  const now = Date.now()
  const activities = collection<ActivityRecord>(99_001, () => ({
    requestId: 0, type: 'EVENT', wholeDay: false, plannedStartTime: null, plannedEndTime: now, startTime: null, endTime: null, checkList: [], questions: [], plannings: [],
  }))

  const holders = staffOf(users, items)
  const categoryOf = (description: string) => requestCategories.first(entry => entry.module === 'MAINTENANCE' && entry.description === description)!.id
  const partOf = (description: string) => components.first(entry => entry.description === description)!.id

  /** In the time zone of the plant, so that times of day are right in summer and winter. */
  const midnight = startOfDay(new TZDate(now, groups.get(mainGroupId).timeZoneId))

  function planOf({ type = 'EVENT', at = 0, takes = 1, inDays = false }: MaintenanceTask, offset: number): PlanRecord {
    const asPlanned = addDays(midnight, offset)
    // Activities at the weekend move to Monday, except today's.
    const date = offset && isWeekend(asPlanned) ? nextMonday(asPlanned) : asPlanned
    const start = setHours(date, at)
    if (type === 'DEADLINE') return { type, wholeDay: false, plannedStartTime: null, plannedEndTime: start.getTime() }
    const end = inDays ? addDays(date, takes) : addMinutes(start, takes * 60)
    return { type, wholeDay: inDays, plannedStartTime: (inDays ? date : start).getTime(), plannedEndTime: end.getTime() }
  }

  function add(task: MaintenanceTask, item: ItemRecord, staff: { assistants: UserRecord[], manager: UserRecord }, offset: number, turn: number) {
    const { title, description = '', category, priority = 'MEDIUM', checks, questions = [], parts = [] } = task
    const plan = planOf(task, offset)
    const isPast = plan.plannedEndTime < now
    // Two of three activities of the last two days are still open.
    const isDone = isPast && (offset < -2 || turn % 3 === 1)
    const isTaken = isDone || offset <= 0 && turn % 4 !== 2
    const worker = staff.assistants[(turn + 1) % staff.assistants.length]!
    const started = (plan.plannedStartTime ?? plan.plannedEndTime - 3 * hour) + turn % 5 * 5 * minute
    const worked = Math.round((task.inDays ? 7 : task.takes ?? 1) * (48 + turn % 4 * 7)) * minute
    const hasFault = turn % 9 === 4
    // Half of the checklist is done in today's activities that somebody has accepted.
    const done = isDone ? checks.length : isTaken && !offset ? checks.length / 2 : 0

    const request = requests.add({
      title, priority, problemDescription: description, itemId: item.id, groupId: item.groupId, categoryId: categoryOf(category),
      openingTime: Math.min(now - hour, plan.plannedEndTime - 40 * day), operatorIds: [staff.manager.id],
      currentStatus: isDone ? 'CLOSED' : isTaken ? 'ACCEPTED' : 'PENDING', archived: offset < -180,
      assistances: isTaken || turn % 2 ? [{ userId: worker.id, role: MNT_ASSISTANT, since: isTaken ? Math.min(started, now - 20 * minute) : now - day, duration: isDone ? worked : null }] : [],
      ...isDone && { closureTime: started + worked, closureUserId: worker.id, replacements: turn % 2 ? parts.map(([part, quantity]) => ({ componentId: partOf(part), quantity })) : [] },
    })
    request.chatId = chats.add({ module: 'MAINTENANCE', requestId: request.id, itemId: item.id, groupId: item.groupId }).id
    if (hasFault && isTaken) {
      messages.add({ chatId: request.chatId, userId: worker.id, roleCode: MNT_ASSISTANT, timestamp: started + 20 * minute, content: 'One point isn’t as it should be, see my note. It can run until the next time.' })
      messages.add({ chatId: request.chatId, userId: staff.manager.id, roleCode: MNT_MANAGER, timestamp: started + 50 * minute, content: 'Fine. I’ll order the part.' })
    }

    request.activityId = activities.add({
      ...plan, requestId: request.id,
      ...isDone && { startTime: started, endTime: started + worked },
      checkList: checks.map((entry, index) => {
        const isFaulty = hasFault && index === checks.length - 1
        return { id: index + 1, entry, value: index < done ? isFaulty ? 'UNSUCCESSFULLY_DONE' : 'SUCCESSFULLY_DONE' : null, notes: isDone && isFaulty ? 'At its limit, to be looked at the next time.' : '' }
      }),
      questions: questions.map(([entry, answer], index) => ({ id: index + 1, entry, value: isDone ? answer : '' })),
      plannings: [
        ...turn % 7 === 3 ? [{ startTime: plan.plannedStartTime && plan.plannedStartTime - 7 * day, endTime: plan.plannedEndTime - 7 * day }] : [],
        { startTime: plan.plannedStartTime, endTime: plan.plannedEndTime },
      ],
    }).id
  }

  for (const [index, task] of maintenanceTasks.entries()) {
    const item = items.first(({ name }) => name === task.item)!
    const staff = { assistants: holders(item, MNT_ASSISTANT), manager: holders(item, MNT_MANAGER)[0]! }
    const first = task.next - Math.floor((task.next + daysBack) / task.every) * task.every
    for (let offset = first, turn = index; offset <= daysAhead; offset += task.every, turn++) add(task, item, staff, offset, turn)
  }
  return { activities }
}
