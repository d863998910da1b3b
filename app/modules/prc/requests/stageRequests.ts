/*
 * Loads the assistance requests of a stage one by one by id and keeps them up to date. The loader
 * and the watchers share one loaded value: a change of the stage id empties it, while a change in
 * the stage's request data or a matching notification loads it again. A load that fails in part
 * still gives a result, made of new answers and of requests known before.
 */
import type { Loaded } from '@/core/server/useLoad'
import type { Request, RequestId } from '@/requests/records'
import type { OrderStage } from '../orders/records'
import { watch } from 'vue'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { useLoad } from '@/core/server/useLoad'
import { onNotification } from '@/notifications/NotificationService'
import { eventOf, moduleOf } from '@/notifications/records'
import { PrcRequestsService } from '../PrcRequestsService'

type Requested = Pick<OrderStage, 'id' | 'requestIds' | 'currentRequestId' | 'activeItemRequests'>

const events = ['REQUEST_OPENING', 'REQUEST_ACCEPTANCE', 'REQUEST_CLOSURE', 'REQUEST_JOIN']

/** The requests for assistance on the stage that is shown; they are asked for again when the stage tells of others. */
export function useStageRequests(stage: () => Requested | undefined) {
  const roleCode = getCurrentRouteRole()
  const requests: Loaded<Request[]> = useLoad(async () => {
    const ids = stage()?.requestIds ?? []
    const answers = await Promise.allSettled(ids.map(id => PrcRequestsService.getRequestById(id, roleCode)))
    // A request that can't be read now keeps its copy from the load before, if there is one.
    const shown = (id?: RequestId) => requests.value?.filter(request => request.id === id) ?? []
    // The answers have the order of `ids`, so `at` leads from a failed answer to its id. With ids
    // 5 and 6, of which 6 fails, the result is the new 5 and the former 6.
    const known = answers.flatMap((answer, at) => (answer.status === 'fulfilled' ? answer.value : shown(ids[at])))
    const failure = answers.find(answer => answer.status === 'rejected')
    // What is known is worth showing; that something is missing was told already.
    if (failure && !known.length) throw failure.reason
    return known
  })

  watch(
    () => stage()?.id,
    () => (requests.value = undefined),
  )
  // Compares by content: a reloaded stage with equal values gives the same text and causes no new
  // load.
  const state = ({ id, requestIds, currentRequestId, activeItemRequests }: Requested) =>
    JSON.stringify([id, requestIds, currentRequestId, activeItemRequests])
  watch(
    () => stage() && state(stage()!),
    () => requests.load(),
  )

  onNotification(notice => {
    const isKnown = stage()?.requestIds.some(id => String(id) === String(notice.info.requestId))
    if (isKnown && moduleOf(notice) === 'PRODUCTION' && events.includes(eventOf(notice))) void requests.load()
  })
  return requests
}
