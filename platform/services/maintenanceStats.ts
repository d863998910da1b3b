/*
 * Answers statistics over maintenance requests as one row per period, and keeps the targets for
 * the average acceptance and execution times. For each call the query is turned into the requests
 * that the caller may see, a calculator is built from them once, and that calculator is applied to
 * each period. The check of the caller's role sits in the shared selection of requests, so all row
 * routes pass through it.
 */
import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import type { Call } from '../core/api.ts'
import { itemTree } from '../items/itemTree.ts'
import { maintenanceStatistics } from '../maintenance/maintenanceStatistics.ts'
import { type Period, periodsIn, periodTypeIn, refuseFilter } from '../core/periods.ts'
import { type Message, refuseForm } from '../core/refusal.ts'
import { isServedBy, mayActAs, requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'
import { statsTargets, type TargetOwner } from '../core/statsTargets.ts'

const readers: RoleCode[] = [userTypes.MNT_MANAGER, userTypes.MNT_SUPERVISOR]
const others: Message = { en: 'Others', it: 'Altro' }

/** Maintenance statistics: times to acceptance, working times, categories and parts. */
export const maintenanceStats: Service = ({ at, records, now }) => {
  const { get, post } = at('vorkanta-maintenance-stats')
  const { activities, groups, items, requestCategories, requests, users } = records
  const figures = maintenanceStatistics(records, now)
  const targets = statsTargets(records)

  /** The requests that match the filter in a query, of the caller's group and its customers. */
  function requestsFor({ caller, query }: Call) {
    requireRight(mayActAs(caller, ...readers))
    const isSeen = (groupId: number) => groupId === caller.group.id || isServedBy(groups.get(groupId), caller.group)
    const tree = itemTree(items)
    // An item in the filter stands for itself and everything below it. An id that is unknown, or
    // belongs to a group the caller may not see, refuses the filter instead of giving an empty
    // result.
    const places = new Set(
      query.texts('itemId').flatMap(id => {
        const item = items.find(id)
        return item && isSeen(item.groupId) ? [item, ...tree.below(item)].map(each => each.id) : refuseFilter()
      }),
    )
    // The query names people by `vrkId`, while assistances refer to the internal id, so the ids
    // are translated first.
    const people = new Set(query.texts('maintenanceAssistantId').map(id => users.first(({ vrkId }) => vrkId === id)?.id ?? refuseFilter()))
    const categories = new Set(query.texts('categoryId').map(id => requestCategories.find(id)?.id ?? refuseFilter()))
    // An empty set means that the filter was not given and lets all requests through. Within one
    // filter a single match is enough, but all given filters must match.
    return requests.where(
      ({ kind, groupId, itemId, assistances, categoryId }) =>
        kind === 'maintenance'
        && isSeen(groupId)
        && (!places.size || places.has(itemId))
        && (!people.size || assistances.some(({ userId }) => people.has(userId)))
        && (!categories.size || categories.has(categoryId!)),
    )
  }
  const helpFor = (call: Call) => requestsFor(call).filter(({ activityId }) => activityId === null)
  // Gives one entry per request, not per activity: two requests of the same activity yield two
  // entries with the same activity fields and a different `request`.
  const plannedFor = (call: Call) =>
    requestsFor(call).flatMap(request => (request.activityId === null ? [] : { ...activities.get(request.activityId), request }))

  const rows = (path: string, rowsOf: (call: Call) => (period: Period) => object) =>
    get(path, call => {
      // Runs once per call, before the periods, so the requests are selected a single time however
      // many rows follow.
      const row = rowsOf(call)
      return periodsIn(call.query, call.caller.group.timeZoneId).map(period => ({ period: period.key, ...row(period) }))
    })
  rows('requests/openingsClosuresActive', call => figures.openingsClosures(helpFor(call)))
  rows('requests/solutionStatus', call => figures.solutions(helpFor(call)))
  rows('plannedActivities/count', call => figures.planned(plannedFor(call)))
  rows('plannedActivities/reportStatus', call => figures.reports(plannedFor(call)))
  rows('plannedActivities/workingTime', call => figures.workingTime(plannedFor(call)))

  // Keeps the requests whose kind is the one asked for. With `planned` true and an activity, false
  // !== true holds and the request stays; without the flag, true !== false keeps those that have
  // no activity.
  const rankedFor = (call: Call) =>
    requestsFor(call).filter(({ activityId }) => (activityId === null) !== (call.query.flag('planned') === true))
  rows('malfunctionCategories/ranking', call => figures.categories(rankedFor(call), others[call.language]))
  rows('components/ranking', call => figures.parts(rankedFor(call), others[call.language]))

  for (const [path, measure, averageOf] of [
    ['acceptanceAvg', 'acceptance', figures.acceptance],
    ['executionAvg', 'execution', figures.execution],
  ] as const) {
    // Reading and setting a target use the same owner, so a target is found again only for the
    // same group, measure and period type. `itemId` is null because these targets are not tied to
    // an item.
    const ownerOf = ({ caller }: Call, periodType: TargetOwner['periodType']): TargetOwner => ({
      groupId: caller.group.id,
      itemId: null,
      measure,
      periodType,
    })
    rows(`requests/${path}`, call => {
      const [average, targetIn] = [averageOf(helpFor(call)), targets.during(ownerOf(call, periodTypeIn(call.query)))]
      return period => ({ ...average(period), target: targetIn(period) })
    })
    get(`requests/${path}/target`, call => {
      const target = targets.standing(ownerOf(call, periodTypeIn(call.query)))
      // Compared with null so that a target of 0 is still returned. Without a target the answer is
      // an empty list.
      return target === null ? [] : [{ target }]
    })
    post(`requests/${path}/target`, call => {
      requireRight(mayActAs(call.caller, ...readers))
      const target = call.body.number('target')
      // Zero is accepted; a missing or negative number is refused before the target is stored.
      if (target === null || target < 0) refuseForm({ target: [{ en: 'This is not a duration.', it: 'Durata non valida.' }] })
      // The period type comes from the body here, and from the query when a target is read.
      targets.set(ownerOf(call, periodTypeIn(call.body)), target, call.body)
    })
  }
}
