/*
 * Computes maintenance figures from records that the caller has already selected. Each figure
 * takes its records first and returns a function of a period, so one selection can be evaluated
 * for many periods. They share two rules: `isIn` decides whether a moment belongs to a period, and
 * `acceptedAt` derives acceptance from the assistances. Nothing is stored between calls.
 */
import type { Collection } from '../core/collection.ts'
import type { Period } from '../core/periods.ts'
import type { ActivityRecord, Records, RequestRecord } from '../records.ts'
import { lastMomentOf } from './activityTimes.ts'

/**
 * An empty list gives null, since dividing by its length would give NaN.
 */
const average = (times: readonly number[]) => (times.length ? Math.round(times.reduce((sum, time) => sum + time, 0) / times.length) : null)
/**
 * The end is exclusive, so a moment on the border of two adjacent periods counts in the later one
 * only. Null and undefined are in no period.
 */
const isIn =
  ({ start, end }: Period) =>
  (time: number | null | undefined) =>
    typeof time === 'number' && time >= start && time < end
/**
 * The earliest assistance counts as the acceptance. Without the length check, `Math.min` of
 * nothing would give Infinity instead of null.
 */
const acceptedAt = ({ assistances }: RequestRecord) => (assistances.length ? Math.min(...assistances.map(({ since }) => since)) : null)

/** The ten most frequent names with their counts, and the sum of all others. */
function rankingOf(names: readonly string[], others: string) {
  const counts = new Map<string, number>()
  for (const name of names) counts.set(name, (counts.get(name) ?? 0) + 1)
  const ranking = [...counts].map(([description, value]) => ({ description, value })).sort((one, other) => other.value - one.value)
  // With twelve different names, the counts of the eleventh and twelfth are added up under
  // `others`; that entry is left out if the sum is 0.
  const rest = ranking.slice(10).reduce((sum, { value }) => sum + value, 0)
  return [...ranking.slice(0, 10), ...(rest ? [{ description: others, value: rest }] : [])]
}

/** Maintenance statistics by period, computed from requests and planned activities. */
export function maintenanceStatistics(
  { requestCategories, components }: Pick<Records, 'requestCategories' | 'components'>,
  now: () => number,
) {
  const openingsClosures = (requests: readonly RequestRecord[]) => (period: Period) => {
    const closed = requests.filter(({ closureTime }) => isIn(period)(closureTime))
    // A closure is valid if the request has at least one assistance; the remaining closures are
    // the invalid ones.
    const valid = closed.filter(request => acceptedAt(request) !== null).length
    // Active requests are those still open when the period ends. One closed exactly at `end` is
    // active here and counts as a closure in the next period. For a period that is still running,
    // `now()` replaces the end as the limit for openings.
    return {
      openings: requests.filter(({ openingTime }) => isIn(period)(openingTime)).length,
      validClosures: valid,
      invalidClosures: closed.length - valid,
      active: requests.filter(
        ({ openingTime, closureTime }) => openingTime < Math.min(period.end, now()) && (closureTime === null || closureTime >= period.end),
      ).length,
    }
  }

  const solutions = (requests: readonly RequestRecord[]) => (period: Period) => {
    const closed = requests.filter(({ closureTime }) => isIn(period)(closureTime))
    const solved = closed.filter(({ solutionStatus }) => solutionStatus === 'SOLVED').length
    return { solved, unsolved: closed.length - solved }
  }

  /** The average time from opening to acceptance, of the requests accepted in a period. */
  const acceptance = (requests: readonly RequestRecord[]) => (period: Period) => ({
    avg: average(requests.filter(request => isIn(period)(acceptedAt(request))).map(request => acceptedAt(request)! - request.openingTime)),
  })
  /** The average time from acceptance to closure, of the requests closed in a period. */
  const execution = (requests: readonly RequestRecord[]) => (period: Period) => ({
    avg: average(
      requests
        .filter(request => isIn(period)(request.closureTime) && acceptedAt(request) !== null)
        .map(request => request.closureTime! - acceptedAt(request)!),
    ),
  })

  // An unknown or null id gives an empty array, which `flatMap` then drops from the ranking.
  const textIn = (words: Pick<Collection<{ id: number; description: string }>, 'find'>, id: number | null) =>
    words.find(id)?.description ?? []
  const categories = (requests: readonly RequestRecord[], others: string) => (period: Period) => ({
    ranking: rankingOf(
      requests.filter(({ openingTime }) => isIn(period)(openingTime)).flatMap(({ categoryId }) => textIn(requestCategories, categoryId)),
      others,
    ),
  })
  // A name is repeated once per piece, so a replacement with quantity 3 adds 3 to its component's
  // count.
  const parts = (requests: readonly RequestRecord[], others: string) => (period: Period) => ({
    ranking: rankingOf(
      requests
        .filter(({ closureTime }) => isIn(period)(closureTime))
        .flatMap(({ replacements }) =>
          replacements.flatMap(({ componentId, quantity }) =>
            Array.from({ length: quantity }, () => textIn(components, componentId)).flat(),
          ),
        ),
      others,
    ),
  })

  const planned = (activities: readonly ActivityRecord[]) => (period: Period) => {
    // The last moment decides the period, so an event that ends at midnight on 1 June is due in
    // May. Unfinished activities whose end is still to come are neither done nor elapsed.
    const due = activities.filter(activity => isIn(period)(lastMomentOf(activity)))
    return {
      done: due.filter(({ endTime }) => endTime !== null).length,
      elapsed: due.filter(({ endTime, plannedEndTime }) => endTime === null && plannedEndTime < now()).length,
    }
  }

  /** Counts reports by their result, which is that of the worst entry of the checklist. */
  const reports = (activities: readonly ActivityRecord[]) => (period: Period) => {
    const found = { successfullyDone: 0, unsuccessfullyDone: 0, undone: 0 }
    for (const { checkList } of activities.filter(({ endTime }) => isIn(period)(endTime))) {
      const results = checkList.map(({ value }) => value)
      // One missing or undone value outweighs all other results, so this test must come first. An
      // empty checklist passes both tests and counts as successfully done.
      if (results.some(value => !value || value === 'UNDONE')) found.undone++
      else if (results.includes('UNSUCCESSFULLY_DONE')) found.unsuccessfullyDone++
      else found.successfullyDone++
    }
    return found
  }

  // The whole duration counts in the period in which the activity ended, even if the work began
  // earlier. Assistances without a duration add 0.
  const workingTime = (activities: readonly (ActivityRecord & { request: RequestRecord })[]) => (period: Period) => ({
    millis: activities
      .filter(({ endTime }) => isIn(period)(endTime))
      .flatMap(({ request }) => request.assistances)
      .reduce((sum, { duration }) => sum + (duration ?? 0), 0),
  })

  return { openingsClosures, solutions, acceptance, execution, categories, parts, planned, reports, workingTime }
}
