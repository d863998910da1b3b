import type { CalendarDayStatus, CalendarEntry } from '../../records'
import { endOfMonth, isSameMonth, startOfMonth } from 'date-fns'
import { shallowReactive } from 'vue'
import { fromDateToIso, periodStart } from '@/core/dates/statsUtils'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { reported } from '@/core/server/server'
import { type Loaded, useLoad } from '@/core/server/useLoad'
import * as MntPlannedActivitesService from '../../MntPlannedActivitesService'
import { dayKey, isSameEntry, spanOf } from './days'

const perDay = 3

interface Shown {
  month: Date
  /** Such as `202519`. */
  week: string | null
  day: Date | null
}

const join = (entries: readonly CalendarEntry[], others: readonly CalendarEntry[]) => [
  ...entries,
  ...others.filter(other => !entries.some(entry => isSameEntry(entry, other))),
]

/** State of the calendar: the activities of the shown month (in whole weeks), the chosen week and day. */
export function useActivityCalendar() {
  const roleCode = getCurrentRouteRole()
  const askDay = (key: string, pag: number, lim: number) => MntPlannedActivitesService.getDayActivities(key, { pag, lim }, roleCode)
  /** Number of loaded pages by day, for days with more than the first one. */
  const pages = new Map<string, number>()

  const shown: Shown = { month: startOfMonth(new Date()), week: fromDateToIso('WEEK', new Date()), day: null }
  const calendar = shallowReactive({
    ...shown,
    /** Days whose further activities are being loaded. */
    busyDays: shallowReactive(new Set<string>()),

    /** Undefined until the month is loaded. */
    get entries() {
      return plan.value
    },
    /** Status by key of the day. */
    get days() {
      return status.value?.days ?? {}
    },
    get loading() {
      return plan.loading || status.loading
    },
    get failed() {
      return plan.failed
    },
    get reason() {
      return plan.reason
    },
    /** The status of the days couldn't be loaded, so it is unknown which of them have further activities. */
    get isIncomplete() {
      return status.failed && plan.value !== undefined
    },

    load: () => Promise.all([status.load(), plan.load()]),

    showMonth(month: Date) {
      if (isSameMonth(month, calendar.month)) return
      calendar.month = startOfMonth(month)
      pages.clear()
      const monthOfWeek = startOfMonth(periodStart('WEEK', calendar.week!))
      // Selects the week next to the previous one.
      if (monthOfWeek > calendar.month) calendar.week = fromDateToIso('WEEK', endOfMonth(month))
      if (monthOfWeek < calendar.month) calendar.week = fromDateToIso('WEEK', calendar.month)
      if (calendar.day && !isSameMonth(calendar.day, month)) calendar.day = null
    },

    /** Called after another week was chosen; it may begin in another month. */
    changeWeek() {
      calendar.day = null
      calendar.showMonth(periodStart('WEEK', calendar.week!))
    },

    choose(day: Date) {
      Object.assign(calendar, { day, week: fromDateToIso('WEEK', day) })
    },

    hasOthers: (key: string, shownCount: number) => (calendar.days[key]?.count ?? 0) > shownCount,

    async showOthers(day: Date, shownCount: number) {
      const key = dayKey(day)
      const { month } = calendar
      const page = Math.round(shownCount / perDay) + 1
      calendar.busyDays.add(key)
      try {
        const { results } = await askDay(key, page, perDay)
        if (month !== calendar.month || !plan.value) return
        pages.set(key, page)
        plan.value = join(plan.value, results)
      } catch (error) {
        reported(error)
      } finally {
        calendar.busyDays.delete(key)
      }
    },

    /** Replaces a changed activity on each of its days. */
    replace(changed: CalendarEntry) {
      plan.value = plan.value?.map(entry =>
        entry.id === changed.id ? { ...changed, dayNum: entry.dayNum, totDays: entry.totDays } : entry,
      )
    },
  })

  const of = () => calendar.month
  const status: Loaded<{ days: Record<string, CalendarDayStatus> }> = useLoad(
    () => MntPlannedActivitesService.getCalendarStatus(spanOf(calendar.month), roleCode),
    { of },
  )
  const plan: Loaded<CalendarEntry[]> = useLoad(
    async () => {
      const [{ results }, ...others] = await Promise.all([
        MntPlannedActivitesService.getActivitesPlan(spanOf(calendar.month), roleCode),
        ...[...pages].map(([key, page]) => askDay(key, 1, page * perDay)),
      ])
      return others.reduce((entries, day) => join(entries, day.results), results)
    },
    { of },
  )
  return calendar
}
export type ActivityCalendar = ReturnType<typeof useActivityCalendar>
