import type { RequestId } from '@/requests/records'
import type { ProductionInstance } from '../records'
import { computed, type Ref, watch } from 'vue'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { useLoad } from '@/core/server/useLoad'
import { onNotification } from '@/notifications/NotificationService'
import { eventOf, moduleOf } from '@/notifications/records'
import { PrdRequestsService } from '../PrdRequestsService'

/** A request that was opened; whoever opened it may be told of it by the server too. */
function withRequest({ requestIds }: Pick<ProductionInstance, 'requestIds'>, id: RequestId) {
  return { requestIds: requestIds.includes(id) ? requestIds : [...requestIds, id], currentRequestId: id }
}

/** The requests for assistance of a production; `save` shows a change at once and has the production loaded again. */
export function useInstanceRequests(production: Ref<ProductionInstance>, save: (changes: Partial<ProductionInstance>) => void) {
  const roleCode = getCurrentRouteRole()
  const requests = useLoad(() => Promise.all(production.value.requestIds.map(id => PrdRequestsService.getRequestById(id, roleCode))))
  // Others open requests too.
  watch(
    () => production.value.requestIds.join(),
    () => requests.load(),
  )

  const opened = (id: RequestId) => save(withRequest(production.value, id))
  const closed = () => save({ currentRequestId: null })

  const events: Partial<Record<string, (id: RequestId) => void>> = {
    REQUEST_OPENING: opened,
    REQUEST_ACCEPTANCE: () => void requests.load(),
    REQUEST_JOIN: () => void requests.load(),
    REQUEST_CLOSURE(id) {
      if (id === production.value.currentRequestId) closed()
      void requests.load()
    },
  }
  onNotification(notice => {
    const { info } = notice
    // Once it has ended, what is asked for on the line belongs to the next production.
    if (moduleOf(notice) === 'PRODUCTION' && !production.value.endTime && info.itemId && info.itemId === production.value.line.id)
      events[eventOf(notice)]?.(info.requestId as RequestId)
  })

  const current = computed(() => requests.value?.find(({ id }) => id === production.value.currentRequestId))
  return { requests, current, opened, closed }
}
