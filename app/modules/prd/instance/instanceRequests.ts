import type { Request, RequestId } from '@/requests/records'
import type { ProductionInstance } from '../records'
import { computed, type Ref } from 'vue'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { useRequests } from '@/requests/useRequests'
import { PrdRequestsService } from '../PrdRequestsService'

/** The server's notice may have added the request already. */
function withRequest({ requestIds }: Pick<ProductionInstance, 'requestIds'>, id: RequestId) {
  return { requestIds: requestIds.includes(id) ? requestIds : [...requestIds, id], currentRequestId: id }
}

/** The requests for assistance of a production. `save` applies changes at once and reloads the production. */
export function useInstanceRequests(production: Ref<ProductionInstance>, save: (changes: Partial<ProductionInstance>) => void) {
  const roleCode = getCurrentRouteRole()
  const requests = useRequests(
    () => production.value,
    id => PrdRequestsService.getRequestById(id, roleCode),
  )

  function opened(request: Request) {
    requests.value = [...(requests.value ?? []).filter(({ id }) => id !== request.id), request]
    save(withRequest(production.value, request.id))
  }
  const closed = () => save({ currentRequestId: null })

  /** Undefined if the user may not read it, as after a move to another line. */
  const current = computed(() => requests.value?.find(({ id }) => id === production.value.currentRequestId))
  return { requests, current, opened, closed }
}
