/*
 * Client for maintenance requests: the operations that `requestsOf` provides for a module,
 * extended by those of maintenance, such as joining, inviting, replaced components and the recap
 * of an item. Requests that come back from the calls added here are normalised before callers see
 * them.
 */
import type { ItemId, UserVrkId } from '@/core/ids'
import type { RoleCode } from '@/core/constants'
import type { PlannedActivity } from './records'
import { modules, userTypes } from '@/core/constants'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { normaliser } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getWrapped, post, postForAny, putFor } from '@/core/server/server'
import { requestsOf } from '@/requests/clients'
import { normaliseRequest, type Replacement, type Request, type RequestId } from '@/requests/records'
import { normaliseActivity } from './records'

const path = (rest: string) => getModuleResourcePath(modules.maintenance, `requests/${rest}`)

/**
 * Fixes the role and leaves a function of the request's id, so both invitations share one call.
 * The role travels with the parameters here, whereas `userJoin` sends it in the body.
 */
const invite = (roleCode: RoleCode) => (id: RequestId) => post(path(':id/invitation'), undefined, { id, roleCode })

/** Open requests and activities of an item. */
export interface ItemMaintenanceRecap {
  unplanned: { requests: Request[]; more: boolean }
  planned: { activities: PlannedActivity[]; more: boolean }
}
/**
 * The handlers discard what the normalisers return, so these must change the rows in place. Both
 * loop over a list, which is why the defaults contain empty ones.
 */
const normaliseRecap = normaliser<ItemMaintenanceRecap>(
  { unplanned: { requests: [] }, planned: { activities: [] } },
  {
    unplanned: ({ requests }) => requests.forEach(normaliseRequest),
    planned: ({ activities }) => activities.forEach(normaliseActivity),
  },
)

/**
 * Kept under a name of its own because `addMaintenanceAssistance` needs `getRequestById` from it.
 */
const requests = requestsOf(modules.maintenance)

/**
 * Members after the spread replace shared ones of the same name.
 */
export const MntRequestsService = {
  ...requests,
  /** `roleCode` is the role in which the user joins, if he has several. */
  userJoin: (id: RequestId, roleCode?: RoleCode | null) => post(path(':id/join'), { roleCode }, { id }),
  askManagerInvolvement: invite(userTypes.MNT_MANAGER),
  askSupervisorInvolvement: invite(userTypes.MNT_SUPERVISOR),
  /** Reloads the request if the response doesn't contain it. */
  addMaintenanceAssistance: async (id: RequestId, body: { userId: UserVrkId }) => {
    const request = await postForAny<Request>(path(':id/involvement'), body, { id })
    // The reload uses the role of the current page, so the user gets the request as seen in that
    // role.
    return request ? normaliseRequest(request) : requests.getRequestById(id, getCurrentRouteRole())
  },
  getRequestComponents: (id: RequestId) =>
    getWrapped<{ replacements: Replacement[] }>(path(':id/replacements'), { replacements: [] }, { id }),
  // Takes replacements but answers with the whole request, which can take the place of the one on
  // screen.
  saveComponents: (id: RequestId, body: { replacements: Replacement[] }) =>
    putFor<Request>(path(':id/replacements'), body, { id }).then(normaliseRequest),
  itemRecap: (id: ItemId, max: number) => get<ItemMaintenanceRecap>(path('recap/:id'), { id, max }).then(normaliseRecap),
}
