/*
 * Connects the shared loading of requests to this module's stages. The role is read once, when the
 * function is called, and goes with each request that is read.
 */
import type { OrderStage } from '../orders/records'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { useRequests } from '@/requests/useRequests'
import { PrcRequestsService } from '../PrcRequestsService'

/** The requests for assistance on a stage. */
export function useStageRequests(stage: () => OrderStage | undefined) {
  const roleCode = getCurrentRouteRole()
  return useRequests(stage, id => PrcRequestsService.getRequestById(id, roleCode))
}
