import { TZDate } from '@date-fns/tz'
import { addDays, differenceInCalendarDays, endOfDay, format, startOfDay } from 'date-fns'
import type { Fields } from '../core/fields.ts'
import type { PlanRecord } from '../records.ts'
import { type Message, refuseForm } from '../core/refusal.ts'

const noPeriod: Message = { en: 'This is not a period.', it: 'Periodo non valido.' }
const mostDays = 366

/** Parses `2025-05-05` or `2025-05-05 09:00` in a time zone. */
function readTime(text: string, zone: string) {
  const parts = /^(\d{4})-(\d\d)-(\d\d)(?: (\d\d):(\d\d))?$/
    .exec(text)
    ?.slice(1)
    .map(part => Number(part ?? 0))
  if (!parts) return undefined
  const [year, month, day, hour, minute] = parts as [number, number, number, number, number]
  const time = new TZDate(year, month - 1, day, hour, minute, zone)
  // Dates such as 31 April would roll over into the next month.
  return time.getDate() === day && time.getMonth() === month - 1 ? time : undefined
}

/** Reads and validates the planned period or deadline in a form. */
export function planIn(body: Fields, zone: string): PlanRecord {
  const type = body.text('type') === 'DEADLINE' ? 'DEADLINE' : 'EVENT'
  const wholeDay = type === 'EVENT' && body.flag('wholeDay') === true
  const refusePeriod = () => refuseForm({ [type === 'EVENT' ? 'period' : 'expiration_date']: [noPeriod] })
  const end = readTime(body.text('plannedEndTimeString'), zone) ?? refusePeriod()
  if (type === 'DEADLINE') return { type, wholeDay, plannedStartTime: null, plannedEndTime: end.getTime() }

  const start = readTime(body.text('plannedStartTimeString'), zone) ?? refusePeriod()
  const [first, last] = wholeDay ? [startOfDay(start), addDays(startOfDay(end), 1)] : [start, end]
  if (last < first || differenceInCalendarDays(last, first) > mostDays) refusePeriod()
  return { type, wholeDay, plannedStartTime: first.getTime(), plannedEndTime: last.getTime() }
}

/** A plan with a deadline at the end of a day, so many days from now. */
export const deadlineIn = (days: number, now: number, zone: string): PlanRecord => ({
  type: 'DEADLINE',
  wholeDay: false,
  plannedStartTime: null,
  plannedEndTime: endOfDay(addDays(new TZDate(now, zone), days)).getTime(),
})

export interface PlannedDay {
  /** `20250505` */
  key: string
  dayNum?: number
  totDays?: number
}

/** The last moment of a plan. One that ends at midnight doesn't include the next day. */
export const lastMomentOf = ({ type, plannedStartTime, plannedEndTime }: PlanRecord) =>
  type === 'DEADLINE' ? plannedEndTime : Math.max(plannedStartTime!, plannedEndTime - 1)

/** The days of a plan in a time zone. */
export function daysOf(plan: PlanRecord, zone: string): PlannedDay[] {
  if (plan.type === 'DEADLINE') return [{ key: dayKey(plan.plannedEndTime, zone) }]
  const first = new TZDate(plan.plannedStartTime!, zone)
  const last = new TZDate(lastMomentOf(plan), zone)
  const totDays = differenceInCalendarDays(last, first) + 1
  return Array.from({ length: totDays }, (_, index) => ({ key: format(addDays(first, index), 'yyyyMMdd'), dayNum: index + 1, totDays }))
}

export const dayKey = (time: number, zone: string) => format(new TZDate(time, zone), 'yyyyMMdd')
