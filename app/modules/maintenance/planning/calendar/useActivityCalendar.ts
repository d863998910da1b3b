import type { CalendarDayStatus, CalendarEntry } from '../../records'
import { endOfMonth, isSameMonth, startOfMonth } from 'date-fns'
import { shallowReactive } from 'vue'
import { fromDateToIso, periodStart } from '@/core/dates/statsUtils'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { latestOnly } from '@/core/server/latestOnly'
import { reported } from '@/core/server/server'
import * as MntPlannedActivitesService from '../../MntPlannedActivitesService'
import { dayKey, isSameEntry, spanOf } from './days'

const perDay = 3

interface CalendarState {
  month: Date
  /** As in `202519`. */
  week: string | null
  day: Date | null
  /** By their keys. */
  days: Record<string, CalendarDayStatus>
  /** Missing until a first month is here; while another one loads, the last one stays. */
  entries?: CalendarEntry[]
  loading: boolean
  failed: boolean
  /** Nobody knows of which days there is more than is shown. */
  isIncomplete: boolean
  /** The days of which more is on its way. */
  busyDays: Set<string>
}

/** The activities of a month with the weeks that it touches, and which week and day of it the user looks at. */
export function useActivityCalendar() {
  const roleCode = getCurrentRouteRole()
  const askStatus = latestOnly((month: Date) => MntPlannedActivitesService.getCalendarStatus(spanOf(month), roleCode))
  const askEntries = latestOnly((month: Date) => MntPlannedActivitesService.getActivitesPlan(spanOf(month), roleCode))
  let newest = 0

  const state: CalendarState = {
    month: startOfMonth(new Date()),
    week: fromDateToIso('WEEK', new Date()),
    day: null,
    days: {},
    loading: false,
    failed: false,
    isIncomplete: false,
    busyDays: new Set(),
  }
  const calendar = shallowReactive({
    ...state,

    /** What one of the two questions leaves unanswered, the other one still shows. */
    async load() {
      const call = ++newest
      const { month } = calendar
      Object.assign(calendar, { loading: true, failed: false, isIncomplete: false })
      const [status, plan] = await Promise.all([askStatus(month).catch(reported), askEntries(month).catch(reported)])
      if (call !== newest) return
      Object.assign(calendar, {
        loading: false,
        failed: !plan,
        isIncomplete: Boolean(plan && !status),
        busyDays: new Set(),
        days: status?.days ?? {},
        entries: plan?.results,
      })
    },

    showMonth(month: Date) {
      if (isSameMonth(month, calendar.month)) return
      calendar.month = startOfMonth(month)
      const monthOfWeek = startOfMonth(periodStart('WEEK', calendar.week!))
      // One goes on reading where the other month ended.
      if (monthOfWeek > calendar.month) calendar.week = fromDateToIso('WEEK', endOfMonth(month))
      if (monthOfWeek < calendar.month) calendar.week = fromDateToIso('WEEK', calendar.month)
      if (calendar.day && !isSameMonth(calendar.day, month)) calendar.day = null
      void calendar.load()
    },

    /** Another week was chosen, which may begin in another month. */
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
      const call = newest
      calendar.busyDays = new Set([...calendar.busyDays, key])
      const answer = await MntPlannedActivitesService.getDayActivities(
        key,
        { pag: Math.round(shownCount / perDay) + 1, lim: perDay },
        roleCode,
      ).catch(reported)
      if (call !== newest) return
      calendar.busyDays = new Set([...calendar.busyDays].filter(other => other !== key))
      const known = calendar.entries ?? []
      if (answer) calendar.entries = [...known, ...answer.results.filter(entry => !known.some(other => isSameEntry(entry, other)))]
    },

    /** Shows what an action has made of an entry. */
    replace(entry: CalendarEntry, changed: CalendarEntry) {
      calendar.entries = calendar.entries?.map(other =>
        other === entry ? { ...changed, dayNum: entry.dayNum, totDays: entry.totDays } : other,
      )
    },
  })
  void calendar.load()
  return calendar
}
export type ActivityCalendar = ReturnType<typeof useActivityCalendar>
